/*
 * Drives the client's networking on fake time through a PlayedServer and compares what callbacks
 * wrote into a shared log with the exact lines expected. A typical test sends a request, steps
 * frames until the server's end has it, takes the message out, answers or stays silent, and steps
 * again so the client can react. xUnit builds a new instance for each test, so the log starts
 * empty; the client itself is reached through static members that the PlayedServer sets up, which
 * is why it is created first. The last two tests need no server and check how parameter maps are
 * read and printed.
 */
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

/// <summary>The client's pipeline against a server that the test plays itself.</summary>
public class PipelineTests
{
    private readonly List<string> log = [];

    /// <summary>
    /// A request is finished by the first answer that carries its id, so result 5 is logged and the
    /// second answer, result 6, leaves no line.
    /// </summary>
    [AvaloniaFact]
    public void Every_request_is_answered_once_and_late_answers_are_dropped()
    {
        using var table = new PlayedServer();
        table.Send(log, "played");
        table.Step(6);
        var first = table.TakeMessage()!.Value;
        Assert.Equal((byte)OperationCode.ThirteenCard, first.Code);
        table.Answer(first, 5);
        table.Answer(first, 6);
        table.Step(3);
        Assert.Equal(["played 5"], log);

        table.Send(log, "lost");
        table.Step(6);
        var lost = table.TakeMessage()!.Value;
        // One try lasts about 20 seconds: after 19 the log still holds only its first line, and
        // 1.5 seconds later the request has failed with null, which Send logs as "none".
        table.Pass(19);
        Assert.Single(log);
        table.Pass(1.5);
        // The request has already failed here, so a "lost 0" in the log would mean that its
        // callback ran twice.
        table.Answer(lost, 0);
        table.Step(3);
        Assert.Equal(["played 5", "lost none"], log);
    }

    [AvaloniaFact]
    public void Silence_is_tried_again_as_often_as_asked()
    {
        using var table = new PlayedServer();
        table.Send(log, "tried", retryTime: 3);
        // Three tries of about 20 seconds are over by 61. Each try carries a request id of its
        // own, yet the caller hears of one failure, after the last try.
        table.Pass(61);
        var sent = table.TakeAll();
        Assert.Equal(3, sent.Count);
        Assert.Equal(3, sent.Select(static m => m.Parameters[PlayerParameterCode.RequestId]).Distinct().Count());
        Assert.Equal(["tried none"], log);
    }

    [AvaloniaFact]
    public void A_double_tap_is_sent_once_and_nothing_else_is_held_back()
    {
        using var table = new PlayedServer();
        // Builds a new dictionary and array at each call, so two invitations to one friend are
        // equal by content and not by reference.
        Dictionary<byte, object?> Invite(string friend) => new() { [57] = new[] { friend } };
        table.Send(log, "an", Invite("an"));
        table.Send(log, "an again", Invite("an"));
        table.Send(log, "binh", Invite("binh"));
        table.Pass(1.9);
        // At 1.9 seconds the repeat is still held back; at 2.1 it goes out, only 0.2 seconds after
        // that refusal. The two seconds therefore run from the last request really sent, and a
        // refused tap does not prolong them.
        table.Send(log, "an soon", Invite("an"));
        table.Pass(0.2);
        table.Send(log, "an later", Invite("an"));
        table.Pass(0.2);
        Assert.Equal(["an again empty", "an soon empty"], log);
        // The three are "an", "binh" and "an later".
        Assert.Equal(3, table.TakeAll().Count);

        // The server sets the game's clock, which changes nothing about that.
        GameManager.instance.dataCenter.UTCTimeMilliseconds = 0;
        table.Send(log, "an at zero", Invite("an"));
        // "an at zero" follows "an later" by 0.2 seconds and is held back. These two seconds then
        // end the wait, even though the game's clock was set to zero.
        table.Pass(2);
        Assert.Empty(table.TakeAll());
        table.Send(log, "an after that", Invite("an"));
        table.Pass(0.2);
        Assert.Single(table.TakeAll());
    }

