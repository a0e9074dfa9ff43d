using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Gives a player what else is sold for money.</summary>
public sealed class AddBundlePopup : AdminForm
{
    /// <param name="bundles">Their numbers and the keys of their names, as the tables have them now.</param>
    public AddBundlePopup(string caption, AdminToolCommand command, Func<(int Id, string Name)[]> bundles, UserRole weakest = UserRole.Moderazor)
        : base(caption)
    {
        (int Id, string Name)[] offered = [];
        NeedsArguments = true;
        var bundle = Add(new ChoiceEntry("adtool_bundle", () => Array.ConvertAll(offered = bundles(), static b => b.Name)));
        var reason = Add(new TextEntry("adtool_reason") { IsLong = true, Begins = static () => "" });
        Call = () => userUnit == null || offered.Length == 0 || !IsAdmin(weakest) ? null : new(command)
        {
            [AdminKey.UserId] = userUnit.UserId,
            [AdminKey.Selector] = offered[bundle.Value].Id,
            [AdminKey.Reason] = reason.Text,
            Asks = true,
            Success = "popup_adtool_changecurr_success",
            Failure = "popup_adtool_changecurr_fail",
        };
    }

    public static (int Id, string Name)[] SpecialBundles() => Array.ConvertAll(Config.specialBundleItems, static b => (b.Id, b.SpecialNameKey));

    /// <summary>Without the free puzzle, which everybody has.</summary>
    public static (int Id, string Name)[] Puzzles() => [.. IngameManager.instance.puzzleConfigGame.PuzzleMiniGames.Index().Where(static p => !p.Item.IsFree).Select(static p => (p.Index, $"{LocalizationManager.GetText("adtool_event_puzzle")} {p.Index + 1}"))];
}
