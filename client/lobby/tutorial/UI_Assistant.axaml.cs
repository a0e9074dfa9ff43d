using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The mascot speaks. A press shows the rest of what is being said at once, or leads on to the next.</summary>
public partial class UI_Assistant : View
{
    private const double TimePerCharacter = 0.035;
    private string[] messages = [];
    private int current;
    private Tween? writer;

    public UI_Assistant()
    {
        InitializeComponent();
        ButtonUI.Click += (_, _) => Press();
    }

    /// <summary>A message begins, told by its place.</summary>
    public event Action<int>? Begun;

    /// <summary>There is nothing more to say.</summary>
    public event Action? ClickEvent;

    /// <summary>Says these texts one after the other, from the first.</summary>
    public void Say(string[] keys)
    {
        messages = keys;
        PrintMessageText(0);
    }

    public void PrintMessageText(int index)
    {
        current = index;
        bool isLast = index == messages.Length - 1;
        Mascot.Play(isLast ? "Victory" : "Idle", loop: true);
        Progress.Value = (index + 1d) / messages.Length;
        Begun?.Invoke(index);
        StopTalkingSound();
        MusicManager.PlaySFSRemainTime(MusicType.TalkingSFX);
        writer = TextWriterEffect.AddWriter(messageText, LocalizationManager.GetText(messages[index]), TimePerCharacter).Done(StopTalkingSound);
        OnTexts();
    }

    protected override void OnTexts()
    {
        ButtonUI.Content = LocalizationManager.GetText(current < messages.Length - 1 ? "tutorial_next_btn" : "mode_note_ok_btn");
    }

    protected override void OnDisabled() => StopTalkingSound();

    private static void StopTalkingSound() => MusicManager.StopSFSRemainTime();

    private void Press()
    {
        if (writer is { Ended: false })
        {
            writer.Finish();
        }
        else if (current < messages.Length - 1)
        {
            PrintMessageText(current + 1);
        }
        else
        {
            ClickEvent?.Invoke();
        }
    }
}
