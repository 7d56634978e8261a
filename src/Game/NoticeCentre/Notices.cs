using System.Globalization;

namespace Gridwise.NoticeCentre;

/// <summary>The notice centre: a list of notices and letters that slides in, with the newest on top.</summary>
public sealed partial class Notices : Component
{
    /// <summary>The first number in the range for push messages.</summary>
    public const int FirstPush = 0x4000000;

    /// <summary>The prefix of notices among the content's texts. The notice's number follows.</summary>
    private const string ContentKey = "notice_";

    /// <summary>The publisher's lists. The name of a list ends with "all", or with the system for which it is.</summary>
    internal const string NoticesList = "notices/device_";
    internal const string RevokedList = "notices/revoked";

    /// <summary>The number of puzzles that a player must have solved to get notices from the publisher.</summary>
    private const int PuzzlesBeforeLetters = 20;

    private readonly List<Notice> notices = [];
    private List<int>? revokedNotices;

    /// <summary>When the next notice can come that had to wait for its time; null if there is none.</summary>
    private DateTime? nextStart;

    public required Tween animator { get; init; }
    public required Tween Backdrop { get; init; }
    public required PanelLayer Place { get; init; }
    public required ScrollView Scroller { get; init; }
    public required Func<Notice> MakeNotice { get; set; }
    public required Node noMessages { get; init; }
    public required Button closeButton { get; init; }
    public required Node announceBlocker { get; init; }

    public List<NewNoticeIcon> showNoticeCount { get; } = [];

    /// <summary>The notice to announce as soon as no other popup is open.</summary>
    public Notice? AnnouncementPendingNotice { get; private set; }

    /// <summary>Restores the saved notices, and then looks for new ones.</summary>
    public void StartUp()
    {
        if (!Settings.Messaging_Notices.Value)
            return;
        MessageQueue.Add(MessageKind.Letter, ShowPendingAnnouncment);
        AnnouncementPendingNotice = null;
        animator.Set(false);
        announceBlocker.Active = false;
        foreach (var kept in GameSaveManager.GetActiveNotices())
            if (isNoticeSuitableToThisUser(false, kept.ConfigData))
                Add(notice => notice.Configure(kept, false));
        LookForNew();
    }

    /// <summary>Adds all notices that can come now, and follows the publisher's lists.
    /// Called at the start, on each new day, and when the time of a waiting notice has come.</summary>
    public void LookForNew()
    {
        nextStart = null;
        if (!Settings.Messaging_Notices.Value)
            return;
        foreach (var json in Settings.Notices.Value)
            if (ReadNotice(json.GetRawText(), AWSConfig.FileName) is { } config && !IsOrHasShownNotice(config.ID) && isNoticeSuitableToThisUser(false, config))
                Add(notice => notice.Configure(config, true));
        ContentChanged();
        Firebase_Database.Instance?.ListenForTestDevice();
        Firebase_Database.Instance?.Listen(RevokedList, RevokedChanged);
        Firebase_Database.Instance?.Listen(NoticesList + "all", FeedChanged);
        Firebase_Database.Instance?.Listen(NoticesList + App.Platform, FeedChanged);
    }

    /// <summary>Adds the notices that came with new content. New players get them later, as everything is new for them anyway.</summary>
    public void ContentChanged()
    {
        var isNewcomer = Tutorial.IsActive || GameSaveManager.Stats.PuzzlesCompleted == 0;
        foreach (var json in isNewcomer ? [] : PuzzleDataManager.instance?.GetConfigStrings(ContentKey) ?? [])
            if (ReadNotice(json, "content") is { } config && !IsOrHasShownNotice(config.ID) && isNoticeSuitableToThisUser(false, config))
                Add(notice => notice.Configure(config, true));
        UpdateUnread();
    }

    /// <summary>Announces the pending notice, unless the player has already read it.</summary>
    public Wait? ShowPendingAnnouncment()
    {
        var pending = AnnouncementPendingNotice;
        AnnouncementPendingNotice = null;
        if (pending is not { Unread: true })
            return null;
        Announce(pending);
        return Wait.While(IsVisible);
    }

    public void Show()
    {
        Node.Active = true;
        Place.Arrange();
        animator.Open();
        Backdrop.Open();
        Layers.Show(LayerKind.Panel, this, IsVisible, Clicked_Close);
        ScreenTransitions.instance?.BlockPageSwipe();
        UpdateUnread();
        foreach (var notice in notices)
            notice.UpdateText();
        var offers = Scroller.Content!.GetAllBelow<Notice>(inactiveToo: false).Select(static notice => notice.actionButton);
        World.Focus.LeadTo((offers.FirstOrDefault(static offer => offer.Node.ActiveInTree) ?? closeButton).Node);
    }

    public void Hide()
    {
        if (IsVisible())
            Close();
    }

    public void Clicked_Close()
    {
        Sfx.Play("xButton");
        Close();
    }

