using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// The one connection to the game server and all that goes over it: requests with ids and deadlines, their answers, events,
/// and the way back when the link is lost. Everything happens in its step of each frame; only the keep-alive has a timer of its own.
/// </summary>
public sealed class NetworkingPeer : IPeerListener, IDisposable
{
    /// <summary>Seconds of silence after which the link counts as lost.</summary>
    public const float TIME_OUT_NOT_INTERNET = 5;

    /// <summary>Seconds between two tries that the player doesn't see, once he was told that the server doesn't answer.</summary>
    public const double BetweenTries = 3;

    /// <summary>How long the way back may take before the player is asked.</summary>
    private const double Grace = 6;

    private static readonly TimeSpan AckInterval = TimeSpan.FromMilliseconds(500);

    private readonly Queue<CustomOperationRequest> delayCustomOperationRequests = new();
    private readonly Dictionary<short, CustomOperationRequest> dicCustomOperationRequests = [];
    private readonly Listeners<EventCode, Action<CustomParameter>> eventListenerDic = new();
    private readonly CustomPhotonPeer peer;
    private readonly ITimer acknowledgements;
    private readonly IDisposable frames;
    private double updateInterval;
    private double nextSendTickCount;
    private double timerToDisconnect;
    private long lastTotalCommandBytes;
    private short requestId;
    private bool hasNotiDisconnect = true;

    public NetworkingPeer(TimeProvider time, Dial dial)
    {
        peer = new CustomPhotonPeer(this, time, dial);
        acknowledgements = time.CreateTimer(_ => peer.SendAcksOnly(), null, AckInterval, AckInterval);
        frames = Loop.Current.Each(Update);
    }

    public static NetworkingPeer? Instance { get; set; }

    public static bool connected => Instance?.peer.State == PeerState.Connected;
    public static CustomPhotonPeer? photonPeer => Instance?.peer;
    public static int RoundTripTime => Instance?.peer.RoundTripTime ?? 0;

    private static ServerConfig Server => GameManager.instance.serverConfig;
    private static string Address => $"{Server.serverAddress}:{Server.port}";

    /// <summary>Connects for the first time.</summary>
    public static void Init()
    {
        if (Instance is { } peer)
        {
            InitAgain();
            peer.ArmWatchdog();
            peer.Connect();
        }
    }

    /// <summary>Takes over changed send settings.</summary>
    public static void InitAgain()
    {
        if (Instance is not { } self)
        {
            return;
        }

        // A rate of 0 or less would never send: the last good one stays.
        if (Server.sendRate > 0)
        {
            self.updateInterval = 1d / Server.sendRate;
        }

        self.peer.InitialPhotonPeer(Server.quickResendAttempts, Server.sentCountAllowance);
    }

    /// <summary>Connects anew, to the stage that is chosen now. Whoever waits for an answer is told that there is none.</summary>
    public static void Reconnect() => Instance?.Connect();

    /// <summary>Makes a link for a login, unless there is one or one is being made.</summary>
    public static void Restore()
    {
        if (Instance is { peer.State: PeerState.Disconnected } self)
        {
            self.ArmWatchdog();
            self.Connect();
        }
    }

    /// <summary>Closes the link for good: nothing but a new login opens it again.</summary>
    public static void Leave()
    {
        if (Instance is { } self)
        {
            self.peer.Disconnect();
            self.hasNotiDisconnect = true;
        }
    }

    /// <summary>Cuts the link without a logout; the watchdog then finds it lost.</summary>
    public static void ForceDisconnect() => Instance?.peer.Disconnect();

    /// <summary>Hears an event after the game itself has taken it in. For the whole run.</summary>
    public static void AddEventListener(EventCode eventCode, Action<CustomParameter> listener) => Instance?.eventListenerDic.Add(eventCode, listener);

    public static string DictionaryToString(IReadOnlyDictionary<byte, object?>? map) => ParameterText.Of(map);

