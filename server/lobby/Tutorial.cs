using System.Text.Json;
using System.Text.Json.Serialization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Which chapters of the tutorial a player has been through, and the coins for the first.</summary>
internal sealed class Tutorial(GameServer server) : Feature(server)
{
    internal const int Reward = 50_000;
    private const int MaxName = 50;

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.RequestTutorialInfo, Answer, IsForViewers: true),
        new(OperationCode.UpdateTutorialInfo, Finish),
        new(OperationCode.DoneTutorial, AnswerReward),
    ];

    /// <summary>Whoever was cut off between the last line and the coins gets them now.</summary>
    public override void OnLogin(Account account, Dictionary<byte, object?> reply) => PayOnce(account);

    /// <summary>Without a chapter there is no record: that is how the client knows a new player.</summary>
    private static void Answer(Request request)
    {
        var finished = request.Account.Read(TutorialRecord.Document).Finished;
        var data = new TutorialData(request.Account.Id, [.. finished.Select(static chapter => new TutorialStepData(chapter.ToString(), 0))]);
        request.Answer(0, new() { [Key.Value] = finished.Count == 0 ? null : JsonSerializer.Serialize(data, TutorialJson.Default.TutorialData) });
    }

    private static void Finish(Request request)
    {
        string name = request.Text(ClaimKey.Id, MaxName);
        if (!Enum.GetNames<TutorialMainStep>().Contains(name))
        {
            throw Request.Malformed();
        }

        request.Account.Edit(TutorialRecord.Document).Finished.Add(Enum.Parse<TutorialMainStep>(name));
        Answer(request);
    }

    private void AnswerReward(Request request)
    {
        PayOnce(request.Account);
        request.Account.TellParts(Key.Coin, Key.UserDailyQuest);
        request.Answer(0, request.Account.Changes.ToFly());
    }

    private void PayOnce(Account account)
    {
        if (account.Read(TutorialRecord.Document) is { IsPaid: false } record && record.Finished.Contains(TutorialMainStep.Tut_New_User))
        {
            account.Edit(TutorialRecord.Document).IsPaid = true;
            Server.Get<Gifts>().AddCurrency(account, CurrencyType.Coin, Reward, nameof(Tutorial));
        }
    }
}

public sealed class TutorialRecord
{
    public static readonly Document<TutorialRecord> Document = new("tutorial", TutorialJson.Default.TutorialRecord);

    public SortedSet<TutorialMainStep> Finished { get; set; } = [];

    /// <summary>The coins for the new player's chapter were given.</summary>
    public bool IsPaid { get; set; }
}

/// <summary>As the client reads it.</summary>
internal sealed record TutorialData(string UserId, TutorialStepData[] TutorialInfo);

internal sealed record TutorialStepData(string Id, [property: JsonPropertyName("step")] int Step);

[JsonSerializable(typeof(TutorialRecord))]
[JsonSerializable(typeof(TutorialData))]
internal sealed partial class TutorialJson : JsonSerializerContext;
