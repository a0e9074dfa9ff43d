using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What comes of the videos of this run.</summary>
public enum VideoSupply
{
    Plenty,

    /// <summary>There is never one.</summary>
    None,

    /// <summary>None of them can be played.</summary>
    Broken,
}

/// <summary>Little films of the game's own, in the place of advertisements.</summary>
public sealed class OwnFilms(Stage stage) : IVideoSource
{
    private readonly int first = Random.Shared.Next(Film.All.Length);
    private int shown;

    /// <summary>Set by the program, to try what happens without videos.</summary>
    public static VideoSupply Supply { get; set; }

    public void Load(Action<IRewardVideo?> onLoaded) => onLoaded(Supply == VideoSupply.None ? null : new Video(stage, Film.All[(first + shown++) % Film.All.Length]));

    private sealed class Video(Stage stage, Film film) : IRewardVideo
    {
        public bool CanShow { get; private set; } = true;

        public void Show(Action onEarned, Action onClosed)
        {
            CanShow = false;
            if (Supply == VideoSupply.Broken)
            {
                Loop.Current.Post(onClosed);
            }
            else
            {
                stage.Top.Children.Add(new FilmView(film, onEarned, onClosed));
            }
        }
    }
}
