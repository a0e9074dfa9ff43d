using Avalonia;
using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What moves: lists, rich text, counting numbers, skeletons and bursts. Each is filled as a screen would do it.</summary>
public partial class KitPageLive : View
{
    private static readonly string[] Names = ["Quốc Bảo", "Thủy Tiên", "Đức Huy", "Minh Khuê"];
    private static readonly string[] Emoji = ["emoji/face/laugh.webp", "emoji/party/popper.webp", "emoji/face/cool.webp", "emoji/love/heart.webp"];

    public KitPageLive()
    {
        InitializeComponent();
        FillChat(Chat);
        FillCards(Cards);
        Words.LinkClicked += _ => Burst.Of(this).Sparkle(new Rect(400, 100, 480, 120));
        Fly.Click += (_, _) => FlyCoins();
        Shower.Click += (_, _) => Burst.Of(this).Shower();
        Confetti.Click += (_, _) => Burst.Of(this).Confetti(Burst.Of(this).MiddleOf(Confetti));
        Fireworks.Click += (_, _) => Burst.Of(this).Fireworks();
        Chest.PointerPressed += (_, _) => Chest.Play("shake-open");
        Chest.Ended += name => Chest.Play(name == "shake-open" ? "open" : "idle", loop: name != "shake-open");
    }

    protected override void OnEnabled()
    {
        Coins.CountTo(128_450, 0.8);
        Result.Play("show");
    }

    protected override void OnTexts()
    {
        Chat.Refresh(10_000, Chat.Fraction);
        Cards.Refresh(52);
    }

    /// <summary>Rows as high as their text: the words of players are plain, whatever they hold.</summary>
    private void FillChat(RowList list)
    {
        list.Setup(static () => new RichText(), static (row, i) => row.Pieces = Line(i));

        // Measured once each: there are only twelve different ones.
        double[] heights = new double[12];
        list.RowSize = i =>
        {
            if (i < heights.Length)
            {
                Probe.Pieces = Line(i);
                heights[i] = Math.Ceiling(Probe.MeasureAt(list.CellWidth).Size.Height);
            }

            return heights[i % heights.Length];
        };
    }

    private static TextPiece[] Line(int i) =>
    [
        new($"{Names[i % Names.Length]}: ") { Brush = (Avalonia.Media.IBrush?)Application.Current!.FindResource(i % 2 == 0 ? "TextGold" : "TextBlue"), IsBold = true },
        new(i % 3 == 0 ? "ván vừa rồi hay quá, <b>chơi lại</b> ván nữa nhé cả nhà " : "chúc mừng "),
        TextPiece.PictureOf(Emoji[i % Emoji.Length]),
    ];

    /// <summary>A picture that comes late shows only on the row that still wants it.</summary>
    private static void FillCards(RowList list) => list.Setup(
        static () => new UIImageAssetReference(), static (row, i) => row.Asset = $"card/half/{"3 4 5 6 7 8 9 10 J Q K A 2".Split(' ')[i / 4]}{"SCDH"[i % 4]}.webp");

    private void FlyCoins()
    {
        var burst = Burst.Of(this);
        burst.Fly("object/coin.webp", burst.MiddleOf(Fly), burst.MiddleOf(Coins), 8, 0.7, () => Coins.CountTo(Coins.Value + 5000));
    }
}
