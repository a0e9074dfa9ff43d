using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A grid of things to try on: what the player owns first, the rare before the others.</summary>
public abstract partial class SelectLookController : View
{
    private ILookItem[] data = [];

    protected SelectLookController()
    {
        InitializeComponent();
        scroller.Setup(() => new SelectLookItemController(item => Select(item.Id)), (cell, i) => cell.Show(data[i], data[i].Id == ShownId, data[i].Id == WornId));
    }

    /// <summary>Something is tried on, or the server has told whether it can be worn.</summary>
    public event Action? OnChange;

    /// <summary>What the player's record shows; none when it isn't from this list.</summary>
    public ILookItem? Current => Array.Find(data, item => item.Id == ShownId);

    /// <summary>What is shown is also what the server knows.</summary>
    public bool IsWorn => ShownId == WornId && ShownId != null;

    protected abstract IEnumerable<ILookItem> Rows { get; }
    protected abstract int? ShownId { get; }
    protected abstract int? WornId { get; }
    protected abstract bool IsTrying { get; }

    /// <summary>Lists everything anew, from the start.</summary>
    public void Setup()
    {
        Refresh();
        scroller.ScrollTo(0);
    }

    /// <summary>Lists what there is now, and marks what is shown and what is worn.</summary>
    public void Refresh()
    {
        var offered = Rows.Where(static item => !item.IsRepairing).ToLookup(static item => item.Owned);
        data = [.. offered[true].OrderByDescending(static item => item.Rarity).ThenByDescending(static item => item.Id), .. offered[false]];
        scroller.Refresh(data.Length);
    }

    /// <summary>Asks the server for what is shown.</summary>
    public void Equip(Action? onWorn = null)
    {
        if (IsTrying)
        {
            PutOn(() => { Change(); onWorn?.Invoke(); }, Change);
        }
    }

    protected override void OnEnabled() => Refresh();

    protected abstract void TryOn(int id);

    protected abstract void PutOn(Action onWorn, Action onRefused);

    /// <summary>Tries something on.</summary>
    internal void Select(int id)
    {
        TryOn(id);
        Change();
    }

    private void Change()
    {
        Refresh();
        OnChange?.Invoke();
    }

    protected static int? IdOf(AvatarChoice choice) => choice.AvatarType == UserAvatarType.Basic && int.TryParse(choice.Value, CultureInfo.InvariantCulture, out int id) ? id : null;
}
