/*
 * Feeds the frames to the grid of the base class: selecting one sets Data.TriedFrame.Shown, and
 * Equip sends it through PutOn.
 */
namespace Velmora.Client;

/// <summary>The frames round them.</summary>
public sealed class MainSelectAvatarFrameController : SelectLookController
{
    protected override IEnumerable<ILookItem> Rows => IngameManager.instance.avatarFrameConfigGame.avatarFrameItems;
    /// <summary>
    /// A plain number, never null, so IsWorn comes down to comparing it with WornId.
    /// </summary>
    protected override int? ShownId => Data.TriedFrame.Shown;
    protected override int? WornId => Data.TriedFrame.Worn;
    protected override bool IsTrying => Data.TriedFrame.IsTrying;

    protected override void PutOn(Action onWorn, Action onRefused) =>
        Data.TriedFrame.PutOn((ok, error) => Api.ChangeAvatarFrame(Data.TriedFrame.Shown, ok, error), onWorn, onRefused);

    protected override void TryOn(int id) => Data.TriedFrame.Shown = id;
}
