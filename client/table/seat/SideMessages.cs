using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The place of a player's words at the table.</summary>
public sealed class ChatTextController : View
{
    public void Show(string chatMsg, bool isPlaySound) { }
}