    /// <summary>Ends the announcement, if there is one, and restores all cards.</summary>
    public void UnblockAnnouncement()
    {
        if (!announceBlocker.Active)
            return;
        closeButton.Interactable = true;
        announceBlocker.Active = false;
        foreach (var notice in notices)
        {
            notice.FadeIn(false);
            notice.StopWobble();
        }
    }

    public bool IsVisible() => Node.Active && animator.IsOpen;

    /// <summary>Whether the list is open, and the notice is in its visible part.</summary>
    internal bool IsInView(Notice notice)
    {
        var view = Scroller.Viewport.Rect;
        return IsVisible() && notice.Node.Centre.Y > view.ToCanvas(view.LocalMin).Y && notice.Node.Centre.Y < view.ToCanvas(view.LocalMax).Y;
    }

    /// <summary>Adds a notice that the game has created.</summary>
    public void AddNotice(Notice.Config config, bool toAnnounce = false)
    {
        if (
            revokedNotices?.Contains(config.ID) == true
            || !isNoticeSuitableToThisUser(false, config)
            || Add(notice => notice.Configure(config, true)) is not { } added
        )
            return;
        UpdateUnread();
        if (toAnnounce)
            AnnouncementPendingNotice = added;
    }

    /// <summary>Adds a notice from the publisher.</summary>
    public void GotFirebaseNotice(Notice.Config config)
    {
        // A published notice replaces the one that testers had.
        if (!config.IsTest)
            Remove(notices.Find(notice => notice.IsTest && notice.Code == config.ID));
        if (
            config.IsTest
                ? IsShowingNotice(config.ID)
                : config.PublishStatus is 0 or 1 || revokedNotices?.Contains(config.ID) == true || IsOrHasShownNotice(config.ID)
        )
            return;
        if (!isNoticeSuitableToThisUser(true, config))
            return;
        if (Add(notice => notice.Configure(config, true)) is not { } added)
            return;
        UpdateUnread();
        if (config.control is { announce: true })
            AnnouncementPendingNotice = added;
    }

    /// <summary>Removes the notices that the publisher has revoked.</summary>
    public void Revoked(List<int>? ids)
    {
        revokedNotices = ids;
        foreach (var id in ids ?? [])
            RemoveNotice(id);
    }

    /// <summary>Deletes a notice for good.</summary>
    public void RemoveNotice(int code) => notices.FindLast(notice => notice.Code == code)?.Hidden();

    public void RemoveNotice(string name) => notices.Find(notice => notice.Name == name)?.Hidden();

    public void RemoveNotices(int start, int end)
    {
        foreach (var notice in notices.FindAll(notice => notice.Code >= start && notice.Code <= end))
            Remove(notice);
    }

    public void RemoveTestNotices()
    {
        foreach (var notice in notices.FindAll(static notice => notice.IsTest))
            Remove(notice);
    }

    public bool IsShowingNotice(int code) => notices.Exists(notice => notice.Code == code);

    public bool IsOrHasShownNotice(int code) => IsShowingNotice(code) || GameSaveManager.GetNoticeState(code) != Notice.Status.State.Unknown;

    public bool IsMarkedAsRead(int code) => notices.Exists(notice => notice.Code == code && notice.Read);

    public bool isNoticeSuitableToThisUser(bool fromServer, Notice.Config? config)
    {
        if (config is { IsTest: true } && !Firebase_Database.TestDevice)
            return false;
        if (fromServer && (Tutorial.IsActive || GameSaveManager.Stats.PuzzlesCompleted < PuzzlesBeforeLetters))
            return false;
        if (config?.control is not { } control)
            return true;
        if (fromServer && control.gameVersion is { Length: > 0 } version && version != string.Join('.', App.version.Split('.').Take(2)))
            return false;
        var now = GameSaveManager.TimeNow();
        if (now < control.StartTime && !(nextStart <= control.StartTime))
            nextStart = control.StartTime;
        if (now < control.StartTime || now >= control.EndTime)
            return false;
        if (!IsForAccount(control))
            return false;
        return control.locations is not { Count: > 0 } places || PrivacyFlow.IsHere(places);
    }

    /// <summary>Whether a notice is meant for the player's account. Some are only for signed-in players, others only for anonymous ones.</summary>
    public static bool IsForAccount(Notice.Control control) => control.signedInType != (Firebase_Auth.SignedIn && !Firebase_Auth.AnonymousAccount ? 1 : 2);

    /// <summary>Called every second.</summary>
    public void Tick()
    {
        if (GameSaveManager.TimeNow() >= nextStart)
            LookForNew();
        for (var i = notices.Count - 1; i >= 0; i--)
            notices[i].Tick();
    }

    public void UpdateUnread()
    {
        noMessages.Active = notices.Count == 0;
        var unread = notices.Count(static notice => notice.Unread);
        foreach (var badge in showNoticeCount)
            badge.ShowNoticeCount(unread);
    }

    public void AddNoticeCount(NewNoticeIcon badge)
    {
        if (!showNoticeCount.Contains(badge))
            showNoticeCount.Add(badge);
        UpdateUnread();
    }

