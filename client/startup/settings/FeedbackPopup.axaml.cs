/*
 * Sends a player's message to the server, worded as an appeal while the player is banned and as
 * plain feedback otherwise. Showing the popup empties the field and frees the button; a press
 * checks the length, marks the button busy and asks the server; Answered frees the button again
 * and closes the popup only on success. The ban is looked up anew for the texts and for the
 * thanks, so no mode is stored.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>A word to those who make the game. Who is shut out asks here to be let in again.</summary>
public partial class FeedbackPopup : PopupBase
{
    /// <summary>The server's number for what is written here.</summary>
    private const string Kind = "1";

    public FeedbackPopup()
    {
        InitializeComponent();
        contentField.MaxLength = Constance.MAX_LENGTH_FEEDBACK;
        // The counter shows the untrimmed length, whereas PressSend measures the trimmed one: five
        // letters and ten spaces count as 15 here but as 5 there.
        contentField.TextChanged += (_, _) => lengthTxt.Text = $"{Message.Length}/{Constance.MAX_LENGTH_FEEDBACK}";
        sendBtn.Click += (_, _) => PressSend();
    }

    private static bool IsAppeal => Me.UserBan.BanNormal.Holds(Data.CurrentMillitime);

    private string Message => contentField.Text ?? "";

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        contentField.Text = "";
        // Written by hand because emptying a field that is already empty need not raise
        // TextChanged.
        lengthTxt.Text = $"0/{Constance.MAX_LENGTH_FEEDBACK}";
        sendBtn.IsBusy = false;
        TypeInto(contentField);
    }

    protected override void OnTexts()
    {
        var (title, content, hint) = IsAppeal
            ? ("popup_ban_feedback_btn", "popup_appeal_content", "popup_appeal_hint")
            : ("popup_feedback_title", "popup_feedback_content", "popup_feedback_hint");
        (panel.Header, contentTxt.Text) = (LocalizationManager.GetText(title), LocalizationManager.GetText(content));
        contentField.PlaceholderText = LocalizationManager.GetText(hint);
    }

    private void PressSend()
    {
        if (Message.Trim().Length < Constance.MIN_LENGTH_FEEDBACK)
        {
            FloatingTextController.ShowFloatingText(
                "popup_feedback_incorrect", ("feedbackMinLength", Constance.MIN_LENGTH_FEEDBACK), ("feedbackMaxLength", Constance.MAX_LENGTH_FEEDBACK));
            return;
        }

        // Obtained before the request and handed to Answered, which calls it only on success;
        // after an error the popup and its text stay for another try.
        var close = CloseLater();
        sendBtn.IsBusy = true;

        // During a repair nobody is logged in any more, though the game still knows the player.
        AWSManager.Instance.AskServer(
            "SendFeedback",
            new() { ["FeedbackType"] = Kind, ["Message"] = Message, ["Version"] = $"{GameManager.instance.serverConfig.appVersion}" },
            packet => Answered(packet, close),
            isNamed: !RepairingPopup.IsAhead,
            delayNextRequestTime: DoubleTaps.NoWindow);
    }

    private void Answered(AWSManager.Packet? packet, Action close)
    {
        sendBtn.IsBusy = false;
        // Has to come before the general test below, which would also catch this answer and show
        // the plain error instead.
        if (packet is { Error.ErrorMessage: WebError.TooMany })
        {
            FloatingTextController.ShowFloatingText("popup_feedback_enough");
            return;
        }

        // True for a missing packet as well as for one that carries an error.
        if (packet is not { Error: null })
        {
            PopupManager.TellError();
            return;
        }

        FloatingTextController.ShowFloatingText(IsAppeal ? "popup_appeal_success" : "popup_feedback_success");
        close();
    }
}
