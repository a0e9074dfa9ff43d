using Avalonia;
using Avalonia.Controls;
using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// How a player looks: portrait, frame and, where wanted, title and whether online; in any size (Width and Height).
/// <see cref="Init"/> binds it to a player's record, which it then follows; <see cref="InitAvatar"/> and <see cref="InitFrame"/> show
/// single things of the catalogue. A name beside it: <c>Text="{Binding #avatar.DisplayName}"</c>.
/// A row that is filled anew just binds it again.
/// </summary>
public sealed partial class UIAvatar : View
{
    public static readonly DirectProperty<UIAvatar, string> DisplayNameProperty = AvaloniaProperty.RegisterDirect<UIAvatar, string>(nameof(DisplayName), static a => a.DisplayName);
    public static readonly DirectProperty<UIAvatar, bool> IsTitledProperty = AvaloniaProperty.RegisterDirect<UIAvatar, bool>(nameof(IsTitled), static a => a.IsTitled);

    private SkeletonView? avatarSkeletonGraphic;
    private SkeletonView? avatarFrameSkeletonGraphic;
    private SkeletonView? avatarFrameBackSkeletonGraphic;
    private SkeletonView? titleSkeletonGraphic;

    // Each part's redraws are numbered: of two that are under way the newer one counts, whichever ends last.
    private Latest avatarDraws;
    private Latest frameDraws;
    private Latest titleDraws;

    private Routine? coChangeToAvatarIdle;
    private UserUnit? userUnit;
    private UserUnit? followed;
    private AvatarFrameItem? frame;
    private Bitmap? spriteAvatar;
    private string nameSkinAvatar = "";
    private string avatarSpineFileName = "";

    public UIAvatar() => InitializeComponent();

    /// <summary>Frames and portraits move. Long lists do without.</summary>
    public bool isPlayAnimationFrame { get; set; } = true;

    /// <summary>Shows the title that comes with the frame, on a ribbon below.</summary>
    public bool HasTitle { get; set; }

    /// <summary>Shows a dot while the player is online.</summary>
    public bool HasOnline { get; set; }

    /// <summary>The bound player's name.</summary>
    public string DisplayName { get; private set => SetAndRaise(DisplayNameProperty, ref field, value); } = "";

    /// <summary>A title hangs below the portrait.</summary>
    public bool IsTitled { get; private set => SetAndRaise(IsTitledProperty, ref field, value); }

    // The rows that are shown; the widget hears when one of them changes.
    private SelectAvatarItem? avatarItem
    {
        get;
        set => Observable.Follow(ref field, value, r => r.onAssetChanged += OnUpdateAvatarUser, r => r.onAssetChanged -= OnUpdateAvatarUser);
    }

    private AvatarFrameItem? avatarFrameItem
    {
        get;
        set => Observable.Follow(ref field, value, r => r.onAssetChanged += OnUpdateAvatarFrameUser, r => r.onAssetChanged -= OnUpdateAvatarFrameUser);
    }

    private UserTitleItem? userTitleItem
    {
        get;
        set => Observable.Follow(ref field, value, r => r.onAssetChanged += OnUpdateUserTitle, r => r.onAssetChanged -= OnUpdateUserTitle);
    }

    /// <summary>Shows this player from now on; without one, the player of this game.</summary>
    public void Init(UserUnit? user = null)
    {
        user ??= Me;
        if (user != userUnit)
        {
            userUnit = user;
            Clear();
        }

        Redraw();
    }

    /// <summary>Shows a portrait; with a skin it moves.</summary>
    public void InitAvatar(Bitmap? picture, string nameSkin = "", string spineFileName = "")
    {
        Release();
        (spriteAvatar, nameSkinAvatar, avatarSpineFileName) = (picture, nameSkin, spineFileName);
        UpdateAvatar();
    }

    /// <summary>Shows a frame.</summary>
    public void InitFrame(AvatarFrameItem shown)
    {
        Release();
        frame = shown;
        UpdateAvatarFrame();
    }

    /// <summary>Shows a portrait or a frame that is given or sold, once it has loaded.</summary>
    public void Init(Gift worn)
    {
        Release();
        Clear();
        Classes.Set("empty", worn._GiftType == GiftType.AvatarFrame);
        int draw = avatarDraws.Next();
        Loop.Enter(async () =>
        {
            var tables = IngameManager.instance;
            if (worn._GiftType == GiftType.AvatarFrame)
            {
                var row = await tables.avatarFrameConfigGame.GetAvatarFrameItem(worn.Value);
                if (avatarDraws.Is(draw))
                {
                    InitFrame(row);
                }

                return;
            }

            var portrait = tables.avatarConfigGame.GetAvatarItem(worn.Value);
            var picture = await portrait.GetSprite();
            if (avatarDraws.Is(draw))
            {
                InitAvatar(picture, portrait.NameSkinAnimation, portrait.SpineFileName);
            }
        });
    }

