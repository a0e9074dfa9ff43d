/*
 * Drives the client through broken, killed and nonsensical connections and checks that it
 * reconnects, logs in again by key and answers each request once. Most tests use the in-memory
 * link of World, where fake time moves only by stepping; two dial a real loopback socket and also
 * give real time to each frame. Login returns the key of a new guest, which later logins hand back
 * after a reconnect. Ask sends a request whose callbacks both write into one list, so a request
 * answered twice or not at all shows in the list's length.
 */
using System.Net;
using System.Net.Sockets;
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>The client and its server together, through all that can happen to the line between them.</summary>
public class WholeGameTests
{
    /// <summary>
    /// Milliseconds for a frame that waits for real bytes. The client gives up after 5 seconds of its own time, which are half a minute then: also on
    /// a very busy machine the other side has its turn before.
    /// </summary>
    private const int Patience = 100;

    private static ApplicationUser Player => GameManager.instance.dataCenter.applicationUser;

    /// <summary>
    /// The id, name and coins are noted before the kill, because the second login writes its reply
    /// into the same player object.
    /// </summary>
    [AvaloniaFact]
    public void A_guest_comes_back_by_key_after_the_server_was_killed()
    {
        using var world = new World();
        world.Connect();
        string key = Login(world.Step);
        var (id, name) = (Player.UserId, Player.DisplayName);
        Assert.Equal((50_000, 100), (Player.UserCurrency.Coin, Player.UserCurrency.Gem));

        // Set before the kill, so that redialling is refused and the client stays without a line
        // for the whole second that follows.
        world.IsServerDown = true;
        world.Server.Kill();
        world.StepUntil(static () => !NetworkingPeer.connected, 6);
        world.Pass(1);
        world.IsServerDown = false;
        world.StepUntil(static () => NetworkingPeer.connected, 10);
        // An empty result means that the answer to a login by key brings no new key; the old one
        // stays in use.
        Assert.Equal("", Login(world.Step, key));
        Assert.Equal((id, name, 50_000), (Player.UserId, Player.DisplayName, Player.UserCurrency.Coin));
    }

    /// <summary>
    /// The cable breaks one frame later each time: first before the question is sent, then before the server hears it, and at last when only the
    /// answer is lost.
    /// </summary>
    [AvaloniaFact]
    public void A_line_lost_within_a_request_answers_it_once_and_the_next_one_works()
    {
        // Each try runs in a world of its own and cuts the line one frame later. "lost none" means
        // that the cut came before the answer; the first try whose answer got through ends the
        // loop.
        int frames = 0;
        while (AskAndLoseLine(frames) == "lost none")
        {
            frames++;
        }

        // At least 2 proves that cuts after 0 and after 1 frame both lost the answer, so more than
        // one stage of the request was hit.
        Assert.InRange(frames, 2, 10);
    }

    [AvaloniaFact]
    public void Through_sixty_lost_lines_every_request_is_answered_exactly_once()
    {
        using var world = new World();
        world.Connect();
        string key = Login(world.Step);
        // The fixed seed repeats the same troubles in each run, so a failure can be reproduced.
        var random = new Random(5);
        var answers = new List<string>();
        int asked = 0;
        for (int trouble = 0; trouble < 60; trouble++)
        {
            for (int i = random.Next(1, 12); i > 0; i--)
            {
                // Each request needs a tag of its own, or it would pass for a double tap of the
                // one before.
                Ask(answers, "", tag: ++asked);
                world.Step(random.Next(8));
            }

            switch (random.Next(3))
            {
                case 0:
                    world.Link!.IsCut = true;
                    break;
                case 1:
                    world.Link!.Dispose();
                    break;
                default:
                    world.Server.Kill();
                    break;
            }

            world.StepUntil(static () => !NetworkingPeer.connected, 6);
            world.StepUntil(static () => NetworkingPeer.connected, 10);
            // About one time in four no login follows, so the next requests go out on a line that
            // is connected but not logged in.
            if (random.Next(4) > 0)
            {
                Login(world.Step, key);
            }
        }

        // Gives requests still open after the last trouble time to be answered or given up, before
        // they are counted.
        world.Pass(21);
        Assert.Equal(asked, answers.Count);
        // The name is empty, so " 0" is a request that succeeded. At least 60 must succeed and at
        // least 60 must not, or the troubles tested only one side.
        Assert.InRange(answers.Count(static a => a == " 0"), 60, asked - 60);
    }

