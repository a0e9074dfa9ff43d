using Velmora.Client;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>Stands in for the full screens at which a start can end. Here it only matters which one opens: they are tested elsewhere.</summary>
internal static class Ground
{
    private static readonly PopupType[] Game = [PopupType.MainScreen, PopupType.ThirteenCardRoom, PopupType.Tutorial];

    /// <summary>What the player sees: the screen, and what lies over it.</summary>
    public static string Seen
    {
        get
        {
            var ground = Game.Append(PopupType.SelectLogin).Where(static t => PopupManager.GetPopup(t) is { IsVisible: true }).Cast<PopupType?>().SingleOrDefault();
            string top = PopupManager.currentPopup?.popupType is { } type && type != ground ? $"{type} over " : "";
            return top + (ground?.ToString() ?? (LoadingPopup.instance == null ? "nothing" : "Loading"));
        }
    }

    public static void Use(Stage stage) => PopupManager.instance = new(
        stage,
        Screens.All.ExceptBy(Game, static s => s.popupType).Concat(Game.Select(static t => new PopupItem(t, static () => new PopupBase(), ShowType.View))));
}
