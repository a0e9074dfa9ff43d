using Avalonia.Input;
using Avalonia.Media;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A message or question with any number of buttons. Several can be open at once.</summary>
public partial class MessageBoxPopup : PopupBase
{
    private static readonly string[] Kinds = ["gold", "green", "blue", "red"];
    private readonly List<GameButton> buttons = [];
    private ButtonOption[] options = [];

    public MessageBoxPopup() => InitializeComponent();

    /// <summary>Title, text, whether it has a close button and, if wanted, the options.</summary>
    public override void OnCustomShow(object?[] data)
    {
        if (data is [string title, string content, bool hasCloseBtn, .. { Length: < 2 } rest])
        {
            Show(title, content, hasCloseBtn, rest is [ButtonOption[] buttonOptions] ? buttonOptions : []);
        }
    }

    public void Show(string title, string content, bool hasCloseBtn, ButtonOption[] buttonOptions)
    {
        (Box.Header, contentTxt.Text, Box.CanClose, options) = (title, content, hasCloseBtn, buttonOptions);
        while (buttons.Count < options.Length)
        {
            AddButton(buttons.Count);
        }

        // Of two answers the one that goes on stands at the right, as in all dialogs. The keys come to it first.
        Options.FlowDirection = options.Length == 2 ? FlowDirection.RightToLeft : FlowDirection.LeftToRight;
        Options.IsVisible = options.Length > 0;
        for (int i = 0; i < buttons.Count; i++)
        {
            buttons[i].IsVisible = i < options.Length;
            buttons[i].IsEnter = options.Length == 1;
            if (i < options.Length)
            {
                Fill(buttons[i], i);
            }
        }
    }

    /// <summary>Where a single button is the only way on, the back key takes it: a box about a lost connection must not just vanish.</summary>
    public override void OnCustomForceClose()
    {
        if (!Box.CanClose && options is [{ ButtonOnClick: { } only }])
        {
            only();
        }
        else
        {
            base.OnCustomForceClose();
        }
    }

    /// <summary>What only tells something has no button to go on with.</summary>
    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        if (!e.Handled && e.Key == Key.Enter && options.Length == 0)
        {
            e.Handled = true;
            Close();
        }
    }

    private void AddButton(int index)
    {
        var button = new GameButton();
        button.Click += (_, _) => options[index].ButtonOnClick?.Invoke();
        buttons.Add(button);
        Options.Children.Add(button);
    }

    private void Fill(GameButton button, int index)
    {
        var option = options[index];
        (button.Content, button.Foreground) = (option.ButtonName, new SolidColorBrush(option.ButtonNameColor));
        string kind = Kind(option.ButtonBackgroundColor.ToHsv(), index);
        foreach (string each in Kinds)
        {
            button.Classes.Set(each, each == kind);
        }
    }

    /// <summary>The button of the game that comes nearest to a colour. Without one, the first option is the one to take and the last the way out.</summary>
    private string Kind(HsvColor colour, int index) => colour switch
    {
        { S: < 0.2, V: > 0.8 } => options.Length == 1 ? "gold" : index == 0 ? "green" : index < options.Length - 1 ? "blue" : "",
        { S: < 0.2 } => "",
        { H: < 20 or > 320 } => "red",
        { H: < 70 } => "gold",
        { H: < 170 } => "green",
        _ => "blue",
    };
}
