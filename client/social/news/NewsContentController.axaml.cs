/*
 * Shows the news in rows of differing height. Show and Hide switch the view and tell the server
 * whether news is wanted, and Show also asks for a page when it is the first time or something is
 * unseen. Answers land in Data, whose event leads to Fill, and Fill rebuilds the array that the
 * rows read by index.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The news in the player's language, the newest first.</summary>
public partial class NewsContentController : View
{
    private const int FirstPage = 20;

    /// <summary>Measuring is dear: it is done again only when the words or the width have changed.</summary>
    private readonly Dictionary<NewsMessageItem, (string Message, double Width, double Height)> heights = [];
    private NewsMessageItem[] tempNewsMessageItems = [];
    /// <summary>
    /// True again after a failed request, so the next Show that opens the view asks for a full
    /// first page.
    /// </summary>
    private bool isFirstGetListChat = true;

    /// <summary>The server tells the news from the login on, until it is told that nobody looks.</summary>
    private bool isUnsubscriber;

    public NewsContentController()
    {
        InitializeComponent();
        // Both callbacks read the field when they are called, so Fill can replace the array
        // without a new setup.
        rows.RowSize = i => HeightOf(tempNewsMessageItems[i]);
        rows.Setup(static () => new NewsMessageItemController(), (row, i) => row.Item = tempNewsMessageItems[i]);
    }

    public void Show()
    {
        if (IsVisible)
        {
            return;
        }

        IsVisible = true;
        if (isUnsubscriber)
        {
            Api.SubscriberNews();
            isUnsubscriber = false;
        }

        int unseen = NotificationManager.instance.NewsNotSeeCount;
        if (isFirstGetListChat || unseen > 0)
        {
            // Later pages cover the unseen lines and two more: 3 unseen ask for 5.
            MailManager.GetPlayerNews(0, isFirstGetListChat ? FirstPage : unseen + 2, () => isFirstGetListChat = true);
            isFirstGetListChat = false;
        }
    }

    public void Hide()
    {
        if (IsVisible)
        {
            IsVisible = false;
            Api.UnsubscriberNews();
            isUnsubscriber = true;
        }
    }

    protected override void OnEnabled()
    {
        var data = Data;
        Listen(Fill, h => data.OnUpdateNewsMessageItem += h, h => data.OnUpdateNewsMessageItem -= h);
        rows.ScrollTo(0);
    }

    /// <summary>
    /// The filter depends on the language, so the lines are chosen anew, not just rewritten.
    /// </summary>
    protected override void OnTexts() => Fill();

    private void Fill()
    {
        // OrderBy keeps the list order for equal times and Reverse turns it round, so of two lines
        // with the same TsCreate the one added later comes first.
        tempNewsMessageItems = [.. Data.NewsMessageItemLst
            .Where(static n => !n.IsRemove && n.LanguageShow == LocalizationManager.SystemLanguageShortCode).OrderBy(static n => n.TsCreate).Reverse()];
        rows.Refresh(tempNewsMessageItems.Length);
    }

    private double HeightOf(NewsMessageItem item)
    {
        // The message is compared too, because TakeNews changes a known line in place and the key
        // stays the same object.
        if (!heights.TryGetValue(item, out var known) || known.Message != item.Message || known.Width != rows.CellWidth)
        {
            heights[item] = known = (item.Message, rows.CellWidth, probe.HeightOf(item, rows.CellWidth));
        }

        return known.Height;
    }
}
