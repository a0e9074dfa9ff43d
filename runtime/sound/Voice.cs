namespace Velmora.Runtime;

/// <summary>
/// Plays one clip at a time. What is playing and how far it is follows the loop's real time, whether it can be heard or not,
/// so the game's logic is the same without a loudspeaker, with the sound off and in a test.
/// </summary>
public sealed class Voice
{
    private readonly Loop loop = Loop.Current;
    private Track? track;
    private double began;
    private bool isStopped = true;

    public Clip? Clip { get; private set; }
    public bool IsLooped { get; private set; }

    public float Volume
    {
        get;
        set
        {
            field = value;
            Sound();
        }
    }
    = 1;

    public bool IsMuted
    {
        get;
        set
        {
            field = value;
            Sound();
        }
    }

    public bool IsPlaying => !isStopped && Clip is { Length: > 0 } clip && (IsLooped || loop.RealTime - began < clip.Length);

    /// <summary>In seconds from the clip's start; 0 when nothing plays.</summary>
    public double Position => IsPlaying ? (loop.RealTime - began) % Clip!.Length : 0;

    /// <summary>Plays the clip from its start, in place of what was playing.</summary>
    public void Play(Clip clip, bool isLooped = false)
    {
        Stop();
        (Clip, IsLooped, began, isStopped) = (clip, isLooped, loop.RealTime, false);
        Sound();
    }

    public void Stop()
    {
        isStopped = true;
        Sound();
    }

    /// <summary>What can't be heard takes no work: it is taken up where it would be by now.</summary>
    private void Sound()
    {
        float gain = IsMuted ? 0 : Volume;
        if (gain > 0 && track != null && IsPlaying)
        {
            track.Gain = gain;
            return;
        }

        track?.Dispose();
        track = gain > 0 && IsPlaying ? new Track(Clip!, IsLooped, Position, gain) : null;
    }
}