    /// <summary>Shows the player of this game with this portrait or frame: what is for sale is seen before it is paid.</summary>
    public void TryOn(Gift worn)
    {
        var (look, mine) = (new UserUnit { UserId = Me.UserId, AvatarFrame = Me.AvatarFrame }, Me.UserAvatar);
        (look.UserAvatar.AvatarType, look.UserAvatar.Value) = (mine.AvatarType, mine.Value);
        if (worn._GiftType == GiftType.AvatarFrame)
        {
            look.AvatarFrame = worn.Value;
        }
        else
        {
            (look.UserAvatar.AvatarType, look.UserAvatar.Value) = (UserAvatarType.Basic, $"{worn.Value}");
        }

        Init(look);
    }

    /// <summary>The moving parts of portrait, frame and title show whether the hand was won or lost; null brings back the usual state.</summary>
    public void ChangeStateAnim(bool? isWin)
    {
        ChangeStateAnimAvatar(isWin switch { true => "Victory", false => "Sad", _ => "Idle" });
        string frameState = isWin switch { true => "Win", false => "Lose", _ => "Idle" };
        Act(avatarFrameSkeletonGraphic, $"Avatar_Unique_{frameState}_", isWin != false);
        Act(titleSkeletonGraphic, $"Tittle_Unique_{frameState}_", isWin != false);
    }

    /// <summary>A moving portrait shows a mood, for some seconds if told.</summary>
    public void ChangeStateAnimAvatar(string animationName, double timeChangeToIdle = 0)
    {
        coChangeToAvatarIdle?.Dispose();
        if (Act(avatarSkeletonGraphic, animationName, loop: true) && timeChangeToIdle > 0 && IsLive)
        {
            coChangeToAvatarIdle = Run(BackToIdle(timeChangeToIdle));
        }
    }

    protected override void OnEnabled()
    {
        var packages = GameManager.instance.assetPackages;
        ListenAndCall(Redraw, h => packages.OnUpdateAssetBundlePackage += h, h => packages.OnUpdateAssetBundlePackage -= h);
    }

    protected override void OnDisabled()
    {
        FollowUser(null);

        // Or a title that is still loading would be followed again, by a view that may never be shown any more.
        titleDraws.Drop();
        (avatarItem, avatarFrameItem, userTitleItem) = (null, null, null);
    }

    protected override void OnTexts() => WriteTitle();

    private static bool Act(SkeletonView? graphic, string animation, bool loop) =>
        graphic is { IsVisible: true } && graphic.Has(animation) && (graphic.Playing == animation || graphic.Play(animation, loop));

    private IEnumerable<Wait> BackToIdle(double seconds)
    {
        yield return seconds;
        Act(avatarSkeletonGraphic, "Idle", loop: true);
    }

    private void FollowUser(UserUnit? user) => Observable.Follow(ref followed, user,
        u =>
        {
            u.OnUpdateDisplayName += OnUpdateDisplayName;
            u.OnUpdateIsOnline += OnUpdateIsOnline;
            u.OnUpdateAvatarFrame += OnUpdateAvatarFrameUser;
            u.UserAvatar.OnUpdateTexture += OnUpdateAvatarUser;
        },
        u =>
        {
            u.OnUpdateDisplayName -= OnUpdateDisplayName;
            u.OnUpdateIsOnline -= OnUpdateIsOnline;
            u.OnUpdateAvatarFrame -= OnUpdateAvatarFrameUser;
            u.UserAvatar.OnUpdateTexture -= OnUpdateAvatarUser;
        });

    /// <summary>Ends the binding to a player's record, to show single things instead: what is still loading for the player no longer counts.</summary>
    private void Release()
    {
        if (userUnit != null)
        {
            (userUnit, DisplayName, onlineDot.IsVisible) = (null, "", false);
            FollowUser(null);
            Clear();
        }
    }

    /// <summary>Shows an empty portrait without a frame, until the pictures of the next player have loaded.</summary>
    public void Clear()
    {
        avatarDraws.Drop();
        frameDraws.Drop();
        (frame, spriteAvatar, nameSkinAvatar, avatarSpineFileName) = (null, null, "", "");
        (avatarItem, avatarFrameItem) = (null, null);
        UpdateAvatar();
        UpdateAvatarFrame();
    }

    /// <summary>What is hidden catches up when it is shown.</summary>
    private void Redraw()
    {
        if (!IsLive)
        {
            return;
        }

        FollowUser(userUnit);
        if (userUnit == null)
        {
            UpdateAvatar();
            UpdateAvatarFrame();
            return;
        }

        OnUpdateDisplayName();
        OnUpdateIsOnline();
        OnUpdateAvatarFrameUser();
        OnUpdateAvatarUser();
    }

