/*
 * Holds the table of throwable items and what is seen when they hit. Each entry gives a picture,
 * sounds, flight and a Hit action; what it leaves out takes the defaults of SelectTomatoItem.
 * TomatoShowController plays the launch sounds, throws the picture, waits 0.75 seconds, then plays
 * the landing sound, if there is one, and calls Hit with the Burst and the point of arrival.
 * Crumble, Blossom, Explode and Stun serve several entries each, while the other effects are
 * written in place.
 */
using Avalonia;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>All that can be thrown.</summary>
internal static class ThrownItems
{
    /// <summary>
    /// Alpha comes first, then red, green and blue, so the leading FF makes these opaque.
    /// </summary>
    private const uint Dough = 0xFFF3DFB4, Crust = 0xFFC98B45, Red = 0xFFE8382F, Pink = 0xFFFF7FB2, Yellow = 0xFFFFCB2F, Green = 0xFF7CBB3A, Brown = 0xFF8A5A33, Soot = 0xFF6B6560;

    /// <summary>
    /// The first number must equal the position: the id goes to the room, and TomatoShowController
    /// uses it as an index into this array. Moving or removing an entry would make later ids throw
    /// something else; a new one belongs at the end. An item that can't be used for now can stay in
    /// place with isRepairing set. Entry 0 also stands in for ids outside the array.
    /// </summary>
    public static readonly SelectTomatoItem[] All =
    [
        new(0, "object/bun.webp") { Landing = MusicType.P2PThrowingBaoSFX, Hit = static (b, at) => Crumble(b, at, Dough, Dough, Crust) },
        new(1, "object/corn.webp") { Landing = MusicType.P2PThrowingCornSFX, Hit = static (b, at) => Crumble(b, at, Yellow, Yellow, Green) },
        new(2, "object/rose.webp") { Launch = [MusicType.RoseFlowerSFX], Arc = 0, Turns = 0, Hit = static (b, at) => Blossom(b, at, "object/rose.webp", Red, Pink) },
        new(3, "object/bouquet.webp") { Launch = [MusicType.P2PThrowingKnifeSFX, MusicType.RoseFlowerSFX], Arc = 100, Turns = 1, Hit = static (b, at) => Blossom(b, at, "object/bouquet.webp", Pink, Yellow) },
        new(4, "object/banana.webp") { Landing = MusicType.P2PThrowingCornSFX, Hit = static (b, at) => Crumble(b, at, Yellow, Dough, Brown) },
        new(5, "object/sunflower.webp") { Launch = [MusicType.RoseFlowerSFX], Arc = 0, Turns = 0, Hit = static (b, at) => Blossom(b, at, "object/sunflower.webp", Yellow, Yellow) },
        new(6, "object/bomb.webp") { Landing = MusicType.P2PThrowingBombSFX, Turns = 1, Hit = static (b, at) => Explode(b, at, 120) },
        new(7, "object/tomato.webp") { Landing = MusicType.P2PThrowingTomatoSFX, Hit = static (b, at) => b.Splash(at, Red) },
        new(8, "object/party.webp")
        {
            Landing = MusicType.P2PThrowingParty,
            Arc = 0,
            Turns = 0,
            Hit = static (b, at) =>
            {
                // Arc and Turns of 0 bring the picture in straight and unturned, and the same
                // picture then pops where it arrived.
                b.Pop("object/party.webp", at);
                b.Confetti(at, 50, 0.5);
            },
        },
        new(9, "object/cake.webp")
        {
            Landing = MusicType.P2PThrowingTomatoSFX,
            Hit = static (b, at) =>
            {
                b.Splash(at, 0xFFFFF6E4, size: 108);
                b.Crumbs(at, [Crust, Pink, Red], 14);
            },
        },
        new(10, "object/sandal.webp") { Landing = MusicType.P2PThrowingSandalsSFX, Turns = 2.5, Hit = static (b, at) => Stun(b, at) },
        new(11, "object/boot.webp") { Landing = MusicType.P2PThrowingSandalsSFX, Turns = 2, Hit = static (b, at) => Stun(b, at) },
        new(12, "object/firecracker.webp") { Landing = MusicType.P2PThrowingGrenadeSFX, Hit = static (b, at) => Explode(b, at, 90) },
        new(13, "object/kiss.webp")
        {
            Landing = MusicType.P2PKissingSFX,
            Arc = 0,
            Turns = 0,
            Hit = static (b, at) =>
            {
                b.Pop("object/kiss.webp", at);
                b.Rise("object/heart.webp", at);
            },
        },
        new(14, "object/trash.webp")
        {
            Landing = MusicType.P2PThrowingTrash,
            Turns = 1,
            Hit = static (b, at) =>
            {
                b.Smoke(at, Green, 6);
                b.Crumbs(at, [0xFFB9C4C9, Brown, Green, Dough], 26);
            },
        },
        new(15, "object/poop.webp")
        {
            Landing = MusicType.P2PThrowingPoopSFX,
            Hit = static (b, at) =>
            {
                b.Splash(at, Brown);
                b.Smoke(at, Green, 4, 40);
            },
        },
        new(16, "object/money-bag.webp")
        {
            Landing = MusicType.CoinsBeingCollectedSFX,
            Turns = 1,
            Hit = static (b, at) =>
            {
                // Only the look of coins is made here; no balance changes.
                b.Glow(at, 160);
                b.Rise("object/coin.webp", at, 16, 30, isFalling: true);
            },
        },
        new(17, "object/egg.webp")
        {
            Landing = MusicType.P2PThrowingEggSFX,
            Hit = static (b, at) =>
            {
                b.Splash(at, 0xFFFFFDF4, yolk: Yellow);
                b.Crumbs(at, [0xFFF4E3CB], 12);
            },
        },
        new(18, "object/applause.webp")
        {
            Landing = MusicType.P2PApplauseSFX,
            Arc = 0,
            Turns = 0,
            Hit = static (b, at) =>
            {
                b.Pop("object/applause.webp", at);
                // An empty rectangle grown by 56 on each side is a 112 by 112 square around the
                // point: for (300, 200) it reaches from (244, 144) to (356, 256).
                b.Sparkle(new Rect(at, default(Size)).Inflate(56), 14, 0.7);
            },
        },
    ];

