using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The start button. In rooms that start by themselves it counts down and then says that the player is ready.</summary>
public sealed class ThirteenCardStartBtn : View
{
    private double startTimer;
    private int players;
    private bool autoStart = true;
    private int shown;

    public ThirteenCardStartBtn()
    {
        Content = Button;
        Button.Classes.AddRange(["large"]);
        IsVisible = false;
    }

    public GameButton Button { get; } = new();

    /// <summary>The automatic start was refused or went unanswered.</summary>
    public event Action? Failed;

    protected override void OnEnabled()
    {
        (startTimer, players) = (double.PositiveInfinity, 0);
        if (Api.Room is { } room)
        {
            if (room.CustomRoomProperties?.GetValueOrDefault(RoomProperty.TsNextHand) is long next && next > Data.CurrentMillitime)
            {
                startTimer = Loop.Time + ((next - Data.CurrentMillitime) / 1000.0);
            }

            autoStart = room.IsVisible || Is(room, RoomProperty.IsRank, true) || Is(room, RoomProperty.PlayMode, (byte)ThirteenCardGamePlayMode.Tournament);
        }

        shown = -1;
        Button.SubText = "";
        TellWhoStarts();
    }

    protected override void OnFrame()
    {
        if (!autoStart)
        {
            return;
        }

        if (Api.Room?.CurrentPlayerCount is { } count && count != players)
        {
            // As the server does it: with more players the wait is shorter, and players who come and go never make it longer.
            players = count;
            startTimer = Math.Min(startTimer, Loop.Time + (count switch { 4 => 5, 3 => 10, _ => 15 }));
        }

        double left = startTimer - Loop.Time;
        int seconds = (int)Math.Round(Math.Max(0, left));
        if (seconds != shown)
        {
            shown = seconds;
            Button.SubText = seconds.ToString("N0", CultureInfo.CurrentCulture) + "s";
        }

        if (left < 0)
        {
            IsVisible = false;
            if (Api is { InRoom: true, IsLooker: false })
            {
                Api.Ready(r => FailUnless(r.Result == 0), _ => FailUnless(false));
            }
        }
    }

    protected override void OnTexts()
    {
        bool canStart = Api.IsMasterClient && !Api.IsLooker;
        Button.Content = LocalizationManager.GetText(canStart ? "inroom_start_btn" : "inroom_wait_btn");
        Button.Classes.Set("gold", canStart);
        TellWhoStarts();
    }

    protected override void OnDisabled() => autoStart = false;

    private void TellWhoStarts()
    {
        if (!autoStart)
        {
            Button.SubText = Api.IsMasterClient ? null : LocalizationManager.GetText("table_waiting_master");
        }
    }

    /// <summary>A property that makes no sense counts as true: such a room starts by itself.</summary>
    private static bool Is<T>(Room room, byte property, T wanted) =>
        room.CustomRoomProperties is { } all && all.TryGetValue(property, out object? value) && (value is not T known || known.Equals(wanted));

    private void FailUnless(bool isWell)
    {
        if (!isWell)
        {
            Failed?.Invoke();
        }
    }
}
