using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How the server stands, and the short ways: into another player's account, to a recorded hand, to a table.</summary>
public partial class ServerConsolePanel : View
{
    private const int DateLength = 6;
    private readonly AdminSwitch worldChat;

    public ServerConsolePanel()
    {
        InitializeComponent();
        stageBtn.Click += (_, _) =>
        {
            ServerStage.Switch();
            OnUpdateServerLive();
        };
        loginBtn.Click += (_, _) => PressLoginWithUserId();
        simulationBtn.Click += (_, _) => PressSimulation();
        joinBtn.Click += (_, _) => PressJoinRoom();
        worldChat = new(
            worldChatEnableSwitchToggle,
            static () => new(AdminToolCommand.GetIsRepairingWorldChat) { [AdminKey.SubType] = 0 },
            static isOpen => new(AdminToolCommand.SetIsRepairingWorldChat) { [AdminKey.IsWorldChatClosed] = !isOpen },
            static answer => !answer.GetBool(AdminKey.IsWorldChatClosed));
    }

    private static ServerConfig Server => GameManager.instance.serverConfig;

    public void Show()
    {
        versionInfoTxt.Text = $"{Server.appVersion} {Server.appVersionAtString}";
        OnUpdateServerLive();
        loginGate.Show();
        worldChat.Show();
    }

    protected override void OnDisabled() => worldChat.Rest();

    private void OnUpdateServerLive()
    {
        serverLiveTxt.Text = LocalizationManager.GetText(Server.previewMode ? "adtool_stage_preview" : "adtool_stage_live");
        stageChip.Classes.Set("gold", Server.previewMode);
        stageChip.Classes.Set("green", !Server.previewMode);
    }

    private void PressLoginWithUserId()
    {
        if (userIdLoginField.Text is { Length: > 0 } id)
        {
            LoginPopup.LogInAs(id);
        }
    }

    /// <summary>The id of a hand is its date and its number. Nothing happens before the number is typed.</summary>
    private void PressSimulation()
    {
        string id = handIdField.Text ?? "";
        if (id.Length <= DateLength + 1)
        {
            return;
        }

        SimulateRoomPopup.Open(id.Contains('_', StringComparison.Ordinal) ? id : id.Insert(DateLength, "_"));
    }

    /// <summary>The number of the table may be typed as it stands there, in any language: #1,013 or #1.013.</summary>
    private void PressJoinRoom()
    {
        if (int.TryParse([.. (roomIdField.Text ?? "").Where(char.IsAsciiDigit)], CultureInfo.InvariantCulture, out int id))
        {
            Api.JoinRoom(id, roomPassField.Text ?? "", true, JoinResults.On(JoinRoad.Staff));
        }
    }
}
