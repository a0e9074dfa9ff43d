/*
 * Registers the gifting screens as named samples. The module initializer runs when the assembly is
 * loaded and only hands over delegates; the screens are built when a delegate is run. Each
 * delegate calls Begin first, which puts a player, a fixed clock and a running event into the
 * shared GameManager data, and then opens its popup or control on that state.
 */
using System.Runtime.CompilerServices;
using Avalonia.Controls;
using Velmora.Client;
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>Gifts from player to player.</summary>
internal static class GiftingSamples
{
    private static DataCenter Data => GameManager.instance.dataCenter;

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new("gifting-1-cards", static w =>
        {
            Begin();
            var screen = (OtherPlayerInfomationPopup)PopupManager.ShowPopup(PopupType.OtherPlayerInfomation, [Friend().UserId])!;
            w.Step(2);
            screen.tabs.SelectedIndex = 2;
        }),
        new("gifting-2-send", static w =>
        {
            Begin();
            PopupManager.ShowPopup(PopupType.ConfirmGivingGift, [Friend(), IngameManager.instance.giftingEventConfigGame.GiftForMyFriendItemLst[7]]);
        }),
        new("gifting-3-received", static w =>
        {
            Begin();
            var cards = IngameManager.instance.giftingEventConfigGame.GiftForMyFriendItemLst;
            foreach (var (i, card) in cards.Take(6).Index())
            {
                // With i from 0 to 5, the first three gifts are unopened and the last three
                // received. Each was sent 4,000,000 ms before the previous one, and only the first
                // has a message, long and with a blank line in it.
                var gift = new GiftingItem { GiftOId = $"{i}", GiftId = i, FriendUserId = Friend().UserId, Season = 1, TsSend = Data.CurrentMillitime - (i * 4_000_000L), ItemName = card.ItemName, Name = card.Name, CardName = card.CardName, IsRecv = i > 2, Message = i == 0 ? "Cảm ơn bạn đã kéo mình lên hạng tối qua nhé!\n\n" + string.Concat(Enumerable.Repeat("Chúc bạn ván nào cũng bài đẹp. ", 6)) : "" };
                gift.Gifts.AddRange(card.Gifts);
                Data.GiftingItems.Add(gift);
            }

            PopupManager.ShowPopup(PopupType.GiftingUser);
        }),
        new("gifting-3-received-none", static w =>
        {
            Begin();
            PopupManager.ShowPopup(PopupType.GiftingUser);
        }),
        Sample.Screen("gifting-4-event", static () =>
        {
            Begin();
            Data.applicationUser.UserGifting.GiftingPoint = 320;
            return new Border { Classes = { "glass" }, Margin = new(240, 90, 24, 20), Padding = new(16), Child = new GiftingEventAnnoucementController() };
        }));

    private static void Begin()
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 0, 540);
        // The clock must be set before the next statement, which reads it back: the event began
        // 90,000,000 ms (25 hours) ago and ends in 300,000,000 ms (83 hours 20 minutes), so it is
        // running.
        Data.SetCurrentMillitime(1_760_000_000_000);
        (Data.GiftingEvent.IsInit, Data.GiftingEvent.Season, Data.GiftingEvent.Start, Data.GiftingEvent.Stop) = (true, 1, Data.CurrentMillitime - 90_000_000, Data.CurrentMillitime + 300_000_000);
    }

    private static UserUnit Friend()
    {
        var unit = PhotonNetworkAPI.instance.GetUserUnitFromUserId("friend");
        (unit.DisplayName, unit.UserAvatar.Value, unit.AvatarFrame) = ("Thanh Cà Phê", "23", 21);
        return unit;
    }
}