    private static void Crumble(Burst burst, Point at, params uint[] colours)
    {
        // Alpha B0 is 176 of 255, so this white is about 69% opaque and the table shows through.
        burst.Smoke(at, 0xB0FFFFFF, 4, 44);
        burst.Crumbs(at, colours, 30);
    }

    private static void Blossom(Burst burst, Point at, string flower, params uint[] petals)
    {
        // The flower that flew is popped again at the target, so the caller passes the same
        // picture as in its entry.
        burst.Pop(flower, at);
        burst.Crumbs(at, petals, isLight: true);
    }

    private static void Explode(Burst burst, Point at, double size)
    {
        // The glow and smoke scale with the size, so one number sets the whole blast: the bomb's
        // 120 gives 312 and 96, the firecracker's 90 gives 234 and 72. The crumbs don't depend on
        // it.
        burst.Glow(at, 2.6 * size, tint: 0xFFFF9A3D);
        burst.Smoke(at, Soot, 12, 0.8 * size);
        burst.Pop("object/boom.webp", at, size, 0.4);
        burst.Crumbs(at, [Soot, Yellow, 0xFFFF7A2E]);
    }

    private static void Stun(Burst burst, Point at)
    {
        // No colour is passed, so the smoke takes the default of Burst.
        burst.Smoke(at, count: 6, size: 44);
        burst.Rise("object/star.webp", at, 7, 26, isFalling: true);
        burst.Pop("object/dizzy.webp", at, 66);
    }
}
