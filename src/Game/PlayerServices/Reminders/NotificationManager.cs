using System.Collections;

namespace Gridwise.PlayerServices;

/// <summary>Manages reminders: asks whether the player wants them, schedules them whenever the player leaves, and offers a gift after a long absence.</summary>
public sealed class NotificationManager : Singleton<NotificationManager>
{
    public const int minPuzzles = 12;
    public const int minHours = 48;
    public const int maxTimesPerVersion = 3;

    private const string Agreed = "ENABLE_NOTIFICATIONS";

    private AskRecord gameSaveData = new();
    private Absence absence = new();

    public bool Initialized { get; private set; }

    /// <summary>Whether the player has agreed to reminders and this desktop supports them.</summary>
    public bool Authorised => Initialized && HasAgreed && Settings.Messaging_Local.Value && MobileNotifications.Instance?.IsAuthorized() == true;

    private static bool HasAgreed => GameSaveManager.HasShownMessage(Agreed);

    /// <summary>Whether the player was asked and has declined.</summary>
    private bool HasDeclined => !HasAgreed && (gameSaveData.neverShow || gameSaveData.when != default);

    /// <summary>Called when the home screen is ready: checks what the desktop supports, and cancels the closed game's reminders.</summary>
    public void Initialize()
    {
        if (Initialized || MobileNotifications.Instance is not { } notes)
            return;
        Initialized = true;
        notes.CancelScheduled();
        notes.Authorize().Unattended();
    }

    /// <summary>Asks for permission if it is time to; null if it isn't.</summary>
    /// <param name="force">Asks regardless of progress and earlier answers.</param>
    public Wait? AskUserToAllowNotifications(bool force)
    {
        if (!Initialized || PopupController.Instance is not { } popups || popups.IsVisible() || !force && !MayAsk())
            return null;
        gameSaveData.askCount = TimesAsked + 1;
        gameSaveData.appVersion = App.version;
        var asked = popups.ShowAllowNotifications();
        Run(TakeAnswer(asked));
        return asked.Closed;
    }

    /// <summary>Schedules all reminders again.</summary>
    public void ScheduleNew()
    {
        if (!Authorised || MobileNotifications.Instance is not { } notes)
            return;
        notes.ClearAllScheduledNotifications();
        foreach (var reminder in ReminderSchedule.Make(GameSaveManager.TimeNow()))
            notes.ScheduleNotification(reminder);
    }

    /// <summary>Called when the player has played on another computer. If this game was left open, its reminders may no longer be true.</summary>
    public void PlayedElsewhere()
    {
        if (MobileNotifications.Instance is { Scheduled.Count: > 0 })
            ScheduleNew();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        gameSaveData = GameSave_Cloud.PrepareObject<AskRecord>("AllowNotifications");
        absence = GameSave_Cloud.PrepareObject<Absence>("WelcomeBack");
        MessageQueue.Add(MessageKind.Letter, WelcomePlayerBack);
        MessageQueue.Add(MessageKind.Reminders, () => AskUserToAllowNotifications(false));
        World.Developer.Add("Reminders", new ReminderPage(this, gameSaveData).Draw, DeveloperLayer.Services);
    }

    protected override void OnFocusChanged(bool focused)
    {
        if (!focused)
        {
            ScheduleNew();
            return;
        }
        if (MobileNotifications.Instance is not { } notes)
            return;
        if (notes.WasNotificationClicked(out var number))
            GameState.instance?.ReceivedPayload("NM.HandleUsedNotification", "lnid", Numbers.Text(number));
        notes.ClearAllScheduledNotifications();
    }

    /// <summary>How often the player was asked in this version.</summary>
    private int TimesAsked => gameSaveData.appVersion == App.version ? gameSaveData.askCount : 0;

    private bool MayAsk() =>
        Settings.Messaging_Local.Value
        && MobileNotifications.Instance?.IsAuthorized() == true
        && !HasAgreed
        && !gameSaveData.neverShow
        && GameSaveManager.Stats.PuzzlesCompleted >= minPuzzles
        && TimesAsked < maxTimesPerVersion
        && !gameSaveData.Waits(GameSaveManager.TimeNow(), TimeSpan.FromHours(minHours));

    private IEnumerator TakeAnswer(Popup asked)
    {
        yield return asked.NextAnswer();
        if (asked.Answer == PopupButton.Yes)
            GameSaveManager.instance?.ShownMessage(Agreed);
        else
            gameSaveData.when = GameSaveManager.TimeNow().AddHours(minHours);
        GameSave_Cloud.Save(gameSaveData);
    }

    /// <summary>Offers the gift on the home screen. Waits until it is known that the player hasn't been playing on another computer.</summary>
    private Wait? WelcomePlayerBack()
    {
        if (HasDeclined || GameState.currentState != GameState.STATE.ShowingHUB || !CloudSaveManager.FirstAnswer.IsCompleted || CloudSaveManager.News.Count > 0)
            return null;
        if (GameSaveManager.Stats.LastAbsence(WelcomeBack.Week) is var (lastDay, days) && lastDay + days > absence.lastDay + absence.days)
        {
            (absence.lastDay, absence.days) = (lastDay, days);
            GameSave_Cloud.Save(absence);
        }
        return WelcomeBack.Offer(absence);
    }
}