    private void OnUpdateDisplayName() => DisplayName = userUnit?.DisplayName ?? "";

    private void OnUpdateIsOnline() => onlineDot.IsVisible = HasOnline && userUnit?.IsOnline == true;

    private void OnUpdateAvatarUser()
    {
        if (!IsLive || userUnit?.UserAvatar is not { } avatar)
        {
            return;
        }

        avatarItem = avatar.AvatarType == UserAvatarType.Basic ? avatar.Item : null;
        int draw = avatarDraws.Next();
        Loop.Enter(async () =>
        {
            var picture = await avatar.GetSprite();
            if (avatarDraws.Is(draw))
            {
                (spriteAvatar, nameSkinAvatar, avatarSpineFileName) = (picture, avatar.nameSkin, avatarItem?.SpineFileName ?? "");
                UpdateAvatar();
            }
        });
    }

    private void UpdateAvatar()
    {
        string? skeleton = nameSkinAvatar.Length > 0 && isPlayAnimationFrame ? GameAssetManager.instance.LoadAvatarSpine(avatarSpineFileName) : null;
        window.IsVisible = Play(ref avatarSkeletonGraphic, portrait, skeleton, nameSkinAvatar, "Idle");
        avatarImg.Part = window.IsVisible ? RingPart.Ground : RingPart.Whole;
        avatarImg.Picture = window.IsVisible ? null : spriteAvatar;
    }

    /// <summary>The player has put on another frame, or the operator has given this one other pictures. What is seen stays until they have loaded.</summary>
    private void OnUpdateAvatarFrameUser()
    {
        if (!IsLive || (userUnit?.AvatarFrame ?? frame?.Id) is not { } place)
        {
            return;
        }

        int draw = frameDraws.Next();
        Loop.Enter(async () =>
        {
            var next = await IngameManager.instance.avatarFrameConfigGame.GetAvatarFrameItem(place);
            if (frameDraws.Is(draw))
            {
                frame = next;
                UpdateAvatarFrame();
            }
        });
    }

    private void UpdateAvatarFrame()
    {
        avatarFrameItem = IsLive ? frame : null;
        avatarImg.Frame = frame?.Frame0;
        avatarFrame1Img.Source = frame is { FrameSkin: { } still } && !isPlayAnimationFrame ? still : frame?.Frame1;
        string? skeleton = isPlayAnimationFrame ? SkeletonOf(frame) : null;
        Play(ref avatarFrameSkeletonGraphic, before, skeleton, frame?.SpineSkin, frame?.SpineAnimation);
        Play(ref avatarFrameBackSkeletonGraphic, behind, skeleton, frame?.SpineSkin, frame?.SpineAnimationBack);
        OnUpdateUserTitle();
    }

    private void OnUpdateUserTitle()
    {
        int draw = titleDraws.Next();
        if (!HasTitle || !IsLive || frame is not { } shown)
        {
            title.IsVisible = IsTitled = false;
            return;
        }

        Loop.Enter(async () =>
        {
            var next = await IngameManager.instance.avatarFrameConfigGame.GetUserTitleItem(shown.TitleId);
            if (titleDraws.Is(draw))
            {
                userTitleItem = next;
                titleImg.Source = next.Spr;
                WriteTitle();
                Play(ref titleSkeletonGraphic, title, isPlayAnimationFrame ? SkeletonOf(shown) : null, next.SpineSkin, next.SpineAnimation);
            }
        });
    }

    private void WriteTitle()
    {
        titleTxt.Text = userTitleItem is { NameKey.Length: > 0 } row ? LocalizationManager.GetText(row.NameKey) : "";
        title.IsVisible = IsTitled = HasTitle && titleTxt.Text.Length > 0;
    }

    /// <summary>A frame's own skeleton, or the one that frames and titles share.</summary>
    private static string? SkeletonOf(AvatarFrameItem? frame) =>
        GameAssetManager.instance.LoadAvatarTitleSpine(frame?.Name) ?? GameAssetManager.instance.LoadAvatarTitleSpine(null);

    /// <summary>Plays without end. What lacks the skin or the animation is hidden, and no graphic is made before one is needed.</summary>
    private static bool Play(ref SkeletonView? graphic, Panel place, string? skeleton, string? skin, string? animation)
    {
        if (skeleton == null || string.IsNullOrEmpty(animation))
        {
            graphic?.IsVisible = false;
            return false;
        }

        if (graphic == null)
        {
            place.Children.Add(graphic = new SkeletonView());
        }

        graphic.Skeleton = Path.GetFileNameWithoutExtension(skeleton);
        bool isWhole = graphic.SetSkin(string.IsNullOrEmpty(skin) ? null : skin) && graphic.Has(animation);
        if (isWhole && graphic.Playing != animation)
        {
            graphic.Play(animation, loop: true);
        }

        graphic.IsVisible = isWhole;
        return isWhole;
    }
}
