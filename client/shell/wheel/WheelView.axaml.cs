using Avalonia.Controls;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A wheel of fortune with twelve fields, the first on top and the others clockwise. It stops where it is told, never near a line.</summary>
public partial class WheelView : View
{
    private const int Fields = 12;
    private const double FieldWidth = 360.0 / Fields;

    /// <summary>Degrees on both sides of a field's middle where the wheel may stop.</summary>
    private const double Room = 13;
    private const double Seconds = 5;
    private const int Turns = 6;
    private const double Peg = 0.18;
    private const double BlinkTime = 0.25;
    private const double PrizeTime = 2.2;

    private Gift[] fields = [];

    /// <summary>What the operator has put on the wheel while it turned.</summary>
    private IReadOnlyList<Gift>? next;

    public WheelView() => InitializeComponent();

    public bool IsSpinning { get; private set; }

    /// <summary>Degrees that it has turned clockwise.</summary>
    internal double Angle { get; private set; }

    /// <summary>A wheel that turns, or shows its prize, keeps the fields among which that was drawn until then.</summary>
    public void Show(IReadOnlyList<Gift> gifts)
    {
        if (IsSpinning || prize.IsVisible)
        {
            next = gifts;
            return;
        }

        next = null;
        fields = [.. gifts.Take(Fields)];
        listItem.Children.Clear();
        foreach (var (i, gift) in fields.Index())
        {
            var field = new StackPanel
            {
                Classes = { "field" },
                Children = { new UIImageAssetReference { Asset = GiftKind.Of(gift._GiftType).Picture(gift.Value) }, new TextBlock { Text = GiftKind.AmountOf(gift) } },
            };
            listItem.Children.Add(new Panel { RenderTransform = new RotateTransform(i * FieldWidth), Children = { field } });
        }
    }

    /// <summary>Turns and stops on a field, in real time; what hides it stops it.</summary>
    /// <param name="onStopped">Not called when it was hidden before.</param>
    public void Spin(int field, bool isSpecial, Action onStopped)
    {
        prize.IsVisible = false;
        if (next != null)
        {
            Show(next);
        }

        IsSpinning = true;
        double from = Angle % 360;
        double to = (360 * Turns) - (field * FieldWidth) + ((Random.Shared.NextDouble() - 0.5) * 2 * Room);
        double heard = 0;
        Run(Blink());
        this.Tween(Seconds, part =>
        {
            Turn(from + ((to - from) * part));
            if ((part * Seconds) - heard > Peg)
            {
                heard = part * Seconds;
                MusicManager.PlaySFS(MusicType.LuckyWheelSpinningSFX);
            }
        }).Ease(Ease.OutCubic).Real().Done(() =>
        {
            if (IsSpinning)
            {
                IsSpinning = false;
                MusicManager.PlaySFS(isSpecial ? MusicType.LuckyWheelPickSpecial : MusicType.LuckyWheelPickNormal);
                Run(ShowPrize(fields[field]));
                onStopped();
            }
        });
    }

    protected override void OnDisabled() => (IsSpinning, prize.IsVisible) = (false, false);

    private IEnumerable<Wait> ShowPrize(Gift won)
    {
        (prizeImg.Asset, prizeTxt.Text) = (GiftKind.Of(won._GiftType).Picture(won.Value), GiftKind.AmountOf(won, "x"));
        prize.IsVisible = true;
        yield return PrizeTime;
        prize.IsVisible = false;
        if (next != null)
        {
            Show(next);
        }
    }

    private void Turn(double angle)
    {
        Angle = angle;
        Pose.Of(transTableSpin).Rotation = angle;
    }

    private IEnumerable<Wait> Blink()
    {
        while (IsSpinning)
        {
            (rim1.IsVisible, rim2.IsVisible) = (rim2.IsVisible, rim1.IsVisible);
            yield return BlinkTime;
        }
    }
}
