using SDL;
using static SDL.SDL3;

namespace Velmora.Runtime;

/// <summary>The machine's loudspeaker. Closed until the program opens it, and for good on a machine without one: voices then run silently.</summary>
public static unsafe class Speaker
{
    internal static Task<SDL_AudioDeviceID> Device { get; private set; } = Task.FromResult<SDL_AudioDeviceID>(default);

    /// <summary>Opens it on a worker thread, because the system's sound service may take its time.</summary>
    public static void Open() => Device = Task.Run(static () =>
    {
        var device = SDL_Init(SDL_InitFlags.SDL_INIT_AUDIO) ? SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null) : default;
        if (device == default)
        {
            Log.Info($"No sound: {SDL_GetError()}");
        }

        return device;
    });

    /// <summary>Before the program ends, so that nothing asks it for sound any more.</summary>
    public static void Close()
    {
        if (Device is { IsCompletedSuccessfully: true, Result: var device } && device != default)
        {
            Device = Task.FromResult<SDL_AudioDeviceID>(default);
            SDL_CloseAudioDevice(device);
        }
    }
}