    internal static void EnqueueCustomOperationRequest(CustomOperationRequest request)
    {
        if (Instance is { } self)
        {
            request.SetRequestId(unchecked(++self.requestId));
            self.delayCustomOperationRequests.Enqueue(request);
            Loop.Current.Hurry();
        }
    }

    public void Connect()
    {
        AnswerAll();
        peer.Connect(Address, Server.applicationName);
    }

    /// <summary>Logs the player out here and closes the link.</summary>
    public void Disconnect()
    {
        FabricTrackingManager.LogLogout("NetworkingPeer Disconnect", true, "");
        LoginPopup.OnLogoutSuccess();
        peer.Disconnect();
    }

    public void Dispose()
    {
        frames.Dispose();
        acknowledgements.Dispose();
        peer.Dispose();
    }

    void IPeerListener.OnOperationResponse(Message reply)
    {
        if (reply.Parameters.GetValueOrDefault(PlayerParameterCode.RequestId) is short id && dicCustomOperationRequests.Remove(id, out var request))
        {
            request.CustomOperationResponse.SetOperationResponse(reply);
            request.OnRevceive();
        }
    }

    void IPeerListener.OnEvent(EventCode code, Dictionary<byte, object?> parameters)
    {
        var told = new CustomParameter(parameters);
        try
        {
            Api.OnEvent(code, told);
        }
        catch (Exception e)
        {
            // A malformed event ends there; the next message is heard as if nothing had been.
            Log.Error(e, $"Event {code}");
        }

        eventListenerDic.CallAll(code, listener => listener(told));
    }

    void IPeerListener.OnStatusChanged(PeerState state)
    {
        if (state == PeerState.Connected)
        {
            peer.FetchServerTimestamp();
            PopupManager.ShowLoading(false);
            ArmWatchdog();
        }
        else
        {
            PhotonNetworkAPI.StopMatching();
        }
    }

    void IPeerListener.OnServerTime(long utc) => Data.UTCTimeMilliseconds = utc;

    private void Update()
    {
        Watch();
        if (nextSendTickCount < Loop.Current.RealTime)
        {
            while (peer.SendOutgoingCommands())
            {
            }

            nextSendTickCount = Loop.Current.RealTime + updateInterval;
        }

        bool hasHeard = peer.DispatchIncomingCommand();
        if (peer.State != PeerState.Connected)
        {
            return;
        }

        SweepOverdue();
        SendNext();

        // A loop at rest takes few steps: whoever waits for an answer should not wait for those too.
        if (hasHeard || delayCustomOperationRequests.Count > 0 || dicCustomOperationRequests.Count > 0)
        {
            Loop.Current.Hurry();
        }
    }

    private void ArmWatchdog() => (timerToDisconnect, hasNotiDisconnect) = (0, false);

    private void Watch()
    {
        long bytes = peer.IncomingBytes;
        if (bytes != lastTotalCommandBytes && peer.State == PeerState.Connected)
        {
            lastTotalCommandBytes = bytes;
            timerToDisconnect = 0;
        }
        else if (hasNotiDisconnect)
        {
            timerToDisconnect = 0;
        }
        else if ((timerToDisconnect += Loop.Current.Delta) > TIME_OUT_NOT_INTERNET)
        {
            hasNotiDisconnect = true;
            Loop.Current.Start(IEAutoReconnect());
        }
    }

    /// <summary>Answers are taken out before anyone is called: a callback may ask again, reconnect or empty the table.</summary>
    private void SweepOverdue()
    {
        if (dicCustomOperationRequests.Count == 0)
        {
            return;
        }

        foreach (var request in dicCustomOperationRequests.Values.Where(static r => r.TimeOut < Loop.Current.Time).ToArray())
        {
            if (dicCustomOperationRequests.Remove(request.RequestId))
            {
                TimeUp(request);
            }
        }
    }

    private void SendNext()
    {
        if (!delayCustomOperationRequests.TryDequeue(out var request))
        {
            return;
        }

        if (request.TimeOut < Loop.Current.Time)
        {
            TimeUp(request);
            return;
        }

        dicCustomOperationRequests[request.RequestId] = request;
        peer.OpCustom(request.OperationCode, request.GetParameters(), request.SendReliable);
        if (peer.State != PeerState.Connected)
        {
            // A callback that was told of a time-out in this very frame may have cut the link.
            PopupManager.ShowLoading(false);
            Connect();
        }
    }

