/*
 * Runs one film from the moment the view is enabled: Play steps through the shots, Show sets up
 * the scene, sound and line of each, and Enter brings in its actors. Waits and tweens use real
 * time because AdsManager stops game time while a video plays. The close button, Escape and the
 * end of Play meet in Close, which hands the screen back.
 */
using Avalonia.Controls;
using Avalonia.Input;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Plays a film over everything, in real time. Whoever closes it before its end earns nothing; after it, it closes by itself.</summary>
public partial class FilmView : View
{
    private const double ShotTime = 2.4;
    private const double EntranceTime = 0.45;
    private const double LastLook = 1.2;
    private const double FadeTime = 0.2;
    private readonly Film film;
    private readonly Action onEarned;
    private readonly Action onClosed;
    private bool isOver;

    public FilmView(Film film, Action onEarned, Action onClosed)
    {
        InitializeComponent();
        (this.film, this.onEarned, this.onClosed) = (film, onEarned, onClosed);

        // Keys must not reach the game below.
        Focusable = true;
        KeyboardNavigation.SetTabNavigation(this, KeyboardNavigationMode.Cycle);
        closeBtn.Click += (_, _) => Close();
    }

    protected override void OnEnabled()
    {
        Focus();
        Run(Play());
    }

    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        if (e.Key == Key.Escape)
        {
            e.Handled = true;
            Close();
        }
    }

    private IEnumerable<Wait> Play()
    {
        // Four shots take 9.6 s; the last look comes on top and is not part of the countdown.
        double length = film.Shots.Length * ShotTime;
        earnedTxt.IsVisible = false;
        rewardTxt.Start(length);
        bar.Tween(length, t => bar.Value = t).Ease(Ease.Linear).Real();
        foreach (var (i, shot) in film.Shots.Index())
        {
            Show(shot);
            lineTxt.Text = LocalizationManager.GetText($"film_{film.Name}_{i + 1}");
            yield return Wait.Real(ShotTime);
        }

        // Called before the last look, so whoever closes the film during that look keeps the
        // reward.
        onEarned();
        (earnedTxt.IsVisible, rewardTxt.IsVisible) = (true, false);
        yield return Wait.Real(LastLook);
        Close();
    }

    private void Show(Shot shot)
    {
        MusicManager.PlaySFS(shot.Sound);
        scene.Address = shot.Scene;
        lineTxt.Opacity = 0;
        lineTxt.FadeTo(1, EntranceTime).Real();
        actors.Children.Clear();
        foreach (var actor in shot.Actors)
        {
            Enter(actor);
        }
    }

    private void Enter(Actor actor)
    {
        var picture = Runtime.Content.Picture(actor.Picture);
        Control control = actor.Picture.StartsWith("portrait/", StringComparison.Ordinal)
            ? new AvatarRing { Picture = picture, Width = actor.Width, Height = actor.Width }
            : new Image { Source = picture, Width = actor.Width };
        actors.Children.Add(control);
        var pose = Pose.Of(control);
        // What flies in must be visible on its way, so it starts at full size or larger; what
        // stays in its place may start at 0 and grow.
        double from = actor is { FromX: 0, FromY: 0 } ? actor.FromScale : Math.Max(1, actor.FromScale);
        control.Opacity = 0;
        Move(0);
        // Fades in during the first third of the entrance, 0.15 s, so that most of the movement is
        // seen.
        control.FadeTo(1, EntranceTime / 3).Delay(actor.At).Real();
        control.Tween(EntranceTime, Move).Ease(Ease.OutBack).Delay(actor.At).Real();

        // OutBack takes t past 1 before it settles, so pictures overshoot: with FromX -700 and t
        // 1.1, X is 70 beyond the place. Max keeps the scale from going below 0, which would
        // mirror the picture.
        void Move(double t) => (pose.X, pose.Y, pose.Scale, pose.Rotation) =
            (actor.X + (actor.FromX * (1 - t)), actor.Y + (actor.FromY * (1 - t)), Math.Max(0, from + ((1 - from) * t)), actor.Turn * t);
    }

    /// <summary>The game goes on at once, below what fades.</summary>
    private void Close()
    {
        if (isOver)
        {
            return;
        }

        // Set before the callback, so that a second click or Escape during the fade can't report
        // the end twice.
        isOver = true;
        IsHitTestVisible = false;
        onClosed();
        PopupManager.currentPopup?.Focus();
        this.FadeTo(0, FadeTime).Real().Done(() => ((Panel)Parent!).Children.Remove(this));
    }
}
