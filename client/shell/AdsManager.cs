namespace Velmora.Client;

/// <summary>Videos that pay a reward.</summary>
public sealed class AdsManager
{
    public enum AdStatus
    {
        Empty = 0,
        Loading = 1,
        ReadyToShow = 2,
        Showing = 3,
    }

    /// <summary>Raised when <see cref="adStatus"/> has changed.</summary>
    public event Action? onChangedAdStatus;

    public AdStatus adStatus { get; set => Observable.Change(ref field, value, onChangedAdStatus); }
}

public sealed partial class GameManager
{
    public AdsManager adsManager { get; } = new();
}
