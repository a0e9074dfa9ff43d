using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Something that the mascot says.</summary>
/// <param name="Text">The key of the text.</param>
/// <param name="Shown">What it speaks of: cards and pictures with their titles.</param>
public readonly record struct TutorialLine(string Text, params Rule[] Shown);

/// <summary>
/// What the mascot tells a player once. A screen that has something to explain at the first visit holds a <see cref="TutorialPopUpController"/>
/// over all else and offers its chapter whenever it is shown:
/// <code>
/// &lt;c:TutorialPopUpController x:Name="tutorial" /&gt;
///
/// private static readonly TutorialChapter Tour = new(TutorialMainStep.Tut_FirstTime_LootBox, new("tutorial_loot_1"), new("tutorial_loot_2"));
/// public override void OnCustomShow(object?[] data) { base.OnCustomShow(data); tutorial.Offer(Tour); }
/// </code>
/// </summary>
public sealed record TutorialChapter(TutorialMainStep Step, params TutorialLine[] Lines);
