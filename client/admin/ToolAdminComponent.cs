using Avalonia;
using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// Holds what only staff see. Who loses the role loses it at once; after a new role it appears at the next <see cref="Show"/>. The server checks
/// every command all the same.
/// </summary>
public sealed class ToolAdminComponent : Decorator
{
    private ApplicationUser? player;

    /// <summary>The lowest role that sees it.</summary>
    public UserRole roleCanUse { get; set; } = UserRole.Moderazor;

    public void Show() => IsVisible = ToolAdmin.IsAdmin(roleCanUse);

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        Follow(Me);
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnDetachedFromVisualTree(e);
        Follow(null);
    }

    private void Follow(ApplicationUser? next) => Observable.Follow(ref player, next, p => p.OnUpdateUserRole += OnUpdateUserRole, p => p.OnUpdateUserRole -= OnUpdateUserRole);

    private void OnUpdateUserRole() => IsVisible &= ToolAdmin.IsAdmin(roleCanUse);
}