    [AvaloniaFact]
    public void A_server_behind_a_real_socket_is_killed_and_started_again_while_the_client_runs()
    {
        using var server = new TestServer();
        int port = server.Listen();
        using var world = new World(dial: DialReally(port));
        NetworkingPeer.Init();
        Wait(world, static () => NetworkingPeer.connected);
        string key = Login(StepLive);
        string id = Player.UserId;
        server.Kill();
        Wait(world, static () => !NetworkingPeer.connected);
        Wait(world, static () => NetworkingPeer.connected);
        Login(StepLive, key);
        Assert.Equal(id, Player.UserId);

        // Sleeps before each frame, as the bytes cross a real socket. The 500 frames that Login
        // allows are 8 seconds of fake time, but at least 50 real ones.
        void StepLive(int frames)
        {
            for (; frames > 0; frames--)
            {
                Thread.Sleep(Patience);
                world.Step();
            }
        }
    }

    [AvaloniaFact]
    public void A_server_that_only_talks_nonsense_or_nothing_is_left_until_the_player_tries_again()
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        int port = ((IPEndPoint)server.LocalEndpoint).Port;
        using var world = new World(dial: DialReally(port));
        NetworkingPeer.Init();
        byte[][] said =
        [
            [],
            [0, 0, 0, 100, 1, 2, 3],
            [0, 0, 0, 3, 1, 99, 7],
            [0x7f, 0xff, 0xff, 0xff],
            [0xff, 0xff, 0xff, 0xff],
        ];
        foreach (byte[] nonsense in said)
        {
            // The client must be connected first: AcceptSocket blocks the very thread that steps
            // it.
            Wait(world, static () => NetworkingPeer.connected);
            using var caller = server.AcceptSocket();
            caller.Send(nonsense);
            // The caller's socket stays open until the end of this round, so it is the client that
            // leaves, not the server that hangs up.
            Wait(world, static () => !NetworkingPeer.connected);
            NetworkingPeer.Restore();
        }
    }

    /// <summary>
    /// Gives the answer to the request sent just before the cut: "lost 0" if it arrived, "lost
    /// none" if it was given up.
    /// </summary>
    private static string AskAndLoseLine(int framesBefore)
    {
        using var world = new World();
        world.Connect();
        string key = Login(world.Step);
        var answers = new List<string>();
        Ask(answers, "lost", tag: 1);
        world.Step(framesBefore);
        world.Link!.IsCut = true;
        world.StepUntil(static () => !NetworkingPeer.connected, 6);
        world.StepUntil(static () => NetworkingPeer.connected, 10);
        Login(world.Step, key);
        Ask(answers, "next", tag: 2);
        world.Pass(31);
        Assert.Equal(2, answers.Count);
        Assert.Equal("next 0", answers[1]);
        // The login after the cut must not leave the player's earlier session online beside the
        // new one.
        Assert.Single(world.Server.Game.Online);
        return answers[0];
    }

    /// <summary>
    /// Ignores the host and port that the client asks for and dials the test's own port instead.
    /// </summary>
    private static Dial DialReally(int port) => async (_, _, cancel) => await TcpLink.ConnectAsync("127.0.0.1", port, cancel).ConfigureAwait(false);

    /// <summary>
    /// Sleeps long only while connecting, when real bytes are awaited; otherwise 1 ms a frame, so
    /// that the client's timeouts pass quickly. It reads the peer's state, so call it after Init.
    /// </summary>
    private static void Wait(World world, Func<bool> done) => world.StepUntil(() =>
    {
        Thread.Sleep(NetworkingPeer.photonPeer!.State == PeerState.Connecting ? Patience : 1);
        return done();
    });

    /// <summary>Logs in with the key, or as a new guest; gives the key that came with the answer.</summary>
    private static string Login(Action<int> step, string key = "")
    {
        CustomOperationResponse? answer = null;
        new CustomOperationRequest(OperationCode.Login, new() { [Key.SigningKey] = key }).Send(r => answer = r);
        for (int frames = 0; answer == null; frames++)
        {
            Assert.True(frames < 500, "The login was not answered.");
            step(1);
        }

        var reply = answer.ScriptData!;
        Assert.Equal((ErrorCode.Ok, (short)LoginErrorCode.Ok), (answer.ReturnCode, answer.Result));
        // The reply is written into the client's data here, which is what the tests then read
        // through Player.
        ApplicationUser.Keys.Fill(Player, reply.Parameters);
        DataCenter.Keys.Fill(GameManager.instance.dataCenter, reply.Parameters);
        return reply.GetString(Key.SigningKey, "")!;
    }

    /// <summary>A request that the server answers with the player's own data; the tag tells it from a double tap.</summary>
    private static void Ask(List<string> answers, string name, int tag) => PhotonNetworkAPI.instance.SendOperationRequest(
        new(OperationCode.RequestTutorialInfo, new() { [1] = tag }), false, r => answers.Add($"{name} {r.Result}"), r => answers.Add(r == null ? $"{name} none" : $"{name} twice"));
}