    /// <summary>Called when a card was closed.</summary>
    public void NoticeDeleted(Notice notice) => Remove(notice);

    /// <summary>Reads the publisher's notices. Errors are logged once, before the notice would be shown.</summary>
    internal static List<Notice.Config> ReadLetters(IReadOnlyDictionary<string, string> documents)
    {
        var read = new Dictionary<(int ID, bool IsTest), (string Name, Notice.Config Letter)>();
        foreach (var (name, json) in documents)
        {
            if (ReadNotice(json, name) is not { PublishStatus: 2 or 3 } letter)
                continue;
            if (!read.TryAdd((letter.ID, letter.IsTest), (name, letter)))
                World.Log.WarnOnce($"The notice {name} can't come: {read[(letter.ID, letter.IsTest)].Name} has the number {letter.ID}, too.");
        }
        return [.. read.Values.Select(static one => one.Letter)];
    }

    internal static List<int> ReadRevoked(IReadOnlyDictionary<string, string> documents)
    {
        var ids = new List<int>();
        foreach (var (name, number) in documents)
        {
            if (int.TryParse(number, NumberStyles.AllowLeadingWhite | NumberStyles.AllowTrailingWhite, CultureInfo.InvariantCulture, out var id))
                ids.Add(id);
            else
                World.Log.WarnOnce($"{RevokedList}/{name} takes no notice back: it has to be a notice's number alone.");
        }
        return ids;
    }

    /// <summary>Reads a notice. One that is invalid, or has a button that can't work, is skipped and logged once.</summary>
    private static Notice.Config? ReadNotice(string json, string name)
    {
        var read = Notice.Config.Read(json, out var fault);
        if (fault.Length > 0)
            World.Log.WarnOnce(read is null ? $"Error Parsing Json of the notice {name}. {fault}" : $"The notice {name} has a mistake. {fault}");
        if (read is null)
            return null;
        if (FindFault(read) is not { Length: > 0 } wrong)
        {
            if (FindDoubt(read) is { Length: > 0 } doubt)
                World.Log.WarnOnce($"The notice {name} has a mistake. {doubt}");
            return read;
        }
        World.Log.WarnOnce($"The notice {name} can't be shown. {wrong}");
        return null;
    }

    private static string FindFault(Notice.Config notice)
    {
        if (notice.ID <= 0)
            return "It needs an ID, a number that no other notice had.";
        if (!notice.HasForm)
            return "It needs a container, and no FontSize may be empty.";
        var actions = new[] { notice.content?.button?.Action, notice.content?.link?.Action }.OfType<string>();
        return actions.Select(static action => Notice.IsPlace(action) ? "" : Actions.FindFault(action)).FirstOrDefault(static fault => fault.Length > 0) ?? "";
    }

    /// <summary>Finds a mistake that doesn't prevent a notice's use.</summary>
    private static string FindDoubt(Notice.Config notice)
    {
        var buttons = new[] { notice.content?.button, notice.content?.link };
        return buttons.Any(static button => button is { Message: not { Length: > 0 } }) ? "Its button needs a Message."
            : PrivacyFlow.FindFault(notice.control?.locations) is { Length: > 0 } place ? place
            : string.IsNullOrWhiteSpace(notice.title?.Message + notice.content?.Description)
                ? "It has no words: it needs a title with a Message, or a Description."
            : "";
    }

    private Notice? Add(Predicate<Notice> configure)
    {
        var notice = MakeNotice();
        notice.Centre = this;
        var shown = false;
        World.Guard("Showing a notice", () => shown = configure(notice));
        if (shown)
        {
            notices.Add(notice);
            return notice;
        }
        notice.Node.Destroy();
        return null;
    }

    private void Remove(Notice? notice)
    {
        if (notice is null || !notices.Remove(notice))
            return;
        if (AnnouncementPendingNotice == notice)
            AnnouncementPendingNotice = null;
        notice.Node.Destroy();
        UpdateUnread();
    }

    private void Close()
    {
        UnblockAnnouncement();
        foreach (var notice in notices.ToArray())
            notice.ListCloses();
        animator.Close();
        Backdrop.Close();
        ScreenTransitions.instance?.UnblockPageSwipe();
    }

    /// <summary>Announces a notice: shows the list with all other cards faded.</summary>
    private void Announce(Notice announced)
    {
        var instant = !IsVisible();
        closeButton.Interactable = false;
        announceBlocker.Active = true;
        Scroller.NormalisedY = 1;
        foreach (var notice in notices)
        {
            if (notice == announced)
                notice.FadeIn(instant);
            else
                notice.FadeOut(instant);
        }
        announced.StartWobble();
        if (instant)
            Show();
    }

    /// <summary>Each document contains the number of a notice.</summary>
    private void RevokedChanged(IReadOnlyDictionary<string, string> documents) => Revoked(ReadRevoked(documents));

    private void FeedChanged(IReadOnlyDictionary<string, string> documents)
    {
        foreach (var letter in ReadLetters(documents))
            GotFirebaseNotice(letter);
    }
}
