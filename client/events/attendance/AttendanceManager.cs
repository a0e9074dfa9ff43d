using Velmora.Protocol;
using Velmora.Runtime;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>How far the player is on a board of check-ins.</summary>
/// <param name="checkInCount">The days in a row, up to now.</param>
/// <param name="canCheckIn">Today's check-in is still open.</param>
public sealed record AttendanceInfo(string id, int checkInCount, bool canCheckIn);

/// <summary>A gift for each day that the player comes by. The server keeps the progress and decides.</summary>
public sealed class AttendanceManager
{
    public const string MainBoard = "Attendance_14DaysConsecutive_Default";

    /// <summary>When the server's next day begins, in this game's real time.</summary>
    private double tomorrow;

    public AttendanceManager() => Api.AddPlayerParameterListener(Code.Attandance, OnReceiveAttendanceInfo);

    public event Action? onUpdatePlayerInfo;

    public AttendanceBaseData[] attendanceConfigData { get; } = AttendanceBaseData.ReadAll(Content.Text(AttendanceBaseData.File)!);

    public AttendanceInfo[] playerAttendanceData { get; private set; } = [];

    /// <summary>The time until the next day.</summary>
    public TimeSpan Wait => TimeSpan.FromSeconds(tomorrow - Loop.Current.RealTime);

    /// <summary>Today's gift is still there. A day that begins while the game is open brings the next one.</summary>
    public bool IsGiftWaiting => Info(MainBoard) is { } board && (board.canCheckIn || Wait <= TimeSpan.Zero);

    public AttendanceInfo? Info(string id) => Array.Find(playerAttendanceData, i => i.id == id);

    internal void OnReceiveAttendanceInfo(object? value)
    {
        var told = ConfigJson.Parse(WireValue.Of<string>(value));
        long now = told.Long("ServerTime") ?? 0;
        playerAttendanceData =
        [
            .. told.Rows("AttendanceList").Select(b => new AttendanceInfo(b.Text("id") ?? "", b.Int("checkInCount") ?? 0, now / TimeSpan.TicksPerDay > (b.Long("lastCheckInTime") ?? 0) / TimeSpan.TicksPerDay)),
        ];
        tomorrow = Loop.Current.RealTime + TimeSpan.FromTicks(TimeSpan.TicksPerDay - (now % TimeSpan.TicksPerDay)).TotalSeconds;
        onUpdatePlayerInfo?.Invoke();
    }
}

public sealed partial class IngameManager
{
    public AttendanceManager attendanceManager { get; } = new();
}

public sealed partial class PhotonNetworkAPI
{
    /// <summary>
    /// Asks for the progress, which <see cref="AttendanceManager"/> takes from any answer that has it. Never a double tap: a player who comes back to
    /// the calendar at once wants to see it.
    /// </summary>
    public void AttendanceRequestInfo(string id, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.AttendanceRequestInfo, Mine(id), onCallbackSuccess, onCallbackError, retryTime, window: DoubleTaps.NoWindow);

    public void AttendanceCheckIn(string id, bool watchAds, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.AttendanceCheckIn, new(Mine(id)) { [ClaimKey.Day] = watchAds }, onCallbackSuccess, onCallbackError, retryTime);
}
