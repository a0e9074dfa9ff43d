using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Holds what only staff see. The server checks every command all the same.</summary>
public sealed class ToolAdminComponent : Decorator
{
    /// <summary>The lowest role that sees it.</summary>
    public UserRole roleCanUse { get; set; } = UserRole.Moderazor;

    public void Show() => IsVisible = ToolAdmin.IsAdmin(roleCanUse);
}
