/*
 * Registers sample scenes of the settings, their dialogs, the rating request, an update offer and
 * a web page. A module initializer hands them to Sample.Add before other code of the assembly
 * runs, so no test has to call it. Every scene ends up in Open, which sets a fixed player, shows
 * the main screen and lays the wanted popup over it. Settings then picks a tab, and Update fills
 * in the arguments of an update offer.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>The settings and the dialogs that they open.</summary>
internal static class SettingSamples
{
    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new("settings-1-general", static _ => Settings(0)),
        new("settings-2-account", static _ => Settings(1)),
        new("settings-3-about", static _ => Settings(2)),
        new("settings-4-details", static _ => Open(PopupType.PersonalInformation)),
        new("settings-5-gift-code", static _ => Open(PopupType.Giftcode, "VELMORA2026")),
        new("settings-6-feedback", static _ => Open(PopupType.Feedback)),
        new("settings-7-help", static _ => Open(PopupType.Help)),
        new("settings-3-muted", static _ => Settings(3)),
        new("settings-3-muted-some", static w =>
        {
            Settings(3);
            w.Step();
            var data = GameManager.instance.dataCenter;
            foreach (var (i, name) in new[] { "Gió Mùa Đông", "Tám Lúa", "Bé Bự 99" }.Index())
            {
                var entry = GameManager.instance.gameCache.EntryOf($"{30_517_204 + i}");
                entry.SetTimeOut(1000);
                (entry.Data!.DisplayName, entry.Data.UserAvatar.Value) = (name, $"{(i * 9) + 4}");
                // The ages are 90 seconds, about 11 hours and about 44 hours for i of 0, 1 and 2,
                // so the three entries differ clearly. For i = 2 it is 4 * 40,000,000 + 90,000 ms,
                // which makes 160,090 seconds.
                data.BlockItemDic[entry.Data.UserId] = new() { UserId = entry.Data.UserId, TsCreate = data.UTCTimeMilliseconds - (i * i * 40_000_000) - 90_000 };
            }

            // Raised once after the last entry, so a listener finds all three. Without a listener
            // the call would throw.
            data.OnUpdateBlockDic!();
        }),
        new("settings-9-page", static w =>
        {
            // Within a frame, as a press would do it: the answer comes in a later one.
            Loop.Current.Post(static () => Open(PopupType.WebView, WebPages.Whole($"page/privacy-{(LocalizationManager.SystemLanguage == SystemLanguage.Vietnamese ? "vi" : "en")}.html")));
            w.Pass(0.5);
        }),
        new("update-1-optional", static _ => Update(canSkip: true, isPackage: false)),
        new("update-2-forced-package", static _ => Update(canSkip: false, isPackage: true)),
        new("settings-8-rate", static _ => Open(PopupType.Rate)));

    private static void Update(bool canSkip, bool isPackage) => Open(
        PopupType.Update, "https://velmora.example", "1.1", "1.0", "• Sảnh mới / A new lobby\n• Thêm bốn bộ bàn / Four more table sets", canSkip, null, isPackage);

    private static void Settings(int tab)
    {
        // The cast below relies on the settings being the current popup as soon as Open returns.
        Open(PopupType.Setting);
        ((NewSettingPopup)PopupManager.currentPopup!).tabs.SelectedIndex = tab;
    }

    private static void Open(PopupType type, params object?[] data)
    {
        // The player's data and the gift code switch are set before either popup is shown, so both
        // can read them while they open.
        MainScreenSamples.Be("Thảo Vy 2K", "7", 700, 320_000, 540);
        (Me.UserId, Me.Fullname, Me.UserSystemLanguage) = ("48210573", "Nguyễn Thảo Vy", LocalizationManager.SystemLanguage);
        IngameManager.instance.configGame.GiftCodeEnable = true;
        PopupManager.ShowPopup(PopupType.MainScreen);
        PopupManager.ShowPopup(type, data);
    }
}
