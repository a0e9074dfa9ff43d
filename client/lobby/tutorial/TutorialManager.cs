using Velmora.Protocol;
using Velmora.Runtime;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>Which chapters of the tutorial the player has behind him. The server keeps them.</summary>
public static class TutorialManager
{
    /// <summary>The names of the finished chapters; none before the server has told any.</summary>
    public static IReadOnlyList<string>? tutorialData => Data.FinishedChapters;

    /// <summary>The server has told the finished chapters, and how the game is played is not among them.</summary>
    public static bool IsNewPlayer => tutorialData?.Contains(nameof(TutorialMainStep.Tut_New_User)) == false;

    /// <summary>False until the server has told the finished chapters, for which it is asked. Staff who look at the game as another player are taught nothing.</summary>
    public static bool GetCompletedTutorialByMainStepID(TutorialMainStep step)
    {
        GetTutorialData();
        return Data.IsLogInAs || tutorialData?.Contains(step.ToString()) == true;
    }

    public static void GetTutorialData()
    {
        if (tutorialData == null)
        {
            Api.GetTutorialData(TakeChapters, static _ => { });
        }
    }

    /// <param name="callback">Called when the server has noted it. Where it doesn't, the chapter is offered again.</param>
    public static void CompleteTutorialMainStep(TutorialMainStep step, Action? callback = null) => Api.SetTutorialData(
        step.ToString(),
        answer =>
        {
            if (answer.Result == 0)
            {
                TakeChapters(answer);
                callback?.Invoke();
            }
        },
        static _ => { });

    /// <summary>An answer that tells the finished chapters.</summary>
    internal static void TakeChapters(CustomOperationResponse answer)
    {
        if (answer.Result != 0 || answer.ScriptData?.ContainsKey(Code.Value) != true)
        {
            return;
        }

        if (answer.ScriptData.GetString(Code.Value) is not { } text)
        {
            Data.FinishedChapters = [];
            return;
        }

        try
        {
            var told = ConfigJson.Parse(text);
            Data.FinishedChapters = told.Has("TutorialInfo") ? [.. told.Rows("TutorialInfo").Select(static c => c.Text("Id") ?? "")] : [];
        }
        catch (InvalidDataException e)
        {
            Log.Warn($"What the player has learnt can't be read: {e.Message}");
        }
    }
}

public sealed partial class DataCenter
{
    internal string[]? FinishedChapters { get; set; }

    /// <summary>
    /// Who went on without the lesson that every new player gets. Neither a link that is lost and found again brings it back, nor a look at the game as
    /// another player, only the next start of the game.
    /// </summary>
    internal HashSet<string> LeftLesson { get; } = [];
}
