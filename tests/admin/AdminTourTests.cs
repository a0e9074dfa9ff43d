/*
 * Walks through the console against a real game server and gathers every screen it meets and every
 * fault on the way. Go opens a screen and calls itself for each button of its menus, and since a
 * button needs its screen again, each step replays the whole way from the start. The set of
 * screens seen ends the recursion, also where screens lead back to each other. Faults come from
 * error lines in the log and from lists that say they failed.
 */
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

/// <summary>Goes through the whole console on the game's own server.</summary>
public sealed class AdminTourTests : IDisposable
{
    /// <summary>Screens that open from the card table and the chat, not from the console.</summary>
    private static readonly PopupType[] Elsewhere = [PopupType.A_BanChatUser, PopupType.A_GetLookerRoom, PopupType.A_DestroyRoom];

    /// <summary>
    /// The first player becomes administrator, so the client has to log in before the test lets a
    /// second player in.
    /// </summary>
    private readonly World world = new() { ServerSettings = new() { Seed = 3, IsFirstPlayerAdministrator = true } };
    /// <summary>
    /// Log.Write is shared by the whole process; Dispose puts this one back.
    /// </summary>
    private readonly Action<string> write = Log.Write;
    private readonly HashSet<PopupType> seen = [];
    private readonly List<string> faults = [];

    public AdminTourTests()
    {
        StoredIdentity.Clear();
        world.LogIn();
        world.Pass(1);
        Log.Write = line =>
        {
            if (line.Contains(" error ", StringComparison.Ordinal))
            {
                faults.Add(line);
            }
        };
    }

    [AvaloniaFact]
    public void Every_button_leads_to_a_screen_that_the_server_fills()
    {
        Assert.Equal(UserRole.Administrator, GameManager.instance.dataCenter.applicationUser.UserRole);
        var other = PhotonNetworkAPI.instance.GetUserUnitFromUserId(world.Server.Call().Login().GetString(PlayerParameterCode.UserId)!);
        Go(static () => PopupManager.ShowPopup(PopupType.A_ToolAdminManager));
        Go(() => PopupManager.ShowPopup(PopupType.A_ToolAdminPersionalManager, [other]));
        Assert.Empty(faults);
        // A screen that is neither reached nor listed as opening elsewhere fails the test, so a
        // new one needs a button or an entry there.
        Assert.Empty(AdminScreens.All.Select(static s => s.popupType).Except(Elsewhere).Except(seen));
    }

    public void Dispose()
    {
        Log.Write = write;
        world.Dispose();
    }

    /// <summary>Opens a screen, looks at it, and presses each button of its menu.</summary>
    private void Go(Action open)
    {
        // A kind of screen is explored only once, by the first way that leads to it.
        if (Open(open) is not { } screen || !seen.Add(screen.popupType))
        {
            return;
        }

        int count = Buttons(screen).Length;
        for (int i = 0; i < count; i++)
        {
            int place = i;
            Go(() =>
            {
                open();
                world.Step(2);
                Buttons((ToolAdmin)PopupManager.currentPopup!)[place].Press();
            });
        }
    }

    private ToolAdmin? Open(Action open)
    {
        PopupManager.HideAllPopup();
        open();
        world.Pass(0.3);
        var screen = PopupManager.currentPopup as ToolAdmin;
        // A failed list is still a screen, so it is known only by the text it shows.
        if (screen?.GetVisualDescendants().OfType<EmptyState>().FirstOrDefault(static e => e.IsEffectivelyVisible)?.Text is { } told && told == LocalizationManager.GetText("adtool_list_failed"))
        {
            faults.Add($"{screen.popupType}: {told}");
        }

        return screen;
    }

    private static GameButton[] Buttons(ToolAdmin screen) =>
        [.. screen.GetVisualDescendants().OfType<AdminMenuPanel>().SelectMany(static p => p.GetVisualDescendants()).OfType<GameButton>().Where(static b => b.IsEffectivelyVisible)];
}
