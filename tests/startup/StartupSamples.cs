/*
 * Registers sample scenes of what can stand before the main screen: terms, loading, update and
 * error questions, login, maintenance, repair and bans. Small helpers build the common ground, and
 * each scene adds its own state to it. The state is mostly written straight into the client's
 * data, with no server answering, and has to be set before the popup that reads it is shown.
 * ShowTerms is the exception, as it starts the game itself.
 */
using System.Runtime.CompilerServices;
using Avalonia.Media;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>Everything that a player can meet before the main screen.</summary>
internal static class StartupSamples
{
    /// <summary>
    /// In milliseconds, like the time stamps it is added to.
    /// </summary>
    private const long Minute = 60_000;

    private static DataCenter Data => GameManager.instance.dataCenter;

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("start-1-terms", ShowTerms) { Large = true },
        new("start-2-loading", static w => Load(w)),
        new("start-3-update", static w => Ask(w, "loading_update", "loading_download_btn")),
        new("start-4-error", static w => Ask(w, "loading_error", "general_retry_btn")),
        new("start-5-login", static _ => ShowLogin()),
        new("start-6-refused", static _ =>
        {
            ShowLogin();
            // Hands the login handler a made-up answer that holds a result code and nothing else,
            // which is enough to show the refusal.
            LoginPopup.OnLoginSuccess(new(new() { [PlayerParameterCode.Result] = (short)LoginErrorCode.UserDoesNotExists }));
        }),
        new("start-7-no-answer", static _ =>
        {
            ShowLogin();
            SelectLoginPopup.Fail("popup_error_title", "popup_error_timedout");
            // Takes away the popup on top after the failure, so the scene shows what remains.
            PopupManager.HideCurrentPopup();
        }),
        new("start-8-own-account", static _ =>
        {
            ShowLogin();
            PopupManager.ShowPopup(PopupType.Login);
        }),
        new("maintenance-1-running", static w => Maintain(w, 42, isShutDown: false)),
        new("maintenance-2-over", static w => Maintain(w, -42, isShutDown: false)),
        new("maintenance-3-shutdown", static w => Maintain(w, 42, isShutDown: true)),
        new Sample("repair", static _ =>
        {
            ShowLogin();
            // An hour and 35 minutes ahead, so the remaining time has both hours and minutes to
            // show.
            RepairingPopup.TsRepairing = Data.CurrentMillitime + (95 * Minute);
            PopupManager.ShowPopup(PopupType.Repairing);
        })
        { Large = true },
        new("ban-1-hours", static _ => Ban(Data.CurrentMillitime + (182 * Minute), "Dùng phần mềm xem bài của người khác trong giải đấu tháng Ba")),
        new("ban-2-forever", static _ => Ban(SharedRules.BannedForGood, "")),
        new("ban-3-appeal", static _ =>
        {
            Ban(SharedRules.BannedForGood, "");
            BanPopup.PressFeedback();
        }),
        new("close-banner", static w =>
        {
            w.Game.Stage.Views.Children.Add(new StartGround());
            // Five minutes ahead by the clock of ServerCloseManager. The repair and ban scenes
            // count from CurrentMillitime instead, and the two should not be mixed.
            Data.TsClose = ServerCloseManager.GetGMT7Miliseconds() + (5 * Minute);
        }));

    private static void ShowTerms(World world)
    {
        // The stored consent would skip the terms, so it goes before the start.
        Preferences.Current.Delete("TermOfPolicy");
        LocalizationManager.StoreLanguage(LocalizationManager.SystemLanguage);
        world.Game.Start();
    }

    /// <summary>
    /// Builds a loading screen that stands at 42 percent. Background and popup are added in this
    /// order, so the popup lies on top, and it takes its logo from the background.
    /// </summary>
    private static LoadingPopup Load(World world)
    {
        var ground = new StartGround();
        var loading = new LoadingPopup { Logo = ground.Logo };
        world.Game.Stage.Views.Children.AddRange([ground, loading]);
        loading.loadingProgressRectTransf.IsVisible = true;
        loading.SetCaption("loading_server");
        loading.MoveTo(0.42, 0.1);
        return loading;
    }

    private static void Ask(World world, string text, string button)
    {
        var loading = Load(world);
        // The text has a placeholder for the download size, which gets 24 here; a text without it
        // stays as it is. The buttons do nothing, as the scene is only looked at.
        loading.AskPlayer(
            "loading_title",
            LocalizationManager.GetText(text).Replace("$contentSize", "24", StringComparison.Ordinal),
            loading.Button(button, static () => { }, Colors.Gold),
            loading.Button("loading_exit_btn", static () => { }, Colors.Gray));
    }

    private static void ShowLogin() => PopupManager.ShowPopup(PopupType.SelectLogin, [false]);

    private static void Maintain(World world, int minutes, bool isShutDown)
    {
        Load(world);
        (Data.TsClose, Data.EstimateMaintenanceTimeInSeconds) = (ServerCloseManager.GetGMT7Miliseconds(), minutes * 60);
        PopupManager.ShowPopup(PopupType.MaintenancePopup, [true, isShutDown]);
    }

    private static void Ban(long end, string reason)
    {
        ShowLogin();
        // The ban is filled in before its popup opens over the login. An empty reason is allowed,
        // as the permanent bans show.
        var ban = Data.applicationUser.UserBan.BanNormal;
        (ban.IsBan, ban.TsExpired, ban.Reason) = (true, end, reason);
        PopupManager.ShowPopup(PopupType.Ban);
    }
}
