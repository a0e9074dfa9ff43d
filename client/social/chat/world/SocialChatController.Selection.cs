namespace Velmora.Client;

/// <summary>The buttons over the lines: one for each friend who has written lately, and one for everybody.</summary>
public partial class SocialChatController
{
    /// <summary>In the order of their buttons.</summary>
    private UserUnit[] writers = [];

    /// <summary>Shows what one friend says, or everybody, as after each line that the player sends: that one goes to all.</summary>
    public void PressChatItem(UserUnit? friend = null)
    {
        contentController.SpeakerId = friend?.UserId;
        ShowSelection();
    }

    private void SetupSelection()
    {
        allBtn.mainBtn.Click += (_, _) => PressChatItem();
        selectChatButtonControllers.Setup(MakeButton, (button, i) =>
        {
            button.Item = writers[i];
            button.SetHighLight(writers[i].UserId == contentController.SpeakerId);
        }, static button => button.Item = null);
        contentController.Changed += OnUpdateWriters;
    }

    private SelectChatButtonController MakeButton()
    {
        var button = new SelectChatButtonController();
        button.mainBtn.Click += (_, _) => PressChatItem(button.Item);
        return button;
    }

    private void BeginSelection()
    {
        var data = Data;
        (writers, contentController.SpeakerId) = ([], null);
        selectChatButtonControllers.ScrollTo(0);
        ListenAndCall(OnUpdateWriters, h => data.OnUpdateFriendDic += h, h => data.OnUpdateFriendDic -= h);
    }

    /// <summary>Who wrote last stands first. As long as the chat is open no button changes its place, and new ones stand behind the others.</summary>
    private void OnUpdateWriters()
    {
        UserUnit[] now = [.. ChatManager.worldChatChannel.Heard.Reverse()
            .Where(static l => Data.IsFriend(l.UserId)).DistinctBy(static l => l.UserId).Select(ChatMessageItemController.RecordOf)];
        writers = [.. writers.Intersect(now).Union(now)];
        PressChatItem(writers.FirstOrDefault(w => w.UserId == contentController.SpeakerId));
    }

    private void ShowSelection()
    {
        selectPanel.IsVisible = writers.Length > 0;
        allBtn.SetHighLight(contentController.SpeakerId == null);
        selectChatButtonControllers.Refresh(writers.Length);
    }
}