    [AvaloniaFact]
    public void Answers_reach_listeners_and_a_mistake_stops_nobody()
    {
        using var table = new PlayedServer();
        var api = PhotonNetworkAPI.instance;
        api.AddPlayerParameterListener(212, static _ => throw new InvalidOperationException());
        api.AddPlayerParameterListener(212, v => log.Add($"heard {v}"));
        NetworkingPeer.AddEventListener(EventCode.OnChat, static _ => throw new InvalidOperationException());
        NetworkingPeer.AddEventListener(EventCode.OnChat, e => log.Add($"chat {e.GetString(21)}"));
        table.Send(log, "asked");
        table.Step(6);
        table.Answer(table.TakeMessage()!.Value, 0, 212, "xu");
        table.Server.Send(Message.Event(EventCode.OnChat, new() { [21] = "hi" }).ToFrame());
        // Reply and event are both under way, but this frame brings the reply's lines only and the
        // next one the event's. The request's own callback runs before the listeners of parameter
        // 212.
        table.Step(1);
        Assert.Equal(["asked 0", "heard xu"], log);
        table.Step(1);
        Assert.Equal("chat hi", log[^1]);

        // This time the request's own callback throws, and the listener of 212 must still hear
        // "gem".
        api.SendOperationRequest(new(OperationCode.Ready), false, static _ => throw new InvalidOperationException());
        table.Step(6);
        table.Answer(table.TakeMessage()!.Value, 0, 212, "gem");
        table.Step(2);
        Assert.Equal("heard gem", log[^1]);
    }

    [AvaloniaFact]
    public void Five_seconds_of_silence_lose_the_link_and_a_server_that_comes_back_is_found()
    {
        using var table = new PlayedServer();
        table.Send(log, "asked");
        table.Step(6);
        (table.IsDown, table.IsSilent) = (true, true);
        // With keep-alives unanswered the link holds at 4.7 seconds and is gone at 5.2. The open
        // request fails together with it, long before its own 20 seconds are up.
        table.Pass(4.7);
        Assert.True(NetworkingPeer.connected);
        table.Pass(0.5);
        Assert.False(NetworkingPeer.connected);
        Assert.Equal(["asked none"], log);
        table.Pass(2);
        (table.IsDown, table.IsSilent) = (false, false);
        // Nothing in the test asks for this connection: the client dials again by itself. IsSilent
        // had to be cleared too, or the new link would have stayed unanswered.
        table.Pass(2);
        Assert.True(NetworkingPeer.connected);

        table.IsDown = true;
        // Closing the server's end while Dial refuses leaves the client without a link; within 15
        // seconds it shows a message box.
        table.Server.Dispose();
        table.Pass(15);
        var box = Assert.IsType<MessageBoxPopup>(PopupManager.currentPopup);
        Assert.False(NetworkingPeer.connected);
        table.IsDown = false;
        // Sent while there is no link, this request ends through its error callback. The button
        // pressed next gets the client connected again.
        PhotonNetworkAPI.instance.SendOperationRequest(new(OperationCode.Test), onCallbackError: _ => log.Add("waits"));
        table.Press(box);
        table.Pass(1);
        Assert.True(NetworkingPeer.connected);
        Assert.Equal("waits", log[^1]);
    }

    [AvaloniaFact]
    public void The_game_rests_only_while_nobody_waits()
    {
        using var table = new PlayedServer();
        table.Pass(1);
        Assert.False(Loop.Current.IsMoving);
        table.Send(log, "asked");
        table.Pass(1);
        Assert.True(Loop.Current.IsMoving);
        table.Answer(table.TakeMessage()!.Value, 0);
        table.Pass(1);
        Assert.Equal((false, "asked 0"), (Loop.Current.IsMoving, log[^1]));
        table.Server.Send(Message.Event(EventCode.OnForceUpdateConfigVersion, []).ToFrame());
        // Read without a step in between: the arriving frame alone has to set the loop moving.
        Assert.True(Loop.Current.IsMoving);
    }

    [AvaloniaFact]
    public void A_request_that_finds_the_link_cut_is_answered_and_makes_it_anew()
    {
        using var table = new PlayedServer();
        // Nobody answers this request, so its callback runs when its one second is up and cuts the
        // link while the next request is still open. That one must then end as a timeout within
        // three frames, with a new link made.
        new CustomOperationRequest(OperationCode.Test).Send(static _ => NetworkingPeer.ForceDisconnect(), timeOut: 1);
        table.Pass(0.99);
        new CustomOperationRequest(OperationCode.Test).Send(r => log.Add($"next {r.ReturnCode}"));
        table.Step(3);
        Assert.Equal(["next OperationTimeout"], log);
        Assert.True(NetworkingPeer.connected);
    }

