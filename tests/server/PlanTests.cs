using System.Text.RegularExpressions;
using Avalonia.Headless.XUnit;
using Xunit;

namespace Velmora.Tests;

public sealed class PlanTests
{
    /// <summary>What SQLite may go through from one end to the other: tables of some rows, the newest lines of the chat, and parts of a large table that have an index of their own.</summary>
    private static readonly string[] Small =
        ["schema", "closure", "news", "chat", "CONSTANT ROW", "mine", "document USING COVERING INDEX document_computer", "log USING INDEX log_world_chat"];

    /// <summary>With 200,000 accounts a single statement that reads them all, or all mail, keeps everybody waiting.</summary>
    [AvaloniaFact]
    public void Nothing_that_a_start_and_a_login_ask_of_the_store_reads_a_large_table_whole()
    {
        using var world = new World();
        world.LogIn();
        world.Pass(5);
        var store = world.Server.Store;
        string[] statements = [.. store.Statements.Where(static s => !s.StartsWith("PRAGMA", StringComparison.Ordinal))];
        Assert.Contains(statements, static s => s.Contains("FROM mail_player", StringComparison.Ordinal));
        foreach (string statement in statements)
        {
            object?[] values = new object?[Regex.Matches(statement, @"\?(\d+)").Select(static m => int.Parse(m.Groups[1].Value)).DefaultIfEmpty().Max()];
            foreach (string step in store.Read($"EXPLAIN QUERY PLAN {statement}", static r => r.GetString(3), values).Where(static s => s.StartsWith("SCAN ", StringComparison.Ordinal)))
            {
                Assert.True(Small.Contains(step["SCAN ".Length..]), $"{step}: {statement}");
            }
        }
    }
}
