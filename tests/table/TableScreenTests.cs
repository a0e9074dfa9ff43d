using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;

namespace Velmora.Tests;

/// <summary>The card table as a player has it: the client and its server, with computer players at the other seats.</summary>
public class TableScreenTests
{
    [AvaloniaTheory]
    [InlineData(ThirteenCardGameMode.BasicMode, 3)]
    [InlineData(ThirteenCardGameMode.CardCountMode, 3)]
    [InlineData(ThirteenCardGameMode.AnnihilationMode, 3)]
    public void Whole_hands_show_what_the_server_holds(ThirteenCardGameMode mode, int hands)
    {
        using var table = new PlayedTable(mode);
        for (int i = 0; i < hands; i++)
        {
            table.PlayHand();
        }
    }
}
