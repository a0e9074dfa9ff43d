using SDL;
using static SDL.SDL3;

namespace Velmora.Runtime;

/// <summary>
/// The machine's loudspeaker. Silent until the program switches it on, and for good on a machine without one: voices then run silently.
/// It is open only while something sounds and a little longer, since an open one wakes the processor 43 times a second to play nothing.
/// </summary>
public static unsafe class Speaker
{
    private static readonly Lock Gate = new();
    private static readonly Timer Silence = new(static _ => Rest());
    private static Task<SDL_AudioDeviceID>? device;
    private static bool isOn;
    private static bool wasFound;
    private static int tracks;

    /// <summary>How long it stays open for what may sound next.</summary>
    internal static TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(5);

    /// <summary>It is open, or about to be.</summary>
    internal static bool IsAwake => device != null;

    /// <summary>From now on what plays is heard.</summary>
    public static void Open() => isOn = true;

    /// <summary>Before the program ends, so that nothing asks it for sound any more.</summary>
    public static void Close()
    {
        isOn = false;
        Rest();
    }

    /// <summary>For a track that is to be heard, until it gives the loudspeaker back. Opened on a worker thread, because the system's sound service may take its time.</summary>
    internal static Task<SDL_AudioDeviceID> TakeDevice()
    {
        lock (Gate)
        {
            tracks++;
            return isOn ? device ??= Task.Run(Find) : Task.FromResult<SDL_AudioDeviceID>(default);
        }
    }

    internal static void GiveBack()
    {
        lock (Gate)
        {
            if (--tracks == 0)
            {
                Silence.Change(Patience, Timeout.InfiniteTimeSpan);
            }
        }
    }

    private static SDL_AudioDeviceID Find()
    {
        bool isThere = SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO) != 0 || SDL_Init(SDL_InitFlags.SDL_INIT_AUDIO);
        var found = isThere ? SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null) : default;
        if (found == default)
        {
            Log.Info($"No sound: {SDL_GetError()}");
        }

        wasFound |= found != default;
        return found;
    }

    /// <summary>Closes it when nothing sounds, or nothing may any more. One that can't be had for a while is looked for again, but not one that never was there.</summary>
    private static void Rest()
    {
        SDL_AudioDeviceID open;
        lock (Gate)
        {
            if ((tracks > 0 && isOn) || device is not { IsCompletedSuccessfully: true } || !wasFound)
            {
                return;
            }

            (open, device) = (device.Result, null);
        }

        if (open != default)
        {
            SDL_CloseAudioDevice(open);
        }
    }
}
