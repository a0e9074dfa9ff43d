using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What was said in one place, oldest first. Whoever shows it listens to <c>messages.onAdd</c> for each line.</summary>
public sealed class ChatChannel
{
    /// <summary>More than any list can show.</summary>
    public const int MostLines = short.MaxValue;

    /// <summary>The channel was emptied.</summary>
    public Action? onUpdateMessages;

    public CustomList<ChatMessageData> messages { get; } = [];

    /// <summary>Without those whom the player doesn't want to hear. Administrators are always heard.</summary>
    public IEnumerable<ChatMessageData> Heard => messages.Where(static l => !l.IsRemove && !Data.IsSilenced(l.UserId));

    /// <summary>Puts a line where its time belongs: an answer about earlier ones may come after new ones. The oldest make room.</summary>
    public void Add(ChatMessageData line, int most = MostLines)
    {
        int place = messages.Count;
        while (place > 0 && messages[place - 1].TsSend > line.TsSend)
        {
            place--;
        }

        bool isKnown = place > 0 && messages[place - 1].TsSend == line.TsSend;
        if (isKnown || (place == 0 && messages.Count >= most))
        {
            return;
        }

        for (; messages.Count >= most; place--)
        {
            messages.RemoveAt(0);
        }

        messages.Insert(place, line);
    }

    public void Clear()
    {
        messages.Clear();
        onUpdateMessages?.Invoke();
    }
}
