using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Avalonia;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The pig farm is a service of its own behind one operation: a method's name with named arguments, answered in JSON.</summary>
public sealed partial class PhotonNetworkAPI
{
    private static readonly HashSet<string> PigFarmMethods = ["GetMyFarmDetails", "Feed", "Buy", "Unlock", "Harvest"];

    /// <param name="from">Where the player has pressed: what this brings flies from there.</param>
    public void CallPigFarmService<TResult>(
        string method,
        int? pigstyIndex,
        JsonTypeInfo<TResult> form,
        Action<TResult>? onCallbackSuccess = null,
        ErrorCallback? onCallbackError = null,
        int retryTime = 1,
        Visual? from = null)
    {
        if (!PigFarmMethods.Contains(method))
        {
            throw new ArgumentException("Please, pass the method call expression to the CallPigFarmService.", nameof(method));
        }

        Dictionary<string, object?> arguments = pigstyIndex is { } index ? new() { ["pigstyIndex"] = index } : [];
        CallFarm(method, arguments, form, onCallbackSuccess, onCallbackError, retryTime, from, isShowLoading: true);
    }

    private void CallFarm<TResult>(
        string method,
        Dictionary<string, object?> arguments,
        JsonTypeInfo<TResult> form,
        Action<TResult>? onCallbackSuccess,
        ErrorCallback? onCallbackError,
        int retryTime,
        Visual? from,
        bool isShowLoading)
    {
        SendOperationRequest(
            new(OperationCode.PigFarmCall, new() { [PigFarmKey.Method] = method, [PigFarmKey.Arguments] = arguments }),
            isShowLoading,
            response =>
            {
                if (response.Result == 0 && response.ScriptData?.GetString(PigFarmKey.Answer) is { } json && Read(json, form) is { } result)
                {
                    if (from != null)
                    {
                        IngameManager.instance.currencyManager.TakeWinnings(response, from).Fly(from);
                    }

                    onCallbackSuccess?.Invoke(result);
                }
                else
                {
                    onCallbackError?.Invoke(response);
                }
            },
            onCallbackError,
            retryTime,

            // Never a double tap: the farm is read again after everything that is done there, and a pen that breaks at the harvest is mended by the
            // same method.
            DoubleTaps.NoWindow);
        FabricTrackingManager.CustomEvent("IPigFarmService." + method, [.. arguments.Select(static a => (a.Key, (object?)a.Value?.ToString()))]);
    }

    public void GetFriendsPigFarm(Action<FriendFarms> onCallbackSuccess, ErrorCallback onCallbackError) => CallFriendsFarm("GetFriendsData", [], null, onCallbackSuccess, onCallbackError);

    /// <summary>Hunts the boar that broke a pen of this friend.</summary>
    public void HuntPig(string targetUserId, Visual from, Action<FriendFarms> onCallbackSuccess, ErrorCallback onCallbackError) =>
        CallFriendsFarm("Hunt", new() { ["targetUserId"] = targetUserId }, from, onCallbackSuccess, onCallbackError);

    /// <summary>Feeds a hungry pig of this friend.</summary>
    public void HelpPig(string friendId, Visual from, Action<FriendFarms> onCallbackSuccess, ErrorCallback onCallbackError) =>
        CallFriendsFarm("Help", new() { ["friendId"] = friendId }, from, onCallbackSuccess, onCallbackError);

    /// <summary>Each answer tells the farms that were asked for as they are then.</summary>
    private void CallFriendsFarm(string method, Dictionary<string, object?> arguments, Visual? from, Action<FriendFarms> onCallbackSuccess, ErrorCallback onCallbackError) =>
        CallFarm(method, arguments, PigFarmJson.Default.FriendFarms, onCallbackSuccess, onCallbackError, retryTime: 1, from, isShowLoading: false);

    /// <summary>Null when the text is no such answer, so that the caller is told of a failure.</summary>
    private static TResult? Read<TResult>(string json, JsonTypeInfo<TResult> form)
    {
        try
        {
            return JsonSerializer.Deserialize(json, form);
        }
        catch (JsonException e)
        {
            Log.Error(e, "The pig farm's answer");
            return default;
        }
    }
}
