/*
 * Checks which table sets the player owns, which one is in use, and what the table shows for it.
 * The first test feeds documents straight to TableSetManager and the configuration; the second
 * logs in and sends its requests through a server. Owned and Equipped read the shared catalogue
 * back as short names, so each assertion sees what all steps before it have left behind.
 */
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>How tables and cards look to the player.</summary>
public sealed class TableSetTests : IDisposable
{
    private readonly World world = new();

    private static TableSetConfigGame Catalogue => IngameManager.instance.tableSetConfigGame;
    /// <summary>
    /// In the order of the catalogue, not of purchase. The prefix is cut by length, so every id
    /// must be at least that long.
    /// </summary>
    private static string Owned => string.Join(' ', Catalogue.listTableSetItem.Where(static s => s.isOwned).Select(static s => s.id["TableSet_".Length..]));
    private static string Equipped => string.Join(' ', Catalogue.listTableSetItem.Where(static s => s.isEquipped).Select(static s => s.id["TableSet_".Length..]));

    public void Dispose() => world.Dispose();

    [AvaloniaFact]
    public void What_the_server_tells_holds_for_every_table_that_comes_until_another_player_does()
    {
        (string? Told, string Owned, string Equipped)[] cases =
        [
            ("""{"EquippedTableSet":"TableSet_Moon","PossessList":["TableSet_Moon","TableSet_Nothing"]}""", "Default Bamboo Moon", "Moon"),
            ("""{"EquippedTableSet":""}""", "Default Bamboo Moon", "Default"),
            ("""{"PossessList":["TableSet_Tet"]}""", "Default Bamboo Moon Tet", "Default"),
            ("""{"EquippedTableSet":"TableSet_Tet","PossessList":["TableSet_Tet"]}""", "Default Bamboo Moon Tet", "Tet"),
            (null, "Default Bamboo Moon Tet", "Default"),
            ("""{"EquippedTableSet":"TableSet_Tet","PossessList":["TableSet_Tet"]}""", "Default Bamboo Moon Tet", "Tet"),
        ];
        // The cases build on each other. Possessions add up, so Moon stays when only Tet is told,
        // and an unknown id is dropped. An empty, missing or null choice falls back to Default
        // without taking away anything owned.
        foreach (var (told, owned, equipped) in cases)
        {
            TableSetManager.OnReceiveTableSetInfo(told);
            Assert.Equal((told, owned, equipped), (told, Owned, Equipped));
        }

        Assert.Throws<InvalidDataException>(static () => TableSetManager.OnReceiveTableSetInfo("""{"EquippedTableSet":"TableSet_Moon","PossessList":7}"""));
        // The refused document named Moon as well, so Tet still being in use shows that nothing of
        // it was applied.
        Assert.Equal("Tet", Equipped);

        // The table in new rows: a picture that is not there gives the usual one.
        var table = ConfigManager.instance.Find(ConfigGameType.TableSetConfigVersion)!;
        // The new rows replace the old ones, while Tet stays owned and in use by its id. Bamboo
        // and Moon have no row any more and vanish from the list.
        table.SetDocument("""{"Version":2,"Content":[{"Id":"TableSet_Tet","SpriteTable":"none.webp","SpriteCardBack":"none.webp","SpriteCenter":"None"},{"Id":"TableSet_Default","IsFree":true}]}""");
        Assert.Equal(("Tet Default", "Tet", "scene/table.webp", "card/back-red.webp", ""), (Owned, Equipped, Catalogue.Equipped.spriteTable, Catalogue.Equipped.spriteCardBack, Catalogue.Equipped.spriteCenter));

        // An operator's own set brings the back of its cards in one size, not also in the one that lies on the table.
        Content.Use([new("card/own.webp", Path.Combine(Content.Root, "card/QH.webp"))]);
        table.SetDocument("""{"Content":[{"Id":"TableSet_Tet","SpriteCardBack":"card/own.webp"},{"Id":"TableSet_Default","IsFree":true}]}""");
        Assert.Equal("card/own.webp", TableSet.CardBack);
        // The content list is shared, so the extra picture is taken out again for whatever runs
        // next.
        Content.Use([]);

        GameManager.instance.dataCenter.BeginSession("first");
        // Two different names make sure that the player changes, whoever was there before. Only
        // the free set is left.
        GameManager.instance.dataCenter.BeginSession("second");
        Assert.Equal(("Default", "Default"), (Owned, Equipped));
    }

    [AvaloniaFact]
    public void The_table_changes_in_the_middle_of_a_hand_and_only_to_what_the_player_owns()
    {
        world.LogIn();
        // Play overwrites the id with "0", but the server and its console know the player by the
        // one from the login, so it is kept and put back.
        string me = GameManager.instance.dataCenter.applicationUser.UserId;
        TableSamples.Play(world);
        GameManager.instance.dataCenter.applicationUser.UserId = me;
        var scene = TableSamples.Table.GetVisualDescendants().OfType<Scene>().Single();
        Assert.Equal("scene/table.webp", scene.Address);

        Equip("TableSet_Bamboo");
        Assert.Equal(("scene/table-bamboo.webp", "scene/table-bamboo-centre.webp", "Bamboo"), (scene.Address, scene.Inlay, Equipped));
        Assert.Contains(TableSamples.Table.Cards.Sprites, static s => s.Art == Art.Of("card/half/back-bamboo.webp"));
        // Together with the line above: every card back on the table has changed, not just some of
        // them.
        Assert.DoesNotContain(TableSamples.Table.Cards.Sprites, static s => s.Art == Art.Of("card/half/back-red.webp"));

        Equip("TableSet_Moon");
        // Moon is not owned yet, so a message comes up and Bamboo stays.
        Assert.Equal(("MessageBox", "Bamboo"), (PopupManager.currentPopup!.popupType.ToString(), Equipped));
        PopupManager.HideCurrentPopup();

        string answer = "";
        world.Server.Game.Post(() => answer = new ServerConsole(world.Server.Game).Run($"tableset {me} TableSet_Moon"));
        // Post only queues the command; the answer and the new look are there after time has
        // passed.
        world.Pass(0.2);
        Assert.Equal(("scene/table-moon.webp", "Moon"), (scene.Address, Equipped));
        Assert.Contains("TableSet_Moon", answer, StringComparison.Ordinal);
    }

    private void Equip(string id)
    {
        var asked = Task.CompletedTask;
        world.Game.Loop.Enter(() => asked = TableSetManager.EquipTableSetAsync(id));
        // A task also counts as completed when it has failed, so the callers judge the outcome by
        // what the table shows.
        world.StepUntil(() => asked.IsCompleted, 5);
    }
}
