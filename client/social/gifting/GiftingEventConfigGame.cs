using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The cards that can be sent, and what giving brings.</summary>
public sealed class GiftingEventConfigGame
{
    public GiftingEventConfigGame()
    {
        Read(ConfigJson.Parse(ConfigManager.GetBuiltIn(ConfigGameType.GiftingEventSystemConfigVersion)))();
        new ConfigTable(ConfigGameType.GiftingEventSystemConfigVersion, Read).OnUpdate += () => OnUpdateGifting?.Invoke();
    }

    public event Action? OnUpdateGifting;

    public List<GiftForMeItem> GiftForMeItemLst { get; } = [];
    public List<GiftForMyFriendItem> GiftForMyFriendItemLst { get; } = [];

    /// <summary>The key of what the event is called.</summary>
    public string EventNameKey { get; private set; } = "";

    /// <summary>Address of the event's own card, for gifts whose card is not known.</summary>
    public string CardNameSpr { get; private set; } = "";

    private Action Read(ConfigJson document)
    {
        var content = document.Object("Content");
        var (mine, cards) = (GiftForMeItem.Keys.Fit(GiftForMeItemLst, content.Rows("GiftForMe")), GiftForMyFriendItem.Keys.Fit(GiftForMyFriendItemLst, content.Rows("GiftForMyFriend")));
        var (name, card) = (content.Text("EventNameKey") ?? "", content.Text("CardName") ?? "");
        return () =>
        {
            mine();
            cards();
            (EventNameKey, CardNameSpr) = (name, card);
        };
    }
}

public sealed partial class IngameManager
{
    public GiftingEventConfigGame giftingEventConfigGame { get; } = new();
}
