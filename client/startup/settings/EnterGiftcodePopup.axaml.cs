namespace Velmora.Client;

/// <summary>A gift code, by itself: a notification may bring it along.</summary>
public partial class EnterGiftcodePopup : PopupBase
{
    public EnterGiftcodePopup()
    {
        InitializeComponent();
        giftCode.Used += Close;
    }

    /// <param name="data">The code, if it is known.</param>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        giftCode.Clear(data.ElementAtOrDefault(0) as string ?? "");
        TypeInto(giftCode.giftCodeField);
    }
}
