using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// A part of the player's look. What is tried on stands in the player's own record, so that every view of it shows it; only the server's
/// yes makes it last. Lives as long as the player, not as the screen: a refusal may come after it has closed.
/// </summary>
/// <param name="get">Reads what the record shows.</param>
/// <param name="set">Changes it.</param>
public sealed class TriedOn<T>(Func<T> get, Action<T> set)
    where T : struct, IEquatable<T>
{
    private int unanswered;
    private int login;

    /// <summary>What the player has on, or has asked to have on: it comes back when the trying ends.</summary>
    private T kept;

    /// <summary>What the server has agreed to.</summary>
    public T Worn { get; private set; }

    public T Shown
    {
        get => get();
        set
        {
            if (!value.Equals(get()))
            {
                set(value);
            }
        }
    }

    /// <summary>What is shown was neither asked for nor agreed to.</summary>
    public bool IsTrying => !Shown.Equals(kept);

    /// <summary>From now on things are tried on.</summary>
    public void Begin()
    {
        if (unanswered == 0)
        {
            Worn = kept = Shown;
        }
    }

    /// <summary>The server has just told the whole record, maybe another player's: what was asked before is settled.</summary>
    public void Renew()
    {
        login++;
        unanswered = 0;
        Begin();
    }

    /// <summary>What is only tried on goes.</summary>
    public void TakeOff() => Shown = kept;

    /// <summary>Asks for what is shown. If that is refused, or nobody answers, the old look comes back, unless something else was chosen since.</summary>
    /// <param name="onWorn">The server has agreed.</param>
    /// <param name="onRefused">The player was told, and the old look is back.</param>
    public void PutOn(SendOperation send, Action onWorn, Action onRefused)
    {
        var asked = kept = Shown;
        int since = login;
        unanswered++;
        Results.Plain.Send(
            send,
            _ => Settle(() =>
            {
                Worn = asked;
                onWorn();
            }),
            () => Settle(() =>
            {
                kept = kept.Equals(asked) ? Worn : kept;
                Shown = Shown.Equals(asked) ? Worn : Shown;
                onRefused();
            }));

        void Settle(Action settle)
        {
            if (login == since)
            {
                unanswered--;
                settle();
            }
        }
    }
}

/// <summary>A portrait as the server knows it.</summary>
public readonly record struct AvatarChoice(UserAvatarType AvatarType, string Value)
{
    public static AvatarChoice Of(UserAvatar avatar) => new(avatar.AvatarType, avatar.Value);

    public void PutOn(UserAvatar avatar)
    {
        (avatar.AvatarType, avatar.Value) = (AvatarType, Value);
        if (AvatarType != UserAvatarType.Basic)
        {
            // Views look at it again, which starts the download of its picture if needed.
            avatar.ForceUpdate();
        }
    }
}

public sealed partial class DataCenter
{
    public TriedOn<AvatarChoice> TriedAvatar => field ??= new(() => AvatarChoice.Of(applicationUser.UserAvatar), choice => choice.PutOn(applicationUser.UserAvatar));

    public TriedOn<int> TriedFrame => field ??= new(() => applicationUser.AvatarFrame, frame => applicationUser.AvatarFrame = frame);

    internal void RenewLook()
    {
        TriedAvatar.Renew();
        TriedFrame.Renew();
    }
}