    [AvaloniaFact]
    public void The_pig_farm_answers_or_fails_but_is_never_silent()
    {
        using var table = new PlayedServer();
        (short Result, string? Json, string Told)[] answers =
            [(0, """{"Pigsties":[{"Status":2}]}""", "Unlocked"), (3, null, "error 3"), (0, null, "error 0"), (0, "<html>", "error 0"), (0, "null", "error 0")];
        // Result 0 succeeds only with readable JSON that gives an object: missing text, "<html>"
        // and the JSON word null all end in the error callback, which still receives the response
        // with its Result of 0.
        foreach (var (result, json, told) in answers)
        {
            PhotonNetworkAPI.instance.CallPigFarmService("GetMyFarmDetails", null, PigFarmJson.Default.FarmDetails, f => log.Add($"{f.Pigsties[0].Status}"), e => log.Add($"error {e!.Result}"));
            table.Reply(OperationCode.PigFarmCall, result, json == null ? null : new() { [200] = json });
            Assert.Equal(told, log[^1]);
        }

        // One line per call, so no call reported both success and error.
        Assert.Equal(answers.Length, log.Count);
    }

    [Fact]
    public void A_value_of_another_kind_reads_as_absent()
    {
        var inner = new Dictionary<byte, object?>();
        var map = new CustomParameter(new() { [1] = (short)5, [2] = 5, [3] = "text", [4] = new[] { 1 }, [5] = inner, [6] = null });
        // Numbers are not converted: a short read as int and an int read as long give the default
        // 7, just as a missing key or a null value gives its default.
        Assert.Equal((7, 7L, true, "none"), (map.GetInt(1, 7), map.GetLong(2, 7), map.GetBool(9, true), map.GetString(6, "none")));
        Assert.Equal((null, null), (map.GetCustomParameters(3), map.GetObjects(4)));
        // The nested map is a view on the same dictionary, so a value set through it shows up in
        // inner.
        map.GetCustomParameters(5)!.SetValue(1, "shared");
        Assert.Equal("shared", inner[1]);
    }

    [Fact]
    public void Parameter_maps_read_as_text_without_secrets()
    {
        (object? Value, string Text)[] cases =
        [
            (null, "null"), ((byte)1, "(byte)1"), ((short)-2, "(short)-2"), (3, "(int)3"), (4L, "(long)4"), (1.5f, "(float)1.5"), (2.5, "(double)2.5"),
            ('x', "(char)x"), ("abc", "(string)abc"), (true, "(bool)True"), (new object?[] { 1, "a" }, "(object[])[(int)1, (string)a, ]"),
            (new Dictionary<byte, object?> { [1] = false }, "(Dictionary<byte, object>){1:(bool)False}, "),
            (new[] { 1 }, "(valueType)UNKNOWN"), (new[] { "a" }, "(valueType)UNKNOWN"), (new Dictionary<string, object?> { ["a"] = 1 }, "(valueType)UNKNOWN"),
        ];
        foreach (var (value, text) in cases)
        {
            // An entry prints as {key:(type)value} followed by a comma and a space, also after the
            // last one: true under key 20 gives "{20:(bool)True}, ". Typed arrays and maps with
            // string keys print as UNKNOWN.
            Assert.Equal($"{{20:{text}}}, ", NetworkingPeer.DictionaryToString(new Dictionary<byte, object?> { [20] = value }));
        }

        Assert.Equal("{}", NetworkingPeer.DictionaryToString(null));
        Assert.Equal("{20:(string)abc}, {0:(short)5}, ", new CustomParameter(new() { [20] = "abc", [0] = (short)5 }).ToString());
        var secrets = new Dictionary<byte, object?> { [30] = new Dictionary<byte, object?> { [218] = "key" }, [56] = "hash", [20] = "an" };
        // ForLog masks the values of keys 218 and 56, also inside a nested map, where
        // DictionaryToString would print them.
        Assert.Equal("{30:(Dictionary<byte, object>){218:***}, }, {56:***}, {20:(string)an}, ", ParameterText.ForLog(secrets));
    }
}
