using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Shows who a player is, and where.</summary>
public partial class PlayerConsolePanel : View
{
    private const long Minute = 60_000;
    private readonly AdminSwitch tick;
    private readonly UserOnlineStatus userOnlineStatus = new();
    private UserUnit? userUnit;
    private UserUnit? followed;

    /// <summary>The server has answered where the player is.</summary>
    private bool isFound;

    public PlayerConsolePanel()
    {
        InitializeComponent();
        copyBtn.Click += (_, _) =>
        {
            Device.Copy(copyBtn, userIdField.Text ?? "");
            FloatingTextController.ShowFloatingText("general_copy_to_clipboard_txt");
        };
        roomBtn.Click += (_, _) => PressGoRoom();
        tick = new(
            tickSwitchToggle,
            () => new(AdminToolCommand.GetTickUser) { [AdminKey.UserId] = userUnit!.UserId, [AdminKey.SubType] = 0 },
            isTicked => new(AdminToolCommand.TickUser) { [AdminKey.UserId] = userUnit!.UserId, [AdminKey.SubType] = 0, [AdminKey.IsTicked] = isTicked },
            static answer => answer.GetBool(AdminKey.IsTicked));
    }

    /// <summary>As "yyMM".</summary>
    public string Month => monthCurrencyLogField.Text ?? "";

    public void Show(UserUnit? user)
    {
        userUnit = user;
        Follow(user);
        Draw();
        tick.Rest();
        isFound = false;
        if (user == null)
        {
            uIAvatar.Clear();
            return;
        }

        uIAvatar.Init(user);
        tick.Show();
        Api.GetUserOnlineStatus([user.UserId], answer => Find(user, answer), window: DoubleTaps.NoWindow);
    }

    protected override void OnEnabled()
    {
        // What is hidden catches up when it is shown.
        Follow(userUnit);
        Draw();
    }

    protected override void OnDisabled()
    {
        Follow(null);
        tick.Rest();
        isFound = false;
    }

    protected override void OnFirstFrame() => monthCurrencyLogField.Text = CustomDateTime.GetDateTime(Data.CurrentMillitime).ToString("yyMM", CultureInfo.InvariantCulture);

    protected override void OnTexts() => Draw();

    private void Follow(UserUnit? user) => Observable.Follow(ref followed, user,
        u =>
        {
            u.OnUpdateDisplayName += Draw;
            u.OnUpdateUserRole += Draw;
        },
        u =>
        {
            u.OnUpdateDisplayName -= Draw;
            u.OnUpdateUserRole -= Draw;
        });

    private void Draw()
    {
        string nobody = LocalizationManager.GetText("popup_adtool_usernull");
        (displayNameTxt.Text, userIdField.Text, userRoleTxt.Text) = (userUnit?.DisplayName ?? nobody, userUnit?.UserId ?? nobody, userUnit == null ? nobody : LocalizationManager.GetText($"adtool_role_{userUnit.UserRole}"));
        onlineStatusTxt.Text = !isFound ? LocalizationManager.GetText("popup_shop_updating")
            : userOnlineStatus is { OnlineStatus: OnlineStatus.Offline, TsLastSeen: > 0 } ? LocalizationManager.GetText("friends_lastonline", ("time", Away(userOnlineStatus.TsLastSeen, Data.CurrentMillitime)))
            : PresenceTexts.Of(userOnlineStatus, Data.CurrentMillitime);
        roomBtn.IsEnabled = isFound && userOnlineStatus.OnlineStatus is OnlineStatus.OnlineInRoomAsPlayer or OnlineStatus.OnlineInRoomAsLooker;
    }

    /// <summary>In hours and minutes; a minute that has begun counts as a whole one.</summary>
    internal static string Away(long seen, long now)
    {
        long minutes = ((now - seen) / Minute) + 1;
        return $"{minutes / 60:00}h{minutes % 60:00}";
    }

    private void Find(UserUnit user, CustomOperationResponse answer)
    {
        if (user == userUnit && IsLive && answer.ScriptData?.GetObjects(PlayerParameterCode.OnlineStatuses) is [object?[] row, ..])
        {
            PhotonNetworkAPI.ReadOnlineStatus(userOnlineStatus, row);
            isFound = true;
            Draw();
        }
    }

    private void PressGoRoom()
    {
        if (Data.IsMatching)
        {
            PopupManager.Tell("playnow_matchmaking_interrupt");
            return;
        }

        Api.JoinRoom(userOnlineStatus.RoomId, userOnlineStatus.Password, true, JoinResults.On(JoinRoad.Staff));
    }
}
