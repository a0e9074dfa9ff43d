using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// Every sound of the game: the music, effects that may overlap, one loop such as the turn's timer, and the clicks of buttons.
/// Switched off means silent, not stopped: the music is taken up where it would be by now.
/// </summary>
public sealed class MusicManager : IDisposable
{
    private const float MusicVolume = 0.6f;
    private const float EffectVolume = 0.8f;

    public static MusicManager? instance;

    public MusicManager()
    {
        musicDic = Enum.GetValues<MusicType>().ToDictionary(static t => t, static t => Clip.At($"sound/{t}.ogg"));
        buttonSFX = musicDic[MusicType.ButtonClickSFX];
        GameButton.Pressed += OnButton;
        Loop.Current.Start(ApplySwitches());
    }

    public Voice musicAudioSource { get; } = new();

    /// <summary>Grows when all are busy and never shrinks.</summary>
    public List<Voice> soundAudioSources { get; } = [new(), new()];

    public Voice soundRemainTimerAudioSource { get; } = new();

    public Voice audioSourceSFX { get; } = new();

    public Dictionary<MusicType, Clip> musicDic { get; }

    public Clip buttonSFX { get; set; }

    public static void PlaySFS(MusicType musicType)
    {
        if (instance != null && NewSettingPopup.IS_SOUND_ON)
        {
            instance.FreeVoice().Play(instance.musicDic[musicType]);
        }
    }

    /// <summary>A track that is already playing goes on.</summary>
    public static void PlayBGM(MusicType musicType, bool loop)
    {
        if (instance is { musicAudioSource: var music } && !(music.IsPlaying && music.Clip == instance.musicDic[musicType]))
        {
            music.Play(instance.musicDic[musicType], loop);
        }
    }

    public static void StopBGM() => instance?.musicAudioSource.Stop();

    public static void SetVolumeBGM(bool isOn)
    {
        if (instance != null)
        {
            instance.musicAudioSource.Volume = isOn ? MusicVolume : 0;
        }
    }

    public static void SetVolumeSFS(bool isOn)
    {
        if (instance == null)
        {
            return;
        }

        foreach (var voice in instance.soundAudioSources.Append(instance.soundRemainTimerAudioSource))
        {
            voice.Volume = isOn ? EffectVolume : 0;
        }

        instance.audioSourceSFX.IsMuted = !isOn;
    }

    /// <summary>The sound that can be asked for and stopped: a second one while it runs is ignored.</summary>
    public static void PlaySFSRemainTime(MusicType musicType)
    {
        if (instance is { soundRemainTimerAudioSource: { IsPlaying: false } voice } && NewSettingPopup.IS_SOUND_ON)
        {
            voice.Play(instance.musicDic[musicType]);
        }
    }

    public static void StopSFSRemainTime() => instance?.soundRemainTimerAudioSource.Stop();

    /// <summary>How far that sound is, in seconds; 0 when it is silent.</summary>
    public static float GetTimeSFSRemainTime() => (float)(instance?.soundRemainTimerAudioSource.Position ?? 0);

    public void PlayButtonSFX(Clip? clip = null) => audioSourceSFX.Play(clip ?? buttonSFX);

    public void Dispose()
    {
        GameButton.Pressed -= OnButton;
        foreach (var voice in soundAudioSources.Concat([musicAudioSource, soundRemainTimerAudioSource, audioSourceSFX]))
        {
            voice.Stop();
        }
    }

    /// <summary>Every button of the kit clicks; one with its own <c>k:GameButton.Sound</c> plays that.</summary>
    private void OnButton(string? sound) => PlayButtonSFX(sound == null ? null : Clip.At(sound));

    private Voice FreeVoice()
    {
        var free = soundAudioSources.Find(static v => !v.IsPlaying);
        if (free == null)
        {
            soundAudioSources.Add(free = new Voice { Volume = EffectVolume });
        }

        return free;
    }

    private IEnumerable<Wait> ApplySwitches()
    {
        yield return Wait.Frame;
        SetVolumeSFS(NewSettingPopup.IS_SOUND_ON);
        SetVolumeBGM(NewSettingPopup.IS_MUSIC_ON);
    }
}