    private void AnswerAll()
    {
        CustomOperationRequest[] waiting = [.. delayCustomOperationRequests, .. dicCustomOperationRequests.Values];
        delayCustomOperationRequests.Clear();
        dicCustomOperationRequests.Clear();
        Array.ForEach(waiting, TimeUp);
    }

    private static void TimeUp(CustomOperationRequest request)
    {
        request.CustomOperationResponse.SetOperationResponse(Message.Reply(request.OperationCode, ErrorCode.OperationTimeout, null, []));
        request.OnRevceive();
    }

    /// <summary>Always ends at the login screen, or at a box whose button leads there.</summary>
    private IEnumerable<Wait> IEAutoReconnect()
    {
        yield return Wait.EndOfFrame;
        if (MaintenancePopup.isShowing)
        {
            // That screen asks by itself whether the server is open again.
            peer.Disconnect();
            ArmWatchdog();
            yield break;
        }

        bool isMute = peer is { State: PeerState.Connected, IncomingBytes: 0 };
        if (peer.State == PeerState.Connected)
        {
            bool hadSeat = Api.HasSeat;
            Disconnect();
            Api.HasLostSeat = hadSeat;
        }

        // The loading screen looks after the link itself.
        if (LoadingPopup.instance != null)
        {
            ArmWatchdog();
            yield break;
        }

        if (isMute)
        {
            // A server that takes connections but never speaks would do the same with the next one. Whoever waits for the login is told, and decides.
            AnswerAll();
            yield break;
        }

        yield return Wait.For(TryInTime());
        if (peer.State == PeerState.Connected)
        {
            SelectLoginPopup.Begin();
            ArmWatchdog();
            yield break;
        }

        peer.Disconnect();
        PopupManager.MessageBox(
            LocalizationManager.GetText("popup_error_title"),
            LocalizationManager.GetText("popup_error_reconnect"),
            false,
            [new ButtonOption { ButtonName = LocalizationManager.GetText("general_confirm_btn"), ButtonOnClick = SelectLoginPopup.Begin }]);
        PopupManager.ShowLoading(false);
        yield return Wait.For(TryWhileAsking());
    }

    /// <summary>Tries to connect until that succeeds or the <see cref="Grace"/> is over. The player only sees that it takes a moment.</summary>
    private IEnumerable<Wait> TryInTime()
    {
        double deadline = Loop.Current.Time + Grace;
        bool InTime() => Loop.Current.Time <= deadline;
        yield return Wait.Until(() => !InTime() || CanReach());
        if (InTime() && CanReach())
        {
            Reconnect();
        }

        yield return Wait.Until(() => !InTime() || peer.State != PeerState.Connecting);
        while (InTime() && peer.State != PeerState.Connected)
        {
            // The server may be starting: ask again until the time is up.
            yield return 1;
            if (peer.State == PeerState.Disconnected)
            {
                peer.Reconnect();
            }

            yield return Wait.Until(() => !InTime() || peer.State != PeerState.Connecting);
        }
    }

    /// <summary>Goes on trying behind the box that tells of the lost link: when the server comes back, nobody needs to press anything.</summary>
    private IEnumerable<Wait> TryWhileAsking()
    {
        var isAsking = PopupManager.currentPopup?.WatchOnTop();
        while (isAsking?.Invoke() == true)
        {
            yield return BetweenTries;
            if (CanReach() && isAsking())
            {
                peer.Reconnect();
                yield return Wait.Until(() => peer.State != PeerState.Connecting);
                if (peer.State == PeerState.Connected && isAsking())
                {
                    SelectLoginPopup.Begin();
                }
            }
        }
    }

    /// <summary>A server on this machine needs no network.</summary>
    private static bool CanReach() => Server.IsLoopback || Device.IsReachable;
}
