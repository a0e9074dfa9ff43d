using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The dot on a button that leads to the shop: lit while there is something to fetch or an offer that ends.</summary>
public sealed class ShopNotificationController(GameButton button)
{
    public bool IsFirstIAPReady { get; set => Set(ref field, value); }
    public bool IsWeeklyGemPackReady { get; set => Set(ref field, value); }
    public bool IsMonthlyGemPackReady { get; set => Set(ref field, value); }
    public bool IsSpecialBundleReady { get; set => Set(ref field, value); }
    public bool IsSpecialWeekendReady { get; set => Set(ref field, value); }

    public void CheckNotify() =>
        button.Badge = IsFirstIAPReady || IsWeeklyGemPackReady || IsMonthlyGemPackReady || IsSpecialBundleReady || IsSpecialWeekendReady ? Badge.Dot : 0;

    private void Set(ref bool flag, bool value)
    {
        if (flag != value)
        {
            flag = value;
            CheckNotify();
        }
    }
}
