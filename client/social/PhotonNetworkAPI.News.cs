/*
 * Turns the news subscription on and off through Subscribe, and merges incoming news into
 * Data.NewsMessageItemLst. TakeNews works in two passes: ReadNews decodes each row into an action,
 * and the actions run only once all rows are decoded. The notify check and the listeners follow
 * once per event, not once per row.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The news of the game.</summary>
public sealed partial class PhotonNetworkAPI
{
    public void SubscriberNews(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.SubscriberNews, onCallbackSuccess, onCallbackError, retryTime);

    public void UnsubscriberNews(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.UnsubscriberNews, onCallbackSuccess, onCallbackError, retryTime);

    private static void TakeNews(CustomParameter e)
    {
        if (!e.ContainsKey(SocialKey.News))
        {
            return;
        }

        // ToArray makes the rows be read here and not during the changes, so a row that throws
        // while it is read leaves the list untouched. Null rows are skipped.
        var changes = e.Need<object?[]>(SocialKey.News).Where(static row => row != null).Select(ReadNews).ToArray();
        if (changes.Length == 0)
        {
            return;
        }

        Array.ForEach(changes, static change => change());
        LoginPopup.CheckNewsNotSeeCountNotify();
        Data.OnUpdateNewsMessageItem?.Invoke();
    }

    /// <summary>Checks a row and returns the action that puts it into the list.</summary>
    private static Action ReadNews(object? value)
    {
        var row = WireValue.Row(value, 8);
        var (id, name, message) = (WireValue.Of<string>(row[0]), WireValue.Of<string>(row[1]), WireValue.Of<string>(row[2]));
        var (set, emoji, language) = (WireValue.Int(row[3]), WireValue.Int(row[4]), (SystemLanguageShortCode)WireValue.Int(row[5]));
        var (isRemove, tsCreate) = (WireValue.Of<bool>(row[6]), WireValue.Long(row[7]));
        return () =>
        {
            // The search runs with the action, not while reading, so two rows with the same new id
            // in one event give one item, which ends with the later row's values. A removed item
            // stays in the list, marked by IsRemove.
            var item = Data.NewsMessageItemLst.Find(n => n.NewsId == id);
            if (item == null)
            {
                Data.NewsMessageItemLst.Add(item = new NewsMessageItem { NewsId = id });
            }

            (item.Name, item.Message, item.EmojiAvatarItem) = (name, message, Config.GetEmojiItem(set, emoji));
            (item.LanguageShow, item.IsRemove, item.TsCreate) = (language, isRemove, tsCreate);
        };
    }
}
