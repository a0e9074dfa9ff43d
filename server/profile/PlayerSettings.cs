/*
 * Stores language, rating, name and contact details in the player's profile. Language and rating
 * come in as web calls and answer with JSON; the personal details come as one operation that may
 * carry any selection of the three fields and answers with all of them.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>What players set and tell about themselves.</summary>
internal sealed class PlayerSettings(GameServer server) : Feature(server)
{
    private const int LongestName = 50;
    private const int LongestAddress = 254;
    private const int LongestNumber = 20;

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.ChangePlayerInfomationSetting, ChangeInformation)];

    public override IReadOnlyList<WebRoute> Routes =>
    [
        new("ChooseLanguage", ChooseLanguage) { IsOpen = true },
        new("RateApp", RateApp),
    ];

    private static JsonObject ChooseLanguage(WebCall call)
    {
        // Only plain digits pass: "10" is taken, while "-1", "1.0" or an empty text throws before
        // the profile is touched.
        if (!int.TryParse(call.Text("systemLanguage"), NumberStyles.None, CultureInfo.InvariantCulture, out int language))
        {
            throw new WebException(1, "LanguageInvalid");
        }

        call.Player.Edit(PlayerRecords.Profile).Language = language;
        return new() { ["UserLanguage"] = language.ToString(CultureInfo.InvariantCulture) };
    }

    private static JsonObject RateApp(WebCall call)
    {
        // Only ever set here, so a repeated call changes nothing more.
        call.Player.Edit(PlayerRecords.Profile).IsRate = true;
        return new() { ["isRate"] = "true" };
    }

    /// <summary>Only what is sent changes. An address that is proven stays until another one is.</summary>
    private static void ChangeInformation(Request request)
    {
        var profile = request.Account.Edit(PlayerRecords.Profile);
        // Keeps those of the three keys that the request has, so a missing field is not mistaken
        // for an emptied one.
        byte[] told = [.. ((byte[])[Key.Fullname, Key.UserEmail, Key.UserPhoneNumber]).Where(request.Has)];
        foreach (byte key in told)
        {
            switch (key)
            {
                case Key.Fullname:
                    profile.Fullname = request.Text(key, LongestName);
                    break;
                // Once the address is confirmed no case fits, and a new one is passed over without
                // an error.
                case Key.UserEmail when !profile.Email.IsConfirmed:
                    // A new object instead of a new Value, so nothing else known of the old
                    // address carries over.
                    profile.Email = new() { Value = request.Text(key, LongestAddress) };
                    break;
                case Key.UserPhoneNumber:
                    profile.PhoneNumber = new() { Value = request.Text(key, LongestNumber) };
                    break;
            }
        }

        // Answers what is stored now, not what was sent: the client sees the old address if the
        // new one was passed over.
        request.Answer(0, new()
        {
            [Key.Fullname] = profile.Fullname,
            [Key.UserEmail] = profile.Email.Value,
            [Key.UserPhoneNumber] = profile.PhoneNumber.Value,
        });
    }
}
