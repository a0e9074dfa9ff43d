/*
 * Registers its samples when the module is loaded: one per named set, each changing the look of a
 * hand already running, and one that deals with a set in place from the start.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;

namespace Velmora.Tests;

/// <summary>A hand with each table set, and the deal with one of them.</summary>
internal static class TableSetSamples
{
    [ModuleInitializer]
    internal static void Add()
    {
        foreach (string name in (string[])["Bamboo", "Ocean", "Blossom", "Lotus", "Moon", "Tet", "Drum"])
        {
            Sample.Add(new Sample($"tableset-{name}", world =>
            {
                TableSamples.Play(world);
                TableSetManager.OnReceiveTableSetInfo($$"""{"EquippedTableSet":"TableSet_{{name}}"}""");
            }));
        }

        Sample.Add(new Sample("tableset-dealing", static world =>
        {
            // Told before Sit, so the table already opens with this set.
            TableSetManager.OnReceiveTableSetInfo("""{"EquippedTableSet":"TableSet_Lotus"}""");
            TableSamples.Sit(world);
            TableSamples.Deal();
            world.Pass(0.6);
        }));
    }
}
