using System.Globalization;
using Avalonia.Controls;
using Avalonia.Media;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Shows how the game loads, and asks what must be asked before it starts.</summary>
public partial class LoadingPopup : PopupBase
{
    private const double DotTime = 0.3;

    /// <summary>There while the game loads; it then looks after the link itself.</summary>
    public static LoadingPopup? instance;
    private string downloadStr = "";

    public LoadingPopup() => InitializeComponent();

    public override bool CanClose => false;

    /// <summary>The logo behind it, which gives way to a question: that would lie across it.</summary>
    public Control? Logo { get; set; }

    /// <summary>The login screen has taken over.</summary>
    public event Action? Ended;

    /// <summary>Starts the way into the game; once it has begun, another show changes nothing.</summary>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        if (road == null)
        {
            road = Run(Loading());
        }
    }

    protected override void OnEnabled()
    {
        instance = this;
        Run(MoveDots());
    }

    protected override void OnDisabled() => instance = null;

    protected override void OnTexts() => ShowProgress();

    /// <summary>What is being done, by the key of its text.</summary>
    internal void SetCaption(string key) => SetCaptionText(LocalizationManager.GetText(key));

    private void SetCaptionText(string text) => downloadTxt.Text = downloadStr = text;

    /// <summary>The bar follows at its own pace: nothing waits for it.</summary>
    internal void MoveTo(double part, double seconds)
    {
        double from = loadingImg.Value;
        Tween.Kill(loadingImg);
        loadingImg.Tween(seconds, t =>
        {
            loadingImg.Value = from + ((part - from) * t);
            ShowProgress();
        });
    }

    private void ShowProgress()
    {
        loadingTxt.Text = $"{LocalizationManager.GetText("loading_prefix")} {(loadingImg.Value * 100).ToString("0.0", CultureInfo.CurrentCulture)}%";
        Pose.Of(progressIconImg).X = loadingImg.Value * loadingProgressRectTransf.Width;
    }

    internal void AskPlayer(string titleKey, string text, params ButtonOption[] options)
    {
        Box.Show(LocalizationManager.GetText(titleKey), text, false, options);
        IsAsking = true;
    }

    /// <summary>A press closes the box before it does its work.</summary>
    internal ButtonOption Button(string key, Action press, Color colour) => new()
    {
        ButtonName = LocalizationManager.GetText(key),
        ButtonBackgroundColor = colour,
        ButtonOnClick = () =>
        {
            IsAsking = false;
            press();
        },
    };

    /// <summary>The way goes on only after an answer of the player.</summary>
    public bool IsAsking
    {
        get => popupTransf.IsVisible;
        private set
        {
            popupTransf.IsVisible = value;
            Logo?.IsVisible = !value;
        }
    }

    private IEnumerable<Wait> MoveDots()
    {
        for (int id = 0; ; id = (id + 1) % 4)
        {
            Dots.Text = downloadStr.Length == 0 ? "" : new string('.', id);
            yield return downloadStr.Length == 0 ? Wait.Until(() => downloadStr.Length > 0) : DotTime;
        }
    }
}
