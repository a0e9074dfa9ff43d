/*
 * Frames the replay of a recorded hand: fetches its document, fills in the labels and the time
 * range, and offers the ways to neighbouring hands, the chat and the exit. Requests go through
 * Fetch, which hands a good document on to OnCustomShow, either through PopupManager when the
 * screen is opened or directly when stepping to another hand. OnCustomShow therefore runs
 * repeatedly on one popup and must replace what the previous hand left. The field hand is the
 * shared state that the labels and the step buttons read.
 */
using System.Globalization;
using System.Text.Json;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Staff see a recorded hand again, on a table of its own. Here is what surrounds it; how the table follows the time stands in a part of its own.</summary>
public partial class SimulateRoomPopup : PopupBase
{
    /// <summary>Ms that are shown before the hand and after it.</summary>
    private const int Before = 1000;
    private const int After = 2000;
    private readonly SimulatePlayerController[] simulatePlayerControllers;
    private readonly PlayPiles playPiles;
    /// <summary>
    /// Null until a document has been read, and again when the data given is not a JSON object;
    /// OnTexts and both step buttons then do nothing.
    /// </summary>
    private RecordedHand? hand;

    public SimulateRoomPopup()
    {
        InitializeComponent();
        // Needs the controls that InitializeComponent creates. The array keeps the order of the
        // children, and a child of another type would make the cast throw.
        simulatePlayerControllers = [.. Seats.Children.Cast<SimulatePlayerController>()];
        playPiles = new(Cards, textInTableController);
        Array.ForEach(simulatePlayerControllers, s => s.tomatoShowController.Layer = Thrown);
        buttonExit.Click += (_, _) => PressExit();
        socialBtn.Click += (_, _) => PressSocial();
        chatBtn.Click += (_, _) => PressShowSimulateRoom();
        nextBtn.Click += (_, _) => PressNext();
        previousBtn.Click += (_, _) => PressPrevious();
    }

    /// <summary>Fetches a hand and shows it in place of all screens.</summary>
    public static void Open(string handId) =>
        Fetch(Api.GetDetailHandLogAnonymous, handId, static data => PopupManager.Replace(PopupType.SimulateRoom, [data], isAll: true));

    /// <param name="data">The document of the hand.</param>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        // Without data the hand shown before stays as it is.
        if (data.Length == 0)
        {
            return;
        }

        simulateChatRoomController.Hide();
        hand = data[0] is JsonElement { ValueKind: JsonValueKind.Object } document ? new(document) : null;
        if (hand != null)
        {
            // The range is wider than the hand: one created at 50000 and ended at 110000 runs from
            // 49000 to 112000.
            simulateControlController.SetUp(true, hand.TsCreate - Before, hand.TsEndGame + After);
        }

        OnTexts();
        ShowAnew();
    }

    /// <summary>The screens before this one are closed: the way back leads to the tables, as the exit does.</summary>
    public override void OnCustomForceClose() => PressExit();

    public void PressNext()
    {
        if (hand != null)
        {
            // Sends the id of the present hand and leaves it to the server to find the one after
            // it; if there is none to give, the answer ends in Fail.
            Fetch(Api.GetNextDetailHandLogAnonymous, hand.HandId, data => OnCustomShow([data]));
        }
    }

    public void PressPrevious()
    {
        // An empty LastHandId means there is nothing to ask for, so the message comes without a
        // request. A null hand matches neither branch.
        if (hand is { LastHandId.Length: 0 })
        {
            Fail();
        }
        else if (hand != null)
        {
            Fetch(Api.GetDetailHandLogAnonymous, hand.LastHandId, data => OnCustomShow([data]));
        }
    }

    public void PressShowSimulateRoom() => simulateChatRoomController.Show();

    protected override void OnTexts()
    {
        if (hand == null)
        {
            return;
        }

        gameModeTxt.Text = LocalizationManager.GetText(ModeLook.Of(hand.GameMode).Name);
        visibleTxt.Text = LocalizationManager.GetText(ModeLook.KindOf(hand.IsRank, hand.IsTournament, hand.IsVisible));
        iconCurrency.Source = Runtime.Content.Picture(CurrencyEffectManager.Pictures[hand.IsTournament ? CurrencyType.Chip : CurrencyType.Coin]);
        coinWagerTxt.Text = hand.IsTournament ? hand.Wager.ToString("N0", CultureInfo.CurrentCulture) : ThirteenCardRoomPopup.ConvertIntToString(hand.Wager);
        (handIdTxt.Text, createTxt.Text) = (hand.HandId, CustomDateTime.ToText(hand.TsCreate));
        (shuffleIdTxt.Text, ShuffleLine.IsVisible) = (hand.ShuffleId, hand.ShuffleId.Length > 0);
        (handCountTxt.Text, starTransf.IsVisible) = (hand.HandCount.ToString("N0", CultureInfo.CurrentCulture), hand.GameMode == ThirteenCardGameMode.AnnihilationMode);
        Array.ForEach(simulatePlayerControllers, s => s.SetTournament(hand.IsTournament, hand.IsRank));
    }

    private static void PressExit() => PopupManager.Replace(PopupType.ThirteenCardSelectRoom, isAll: true);

    private static void PressSocial()
    {
        PopupManager.ShowPopup(PopupType.Social, [SocialPopup.FriendsTab]);
        FabricTrackingManager.CustomEvent("SimulationRoomPopup", ("Method", nameof(PressSocial)));
    }

    /// <summary>Whoever has gone elsewhere meanwhile stays there.</summary>
    private static void Fetch(Action<string, Action<JsonElement>?, Action<string>?> ask, string handId, Action<JsonElement> show)
    {
        // Remembered before the request, so that the answer can tell whether the same popup is
        // still in front.
        var asking = PopupManager.currentPopup;
        void Answer(JsonElement answer)
        {
            // Comes before the check below, or the loading sign would stay on for somebody who has
            // moved to another popup.
            PopupManager.ShowLoading(false);
            if (PopupManager.currentPopup != asking)
            {
                return;
            }

            if (answer.Int("statusCode", -1) == 0 && answer.At("data") is { ValueKind: JsonValueKind.Object } data)
            {
                show(data);
            }
            else if (answer.ValueKind == JsonValueKind.Undefined)
            {
                PopupManager.TellError();
            }
            else
            {
                Fail();
            }
        }

        // Must precede the request: an answer that came at once would otherwise hide the sign
        // before it is shown.
        PopupManager.ShowLoading(true);
        // A failed request drops its text and passes a default JsonElement, whose kind is
        // Undefined; that is how Answer tells it from a refusal by the server.
        ask(handId, Answer, _ => Answer(default));
    }

    private static void Fail() => PopupManager.Tell("replay_missing");
}
