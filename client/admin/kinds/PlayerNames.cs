using Avalonia.Controls;
using Avalonia.Controls.Documents;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Writes the names of some players, each as soon as it is known. Until then, and for one who is gone, it is the id.</summary>
internal sealed class PlayerNames : View
{
    /// <summary>So many are named; of the others it tells how many there are, and the hint names all.</summary>
    private const int Most = 3;

    private UserUnit[] players = [];
    private UserUnit[] followed = [];
    private string nobody = "";

    public Run Text { get; } = new();

    /// <param name="instead">The key of what is written when there is nobody.</param>
    public void Show(string[] userIds, string instead)
    {
        (players, nobody) = (Array.ConvertAll(userIds, static id => Api.GetUserUnitFromUserId(id)), instead);
        Follow(IsLive ? players : []);
        Write();
    }

    protected override void OnEnabled()
    {
        Follow(players);
        Write();
    }

    protected override void OnDisabled() => Follow([]);

    private static string NameOf(UserUnit player) => player.DisplayName.Length > 0 ? player.DisplayName : player.UserId;

    private void Follow(UserUnit[] next)
    {
        Array.ForEach(followed, p => p.OnUpdateDisplayName -= Write);
        followed = next;
        Array.ForEach(followed, p => p.OnUpdateDisplayName += Write);
    }

    private void Write()
    {
        string[] names = Array.ConvertAll(players, NameOf);
        Text.Text = names.Length == 0 ? LocalizationManager.Written(nobody) : $"{string.Join(", ", names.Take(Most))}{(names.Length > Most ? $" +{names.Length - Most}" : "")}";
        ToolTip.SetTip(this, names.Length > 1 ? string.Join(", ", names) : null);
    }
}
