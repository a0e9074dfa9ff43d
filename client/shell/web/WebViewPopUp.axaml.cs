/*
 * Keeps a stack of visited addresses whose top is the page on view, and draws that page as text
 * blocks. Opening, following an own link, going back and retrying all end in Load, which fetches
 * the top address and hands the blocks from Page.Read to Show. OnCustomShow has to push an address
 * first, because Load, Follow and the browser button peek at the stack.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Reads the pages of the game's own server inside the window. Links that lead elsewhere open in the browser.</summary>
public partial class WebViewPopUp : PopupBase
{
    private readonly Stack<string> history = [];
    private Latest loads;

    public WebViewPopUp()
    {
        InitializeComponent();
        backBtn.Click += (_, _) => PressBack();
        browserBtn.Click += (_, _) => Device.OpenUrl(history.Peek());
        failedView.Pressed += Load;
        TitlePanel.CloseWith(panel, Close);
    }

    /// <param name="data">The page's address.</param>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        // Drops the pages of an earlier visit, so that going back from the new address closes the
        // window.
        history.Clear();
        OpenWebViewTapped(data[0] as string ?? "");
    }

    /// <summary>One page back, and from the first one out.</summary>
    public override void OnCustomForceClose()
    {
        if (!PressBack())
        {
            Close();
        }
    }

    private bool PressBack()
    {
        // The first page is never popped here: with one entry left the answer is false, and
        // OnCustomForceClose closes the popup.
        if (history.Count < 2)
        {
            return false;
        }

        history.Pop();
        Load();
        return true;
    }

    private void OpenWebViewTapped(string url)
    {
        history.Push(url);
        FabricTrackingManager.LogContentView(url, "");
        Load();
    }

    private async void Load()
    {
        string url = history.Peek();
        // Marks this request as the newest. The check after the await drops a reply that a later
        // Load has overtaken, for example when the player goes back before a slow page arrives.
        int load = loads.Next();
        webPanel.Children.Clear();
        (waiting.IsVisible, failedView.IsVisible, panel.Header, stripText.Text) = (true, false, "", url);
        backBtn.IsVisible = history.Count > 1;
        string? html = null;
        try
        {
            var reply = await Http.GetAsync(url);
            html = reply.IsSuccess ? reply.Text : null;
        }
        catch (HttpRequestException e)
        {
            Log.Warn($"A page: {e.Message}");
        }

        if (loads.Is(load) && IsLive)
        {
            // A failed request and a page without any readable block both give an empty list,
            // which makes Show bring up failedView.
            Show(html == null ? [] : Page.Read(html));
        }
    }

    private void Show(List<PageBlock> blocks)
    {
        (waiting.IsVisible, failedView.IsVisible) = (false, blocks.Count == 0);
        webPanel.Children.Clear();
        foreach (var block in blocks)
        {
            if (block.Kind == "h1")
            {
                // An h1 becomes the panel's header instead of text in the page; of several, the
                // last one stays.
                panel.Header = string.Concat(block.Pieces.Select(static p => p.Text));
                continue;
            }

            var text = new RichText { Pieces = block.Kind == "li" ? [new("•  "), .. block.Pieces] : block.Pieces };
            text.Classes.Add(block.Kind);
            text.Classes.Add(block.Kind == "h2" ? "heading" : "wrap");
            text.LinkClicked += Follow;
            webPanel.Children.Add(text);
        }

        scroll.ScrollTo(0);
    }

    private void Follow(string link)
    {
        // Resolves a relative link against the page on view; a link that can't be parsed does
        // nothing.
        if (!Uri.TryCreate(new Uri(history.Peek()), link, out var address))
        {
            return;
        }

        if (WebPages.IsOwn(address))
        {
            OpenWebViewTapped(address.AbsoluteUri);
        }
        else
        {
            Device.OpenUrl(address.AbsoluteUri);
        }
    }
}
