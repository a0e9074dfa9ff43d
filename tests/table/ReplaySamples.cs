using System.Runtime.CompilerServices;
using System.Text.Json;
using Velmora.Client;
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>Moments of a recorded hand.</summary>
internal static class ReplaySamples
{
    private static readonly string[] Names = ["Minh Anh", "Thủy Dương", "Đức Hiếu", "Ngọc Ánh", "Thanh Cà Phê"];

    internal static SimulateRoomPopup Screen => (SimulateRoomPopup)PopupManager.GetPopup(PopupType.SimulateRoom)!;

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("replay-1-deal", static w => Show(w, Middle().Build(), 1)) { Large = true },
        new Sample("replay-2-middle", static w => Show(w, Middle().Build(), 17)),
        new Sample("replay-3-two-beaten", static w => Show(w, Whole().Build(), 25.9)) { Wait = 6 },
        new Sample("replay-4-results", static w => Show(w, Whole().Build(), 40.3)),
        new Sample("replay-4-ranked", static w => Show(w, Whole().Build(isRank: true), 40.3)),
        new Sample("replay-5-duel", static w => Show(w, new RecordedTable(2).Play(0, "3S", 1).Play(1, "QD", 0).Play(0, "AC", 1).Build(ThirteenCardGameMode.AnnihilationMode), 9.2)),
        new Sample("replay-6-tournament", static w => Show(w, new RecordedTable(isTournament: true).Play(0, "3S", 1).Play(1, "QD", 2).Play(2, "KD KS", 3).Build(), 9.2)),
        new Sample("replay-7-talk", static w =>
        {
            var hand = new RecordedTable();
            Enumerable.Range(0, 4).ToList().ForEach(i =>
            {
                hand.Say(i, i == 1 ? "bài đẹp quá trời {emoji:0,3}" : "Chào cả bàn, mình chơi tới khuya nha");
                hand.Ts -= 900;
            });
            hand.Say(255, "Đánh con heo đi!", "p4");
            Show(w, hand.Build(), 2.7);
        }),
        new Sample("replay-8-chat", static w =>
        {
            Show(w, Whole().Build(), 40.3);
            Screen.PressShowSimulateRoom();
        }));

    /// <summary>Shows a hand from so many seconds after its start on.</summary>
    internal static void Show(World world, JsonElement hand, double seconds)
    {
        for (int i = 0; i < Names.Length; i++)
        {
            var user = PhotonNetworkAPI.instance.GetUserUnitFromUserId($"p{i}");
            (user.DisplayName, user.AvatarFrame, user.UserAvatar.Value) = (Names[i], new[] { 0, 26, 13, 30, 0 }[i], $"{(i * 7) + 3}");
        }

        PopupManager.ShowPopup(PopupType.SimulateRoom, [hand]);
        world.Pass(0.3);
        Seek(seconds);
    }

    /// <summary>A tap on the bar.</summary>
    internal static void Seek(double seconds)
    {
        var slider = Screen.simulateControlController.customSlider;
        slider.Value = (seconds + 1) * 1000;
        slider.onPointerDown!();
        slider.onPointerUp!();
    }

    internal static RecordedTable Middle() => new RecordedTable()
        .Play(0, "3S", 1).Play(1, "QD", 2).Pass(2, 3).Play(3, "KH", 0).Play(0, "AC", 1).Pass(1, 3);

    private static RecordedTable Whole()
    {
        var hand = Middle().Say(2, "căng quá").Say(255, "Đánh con heo đi!", "p4");
        return hand.Play(3, "2D", 0).Beat(3, 1, 10_000).Play(1, "5S 5H 6S 6H 7C 7H", 2).Throw(3, 1, 17).Say(1, "Bắt heo nè! {emoji:0,3}")
            .Lead(1).Play(1, "9D", 2).Play(2, "JS", 3).End(10_000, 5_000, -5_000, -10_000);
    }
}
