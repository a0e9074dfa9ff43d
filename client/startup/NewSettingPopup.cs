using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player's switches. What is stored tells "off", so that a new player hears everything.</summary>
public static class NewSettingPopup
{
    private const string SoundKey = "IsSoundOn";
    private const string MusicKey = "IsMusicOn";

    public static bool IS_SOUND_ON
    {
        get => Preferences.Current.GetInt(SoundKey) == 0;
        set => Preferences.Current.Set(SoundKey, value ? 0 : 1);
    }

    public static bool IS_MUSIC_ON
    {
        get => Preferences.Current.GetInt(MusicKey) == 0;
        set => Preferences.Current.Set(MusicKey, value ? 0 : 1);
    }
}
