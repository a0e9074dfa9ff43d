using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// What all screens of the staff's console share: the gate, the title, whom it is about, refresh and close. It fills the window and lies over
/// whatever was open, so that the way back leads there again.
/// </summary>
/// <param name="caption">The key of its title.</param>
public abstract class ToolAdmin(string caption) : PopupBase
{
    private AdminFrame? frame;

    /// <summary>The weakest role that may open it.</summary>
    protected UserRole Weakest { get; init; } = UserRole.Moderazor;

    /// <summary>Shown without arguments, the screen stays as it was.</summary>
    protected bool NeedsArguments { get; init; }

    /// <summary>The place of the player's id among the arguments, for a screen about a player. A whole record is found without it.</summary>
    protected int UserIdAt { get; init; } = -1;

    /// <summary>The player whom the screen is about; null when it is about everybody.</summary>
    public UserUnit? userUnit { get; private set; }

    /// <summary>What it was opened with.</summary>
    protected object?[] Arguments { get; private set; } = [];

    /// <summary>A line beside the title.</summary>
    protected string Status { get => Frame.statusTxt.Text ?? ""; set => Frame.statusTxt.Text = value; }

    /// <summary>The key of the title, where the arguments choose it.</summary>
    protected virtual string Caption => caption;

    protected internal AdminFrame Frame => frame ??= MakeFrame();

    /// <summary>Whether the player has this role or a stronger one. It only decides what is shown: the server checks every command.</summary>
    public static bool IsAdmin(UserRole role) => GameManager.instance?.dataCenter.applicationUser.UserRole <= role;

    public static void PressClose() => PopupManager.HideCurrentPopup();

    public sealed override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        if (!IsAdmin(Weakest))
        {
            PressClose();
            return;
        }

        if (data.Length > 0 || !NeedsArguments)
        {
            Arguments = data;
            userUnit = data.OfType<UserUnit>().FirstOrDefault() ?? (Argument<string>(UserIdAt) is { Length: > 0 } id ? Api.GetUserUnitFromUserId(id) : null);
            Frame.Show(Caption, ShowsPlayer ? userUnit : null);
            OnShown();
        }
    }

    /// <summary>An argument of that kind; the default where there is none. Enumerations may come as such or as numbers.</summary>
    protected T? Argument<T>(int at) => Arguments.ElementAtOrDefault(at) switch
    {
        T value => value,
        Enum or int when typeof(T).IsEnum => (T)Enum.ToObject(typeof(T), Arguments[at]!),
        Enum number when typeof(T) == typeof(int) => (T)(object)Convert.ToInt32(number, null),
        _ => default,
    };

    /// <summary>The command for the player whom the screen is about; for all where there is none.</summary>
    protected AdminCall About(AdminCall call)
    {
        if (userUnit != null)
        {
            call[AdminKey.UserId] = userUnit.UserId;
        }

        return call;
    }

    /// <summary>What lies below the title.</summary>
    protected abstract Control MakeBody();

    /// <summary>Fills the screen: the player may see it, and it has its arguments if it needs any.</summary>
    protected abstract void OnShown();

    /// <summary>Says above whom it is about.</summary>
    protected virtual bool ShowsPlayer => true;

    /// <summary>Has a button to ask anew.</summary>
    protected virtual bool CanRefresh => true;

    protected virtual void PressRefresh()
    {
    }

    private AdminFrame MakeFrame()
    {
        var made = new AdminFrame();
        made.refreshBtn.IsVisible = CanRefresh;
        made.refreshBtn.Click += (_, _) => PressRefresh();
        made.closeBtn.Click += static (_, _) => PressClose();
        made.body.Content = MakeBody();
        Content = made;
        return made;
    }
}
