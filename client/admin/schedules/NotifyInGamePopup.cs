/*
 * Sends one notice with a Vietnamese and an English text, keyed by language number in a single
 * dictionary. Only the Vietnamese text is marked as needed; the English one is sent even when
 * empty.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Tells players something at once, each in the own language.</summary>
public sealed class NotifyInGamePopup : AdminForm
{
    public NotifyInGamePopup()
        : base("adtool_notify")
    {
        var vietnamese = Add(new TextEntry("adtool_notify_vi") { IsLong = true, IsNeeded = true });
        var english = Add(new TextEntry("adtool_notify_en") { IsLong = true });
        var receivers = Add(new IdsEntry("adtool_receivers"));
        (HasClear, Ends) = (true, FormEnd.Sent);
        Call = () =>
        {
            var call = new AdminCall(AdminToolCommand.NotifyInGame)
            {
                [AdminKey.Notice] = new Dictionary<byte, object?> { [(byte)SystemLanguage.Vietnamese] = vietnamese.Text, [(byte)SystemLanguage.English] = english.Text },
                [AdminKey.IsNotice] = true,
                Asks = true,
                Failure = SetEventPopup.NotDone,
            };
            // With no receivers typed, the key is left out of the call altogether rather than sent
            // with an empty list.
            if (receivers.Text.Length > 0)
            {
                call[AdminKey.UserIds] = receivers.Ids;
            }

            return call;
        };
    }
}
