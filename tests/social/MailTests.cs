/*
 * Checks the mailbox through the server's web interface, the game connection and console commands.
 * Enter logs a player in and keeps the id, signing key and web credential; List, Ask and Refused
 * all go through Post, which sends one request and parses the answer. Nothing here waits for a
 * server loop: Run and Post queue work and then call RunPending, so its effects are there when
 * they return.
 */
using System.Text.Json.Nodes;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>The mailbox as the server keeps it.</summary>
public sealed class MailTests : IDisposable
{
    private readonly TestServer server = new();

    public void Dispose() => server.Dispose();

    [Fact]
    public void Gifts_are_paid_once_however_often_they_are_asked_for_and_whatever_stops_the_server()
    {
        var an = Enter();
        var welcome = Assert.Single(List(an));
        Assert.Equal(("mailbox_welcome_title", false, true), ((string?)welcome["Title"], (bool)welcome["IsRecv"]!, (bool)welcome["IsLocalization"]!));
        string id = (string)welcome["MailId"]!;
        Assert.Equal("True", (string?)Ask(an, "CheckNewMail")["hasMail"]);
        // A letter whose gifts still wait can't be deleted; after ReceiveMail the same request
        // succeeds.
        Assert.Equal("MailNotReceived", Refused(an, "DeleteMail", id));

        var first = Ask(an, "ReceiveMail", id);
        Assert.Equal(100_000, (long)first["Currency"]!["Coin"]!);
        Assert.Contains(OwnedRecord.FreePortraits, first["userSelectAvatarResponse"]!["UserSelectAvatarItemJson"]!.AsArray().Select(static n => (int)n!));
        // After the kill the same player returns with the stored key. Asking again must give the
        // identical answer, and the balance stays at 100,000, of which the letter paid 50,000,
        // instead of rising to 150,000.
        server.Kill();
        an = Enter(an.Key);
        Assert.Equal(first.ToJsonString(), Ask(an, "ReceiveMail", id).ToJsonString());
        Assert.Equal(100_000, Find(an)[CurrencyType.Coin]);

        Ask(an, "ReadMail", id);
        Assert.Equal("False", (string?)Ask(an, "CheckNewMail")["hasMail"]);
        Ask(an, "DeleteMail", id);
        Assert.Empty(List(an));
        Assert.Equal("MailNotExists", Refused(an, "ReceiveMail", id));
    }

    /// <summary>
    /// A player with an open mailbox gets the letter itself, one with a closed mailbox a word that it is there, and one who comes later nothing.
    /// </summary>
    [Fact]
    public void A_letter_to_all_reaches_everybody_who_is_a_player_and_no_other_letter_a_stranger()
    {
        var (an, binh) = (Enter(), Enter());
        var away = Enter();
        away.Caller.Ask(OperationCode.Logout);
        an.Caller.Ask(OperationCode.SubscriberMail);
        server.Pass(1);
        Run("mail all coin:5 Chào cả nhà");
        Run($"mail {binh.Id} Riêng bạn");
        an.Caller.Hear();
        binh.Caller.Hear();
        var row = (object?[])Assert.Single(an.Caller.Events, static e => e.Code == (byte)EventCode.OnReceiveMail).Parameters[SocialKey.Mail]!;
        Assert.Equal((11, """["$text","Ch\u00E0o c\u1EA3 nh\u00E0"]"""), (row.Length, ((object?[])row[10]!)[0]));
        // Binh never subscribed to the mailbox, so both the letter to all and the private one
        // arrive as pings.
        Assert.Equal(2, binh.Caller.Events.Count(static e => e.Code == (byte)EventCode.OnReceiveMailPing));

        server.Pass(1);
        // Everybody has the welcome letter. An and the player who was away add the one to all,
        // Binh also a private one, and the player created last has only the welcome.
        Assert.Equal([2, 3, 2, 1], new[] { an, binh, Enter(away.Key), Enter() }.Select(p => List(p).Length));
        string own = (string)List(binh).Single(static m => m["Gift"]!.AsArray().Count == 0)["MailId"]!;
        Assert.Equal("MailNotExists", Refused(an, "ReceiveMail", own));

        // Nothing to wait for: it can go at once.
        Ask(binh, "DeleteMail", own);
        Assert.Equal(2, List(binh).Length);
    }

    [Fact]
    public void However_much_mail_comes_gifts_that_wait_can_be_reached()
    {
        var an = Enter();
        Run($"mail {an.Id} coin:5 Quà");
        // With the welcome letter and the coins this makes 102 letters, more than the 100 that
        // Post asks for. The two with gifts are the oldest, so by date alone they would fall off
        // the page; they must come first, the newer one (5) before the welcome (50,000).
        for (int i = 0; i < 100; i++)
        {
            Run($"mail {an.Id} Thư");
        }

        var first = List(an);
        Assert.Equal([5, 50_000], first[..2].Select(static m => (int)m["Gift"]![0]!["Value"]!));
        Ask(an, "ReceiveMail", (string)first[0]["MailId"]!);
        // Once its gifts are taken the letter loses its place at the top, and the welcome letter
        // moves up.
        Assert.Equal((string?)first[1]["MailId"], (string?)List(an)[0]["MailId"]);
    }

    /// <summary>
    /// Without a key a new player is made; with one the same account is entered again, and the key
    /// passed in is kept for later logins.
    /// </summary>
    private Person Enter(string? key = null)
    {
        var caller = server.Call();
        var record = key == null ? caller.Login() : caller.Login((Key.SigningKey, key));
        return new(caller, record.GetString(Key.UserId)!, key ?? record.GetString(Key.SigningKey)!, record.GetString(Key.WebCredential)!);
    }

    /// <summary>
    /// The account is looked up on each call, so after a restart the balance comes from the
    /// server's current state and not from an old object.
    /// </summary>
    private Account Find(Person person) => server.Game.Accounts.Find(person.Id)!;

    private void Run(string line)
    {
        server.Game.Post(() => new ServerConsole(server.Game).Run(line));
        server.Game.RunPending();
    }

    private JsonObject[] List(Person person) => [.. Ask(person, "GetPlayerMail")["mailObjs"]!.AsArray().Select(static m => m!.AsObject())];

    /// <summary>
    /// Ask expects Content and throws if the request was refused; use Refused where an error is the
    /// expected answer.
    /// </summary>
    private JsonObject Ask(Person person, string what, string id = "") => Post(person, what, id)["Content"]!.AsObject();

    private string? Refused(Person person, string what, string id) => (string?)Post(person, what, id)["Error"]!["ErrorMessage"];

    private JsonObject Post(Person person, string what, string id)
    {
        var body = new JsonObject { ["ParameterCode"] = what, ["skip"] = "0", ["limit"] = "100", ["mailId"] = id };
        var answer = server.Game.Web.AnswerAsync("POST", $"/api/1/Mail/{person.Id}", person.Credential, body.ToJsonString());
        // The request is started without waiting, then the queued work is run. Result blocks until
        // the answer is complete, so reading it before RunPending could hang the test.
        server.Game.RunPending();
        return JsonNode.Parse(answer.Result.Body)!.AsObject();
    }

    private sealed record Person(Caller Caller, string Id, string Key, string Credential);
}
