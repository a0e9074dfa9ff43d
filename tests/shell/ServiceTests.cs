/*
 * Checks what the game does outside its own window: planning reminders, showing them while it is
 * minimised, and writing analytics to a file. The plan is a plain function and needs no World; the
 * other tests build theirs inside the method, one of them two in a row with different preferences.
 */
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public sealed class ServiceTests
{
    private const long Now = 1_700_000_000_000;

    /// <summary>
    /// The 259,200 seconds are three days and stand in each plan. The third value counts from 4,000
    /// ms ahead, giving 4, while 3,999 gives nothing, and it needs the flag to be true. The fourth
    /// is left out when past. A clock of 0 plans neither.
    /// </summary>
    public static TheoryData<Reminders.Times, int[]> Plans => new()
    {
        { default, [259_200] },
        { new(true, 0, Now, 0), [259_200] },
        { new(true, Now, Now + 3_999, Now - 1), [259_200] },
        { new(true, Now, Now + 4_000, Now + 3_000_000_000), [4, 259_200, 3_000_000] },
        { new(false, Now, Now + 4_000, Now + 5_000), [259_200, 5] },
    };

    [Theory]
    [MemberData(nameof(Plans))]
    public void Reminders_are_planned_from_the_servers_clock(Reminders.Times times, int[] seconds) =>
        Assert.Equal(seconds, Reminders.Plan(times).Select(static p => p.Seconds));

    [AvaloniaFact]
    public void A_minimised_game_reminds_until_it_comes_back()
    {
        using var world = new World();
        var shown = new List<string>();
        var before = FirebaseManager.Notify;
        // Notify is static and outlives the World, so the finally block puts the former one back
        // even when the test fails.
        FirebaseManager.Notify = (title, _) => shown.Add(title);
        try
        {
            LocalizationManager.ChooseLanguage(SystemLanguage.English);
            world.Step(2);
            var data = GameManager.instance.dataCenter;
            data.SetCurrentMillitime(Now);
            (data.applicationUser.UserId, data.TsNextTimeRewardVideoGem, data.Tournament.Start) = ("me", Now + 10_000, Now + 30_000);
            world.Window.WindowState = WindowState.Minimized;
            // Passes the gem time at 10 seconds but not the tournament at 30. The 60 seconds after
            // the window has returned pass that too, and still it must not be announced.
            world.Pass(11);
            world.Window.WindowState = WindowState.Normal;
            world.Pass(60);
        }
        finally
        {
            FirebaseManager.Notify = before;
        }

        Assert.Equal(["Free gems are ready!"], shown);
    }

    [AvaloniaFact]
    public void Analytics_go_to_a_file_only_when_asked_for()
    {
        string file = Path.Combine(DataFolder.Folder("log"), "analytics.jsonl");
        using (new World())
        {
            FabricTrackingManager.LogLogin("Login", true, null);
        }

        Assert.False(File.Exists(file));
        // The setting goes in before the World is built, which receives the preferences in its
        // constructor.
        var tuned = new Preferences();
        tuned.Set("AnalyticsFile", true);
        using (new World(preferences: tuned))
        {
            FabricTrackingManager.LogLogin(null, true, null);
            FabricTrackingManager.CustomEvent("Spin", ("Count", 3), ("Kind", "vip"));
        }

        // Read after the using block has disposed the World. Null arguments arrive as empty
        // strings, the flag as the text "True", and a number stays without quotes.
        string[] lines = File.ReadAllLines(file);
        Assert.EndsWith("""
            "event":"login","Method":"","Success":"True","Error":""}
            """, lines[0], StringComparison.Ordinal);
        Assert.EndsWith("""
            "event":"Spin","Count":3,"Kind":"vip"}
            """, lines[1], StringComparison.Ordinal);
    }
}
