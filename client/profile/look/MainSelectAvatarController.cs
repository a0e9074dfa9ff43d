/*
 * Feeds the portraits to the grid of the base class and ties it to Data.TriedAvatar, where a
 * selection is kept until Equip sends it.
 */
using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The portraits.</summary>
public sealed class MainSelectAvatarController : SelectLookController
{
    protected override IEnumerable<ILookItem> Rows => IngameManager.instance.avatarConfigGame.selectAvatarItems;
    protected override int? ShownId => IdOf(Data.TriedAvatar.Shown);
    protected override int? WornId => IdOf(Data.TriedAvatar.Worn);
    protected override bool IsTrying => Data.TriedAvatar.IsTrying;

    protected override void PutOn(Action onWorn, Action onRefused)
    {
        // Taken once, so that type and value belong to the same choice even if another is tried on
        // before the lambda runs.
        var asked = Data.TriedAvatar.Shown;
        Data.TriedAvatar.PutOn((ok, error) => Api.ChangeUserAvatar((int)asked.AvatarType, asked.Value, ok, error), onWorn, onRefused);
    }

    protected override void TryOn(int id) => Data.TriedAvatar.Shown = new(UserAvatarType.Basic, id.ToString(CultureInfo.InvariantCulture));
}
