using System.Globalization;
using Gridwise.Events.PhotoAlbum;

namespace Gridwise.Events;

/// <summary>Manages the timed events: starts and ends them on time, stores their progress, and shows their pieces on pages,
/// in games and on the home screen.</summary>
public sealed partial class PuzzleEvents : Component
{
    private const double LookEvery = 5;

    private static readonly LiveComponent<PuzzleEvents> Live = new();

    /// <summary>The reasons why an event didn't start, as sent to analytics.</summary>
    private static readonly Dictionary<PuzzleEvent.Error, string> Failures = new()
    {
        [PuzzleEvent.Error.Entry_XP_NotMet] = "AwardedXP",
        [PuzzleEvent.Error.Entry_Puzzles_NotMet] = "PuzzlesCompleted",
        [PuzzleEvent.Error.Insufficient_Time_Remaining] = "TimeRemaining",
        [PuzzleEvent.Error.Insufficient_Puzzles_Available] = "PuzzlesAvailable",
    };

    private readonly Dictionary<int, PuzzleEventAward> awards = [];
    private readonly List<PuzzleEvent> active = [];
    private readonly List<PuzzleEvent> upcoming = [];
    private readonly List<PuzzleEvent> expired = [];
    private readonly List<(PuzzleEvent Event, PuzzleEvent.Error Reason)> parked = [];
    private readonly List<PieceEvent> needUpdating = [];

    /// <summary>The numbers of all events in the content.</summary>
    private IReadOnlyCollection<int> printed = [];

    /// <summary>Events whose end was already shown since the start, here or on another computer that is open.</summary>
    private readonly HashSet<int> settled = [];
    private DateTime previousTick;
    private bool loaded;

    public static PuzzleEvents? Instance => Live.Value;

    // Set by the scene.

    /// <summary>The supported kinds of event, each with the functions that create it, its tiles and its cards.</summary>
    public IReadOnlyDictionary<PuzzleEventType, EventKind> EventKinds { get; set; } = new Dictionary<PuzzleEventType, EventKind>();

    /// <summary>The parent object of tiles that aren't shown anywhere.</summary>
    public required Node Parking { get; init; }

    public required SuggestionEventUpdated Updated { get; init; }

    /// <summary>The screens of those kinds that have their own.</summary>
    public IReadOnlyList<EventScreen> Screens { get; set; } = [];

    public required TakePhoto Camera { get; init; }

    public T? Find<T>()
        where T : EventScreen => Screens.OfType<T>().FirstOrDefault();

    public static Node? UnplacedTileContainer => Instance?.Parking;

    public IReadOnlyList<PuzzleEvent> ActiveEvents => active;

    public IReadOnlyDictionary<int, PuzzleEventAward> EventAwards => awards;

    public static bool AnyActive => Instance is { active.Count: > 0 };

    public EventTileBase? MakeTile(PuzzleEventType type) => EventKinds.GetValueOrDefault(type)?.MakeTile(Parking);

    public EventCard? MakeCard(PuzzleEventType type) => EventKinds.GetValueOrDefault(type)?.MakeCard(Parking);

    /// <summary>Updates the covers and the open page after pieces have moved.</summary>
    public static void PiecesHaveChanged()
    {
        foreach (var panel in DailyPageScreen.ActivePageView?.ActivePanels ?? [])
            panel.CheckEventTile();
        foreach (var cover in World.Root.GetAllBelow<HUBSpecialIssue>())
            cover.ShowEventTiles();
        foreach (var pile in World.Root.GetAllBelow<HUBCompletedSpecialsStack>())
            pile.ShowPieces();
    }

    // Content and save

    /// <summary>Adds an event from the content, or updates one that exists.</summary>
    public void Merge(
        int id,
        PuzzleEventType type,
        DateTime start,
        DateTime end,
        string title,
        string welcome,
        string instructions,
        int entryPuzzles,
        int entryXP
    )
    {
        if (!EventKinds.TryGetValue(type, out var kind))
            return;
        if (end <= start)
        {
            World.Log.WarnOnce($"Event {id} is on no day.");
            return;
        }
        var made = kind.Create();
        made.Create(id, start, end, title, welcome, instructions, entryPuzzles, entryXP);
        var adjustment = GameSaveManager.LoadEvent_RemoteAdjust(id) is { Length: > 0 } text ? RemoteAdjustData.Read(text, out _) : null;
        if (active.Find(held => held.ID == id) is { } running)
        {
            var wasCompleted = running.Completed;
            made.RemotelyAdjusted(adjustment);
            running.EventDataUpdated(made);
            if (!wasCompleted)
                MoveToExpired(running);
            return;
        }
        upcoming.RemoveAll(held => held.ID == id);
        expired.RemoveAll(held => held.ID == id);
        parked.RemoveAll(held => held.Event.ID == id);
        if (GameSaveManager.GetEventProgress(id) is { } saved)
            Load(made, saved);
        // Apply the publisher's change last, so that it overrides the dates that were saved when the event began.
        made.RemotelyAdjusted(adjustment);
        if (made.RemoteKilled)
            return;
        endsToTell = true;
        (made.Completed || made.EndDate < GameSaveManager.TimeNow() ? expired : upcoming).Add(made);
    }

    /// <summary>Cancels events that the content no longer lists.
    /// Those moved by the publisher continue, as the content drops events after their original dates.</summary>
    public void MergeCompleted(IReadOnlyCollection<int> eventIDs)
    {
        printed = eventIDs;
        upcoming.RemoveAll(held => !eventIDs.Contains(held.ID));
        parked.RemoveAll(entry => !eventIDs.Contains(entry.Event.ID));
        foreach (var held in active)
        {
            if (held.Completed || eventIDs.Contains(held.ID) || GameSaveManager.LoadEvent_RemoteAdjust(held.ID) is { Length: > 0 })
                continue;
            held.Cancel();
            // After a restart, its title would be unknown.
            if (held is PieceEvent { PiecesCollected: > 0 })
                World.Preferences.SetString(CancelledKey + held.ID, held.Title);
        }
    }

    public void AddEventAward(PuzzleEventAward award) => awards[award.ID] = award;

    /// <summary>Restores a finished event to show its result; null if there is nothing to show.</summary>
    public PieceEvent? Remember(PuzzleEventAward award)
    {
        if (EventKinds.GetValueOrDefault(award.Type)?.Create() is not PieceEvent finished)
            return null;
        var today = GameSaveManager.TimeNow().Date;
        finished.Create(award.ID, today, today, award.Title, "", "", 0, 0);
        return finished.Remember() ? finished : null;
    }

    public static void LoadFinished()
    {
        if (Instance is not { } manager || PuzzleDataManager.instance is not { } content)
            return;
        // Set this first: if an event can't be loaded, its correction still has to arrive.
        manager.loaded = true;
        World.Guard("Loading the events", () => content.LoadEvents(manager));
        manager.TellOfCancelled();
        Tick();
    }

    /// <summary>Tells the player of events that have left the content. Not if they were put back since, or if another player of this computer took part.</summary>
    private void TellOfCancelled()
    {
        foreach (var key in World.Preferences.Keys.Where(static key => key.StartsWith(CancelledKey, StringComparison.Ordinal)).ToList())
            if (int.TryParse(key.AsSpan(CancelledKey.Length), CultureInfo.InvariantCulture, out var id) && GameSaveManager.GetEventProgress(id) is { } saved)
                MessageQueue.Enqueue(() =>
                {
                    var title = World.Preferences.GetString(key);
                    World.Preferences.Delete(key);
                    return saved.Completed || Find(id) is not null ? null : PopupController.Instance?.ShowMessage(title, StringTable.Get("event_off")).Closed;
                });
    }

    /// <summary>Reads the events again after new content has arrived.</summary>
    public static void ContentChanged()
    {
        if (Instance is { loaded: true } manager)
            PuzzleDataManager.instance?.LoadEvents(manager);
    }

    /// <summary>Merges the progress of an event from another computer.</summary>
    public static void MergeProgress(CloudEvent record)
    {
        if (Instance is not { } manager || manager.Find(record.ID) is not { Completed: false } held)
            return;
        var (start, end, data) = record.Get();
        if (manager.active.Contains(held))
        {
            if (!held.MergeProgress(record.Completed, start, end, data))
                return;
            if (record.Completed)
                manager.settled.Add(held.ID);
            // If the merged pieces finish the event, pay now. The reward is shown when the player is next at home.
            held.UseCurrencyRewards();
            if (held.Completed)
                manager.MoveToExpired(held);
            else
                (held as PieceEvent)?.UpdatePieces();
        }
        else if (record.Completed)
            held.SetCompleted();
        // Otherwise, keep the progress until the event can begin here.
        else if (held.ProgressData is null)
            Load(held, record);
    }

    /// <summary>Applies the publisher's change to an event, but never to a finished one.</summary>
    public static void RemotelyAdjustedEvent(bool testDevice, int eventID, string jsonData)
    {
        if (Instance is not { } manager)
            return;
        if (ReadAdjustment(eventID, jsonData) is not { } adjustment)
            return;
        if (manager.loaded && !manager.printed.Contains(eventID))
            TellOfMissing(eventID, "a change");
        if (adjustment.Published == 0 || adjustment.Published == 1 && !testDevice)
            return;
        if (GameSaveManager.GetEventSaves().GetValueOrDefault(eventID))
            return;
        var text = adjustment.Write();
        var isNew = GameSaveManager.LoadEvent_RemoteAdjust(eventID) != text;
        if (isNew)
            GameSaveManager.SaveEvent_RemoteAdjust(eventID, text);
        if (manager.Find(eventID) is not { } held)
        {
            // A cancelled event is in no list. This change may bring it back, so read the content again.
            if (isNew)
                ContentChanged();
            return;
        }
        var before = (held.RemoteKilled, held.StartDate, held.EndDate);
        // Also apply a change that is already in the save, as it may have come from another computer.
        held.RemotelyAdjusted(adjustment);
        // If the event is running, the next tick applies the change.
        if (manager.active.Contains(held) || before == (held.RemoteKilled, held.StartDate, held.EndDate))
            return;
        manager.upcoming.Remove(held);
        manager.expired.Remove(held);
        manager.parked.RemoveAll(entry => entry.Event == held);
        (held.RemoteKilled || held.EndDate < GameSaveManager.TimeNow() ? manager.expired : manager.upcoming).Add(held);
    }

    /// <summary>Reads a change, and logs for the publisher what is wrong with it. Null if it can't be used.</summary>
    internal static RemoteAdjustData? ReadAdjustment(int eventID, string json)
    {
        var read = RemoteAdjustData.Read(json, out var fault);
        if (fault.Length == 0)
            fault = Firebase_Database.FindFault(read!.Published);
        if (fault.Length > 0)
            World.Log.WarnOnce($"The change to event {eventID} {(read is null ? "is left out" : "has a mistake")}. {fault}");
        var today = GameSaveManager.TimeNow().Date;
        if (read is { EventDisabled: false } && read.Start.AddDays(read.Duration) <= today && FirstDayOf(eventID) >= today)
            World.Log.WarnOnce($"The change to event {eventID} moves it to days that are over, so nobody can play it.");
        if (read is { EventDisabled: false } && read.Start.AddDays(read.Duration) is var end && end > FirstDayOf(eventID)?.AddYears(1))
            World.Log.WarnOnce($"The change to event {eventID} lets it last until {end:yyyy-MM-dd}. Is there a mistake in its Start or Duration?");
        return read;
    }

    /// <summary>Logs that something of the publisher's refers to an unknown event. Past ones are excepted, as the content drops them.</summary>
    internal static void TellOfMissing(int eventID, string what)
    {
        if (FirstDayOf(eventID) is not { } day || day >= GameSaveManager.TimeNow().Date)
            World.Log.WarnOnce($"There is no event {eventID} for {what}. An event's number is the first day that it was printed with.");
    }

    /// <summary>The first day that an event was printed with; null if it can't have this number.</summary>
    private static DateTime? FirstDayOf(int eventID) =>
        DateTime.TryParseExact($"{eventID}", "yyyyMMdd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var day) ? day : null;

    // Time

    /// <summary>Called every second. Continues all events that were begun before, but starts at most one new event at a time,
    /// so that the game doesn't stutter.</summary>
    public static void Tick()
    {
        if (Instance is { loaded: true } manager)
            manager.LookAtClock(GameSaveManager.TimeNow());
    }

    /// <summary>Called when the player has collected the reward of an event.</summary>
    public void EventCompleted(PuzzleEvent theEvent)
    {
        GameSaveManager.instance?.ShownMessage(Told(theEvent));
        MoveToExpired(theEvent);
    }

    private void MoveToExpired(PuzzleEvent finished)
    {
        if (!finished.Completed || !active.Remove(finished) && !expired.Remove(finished))
            return;
        finished.Remove();
        // Its letter would still ask the player to begin.
        if (ScreenTransitions.instance?.notices is { } notices)
            EventNotice.Remove(notices, finished.ID);
        expired.Add(finished);
        endsToTell = true;
        GameSaveManager.Stats.UpdateXP_Events();
        ScreenTransitions.instance?.playerProgressPanel?.UpdateXP(true);
    }

    /// <summary>An event that is taking place, but waits until the player has solved more puzzles or has more points.</summary>
    public PuzzleEvent? FindWaiting(int eventID) => parked.Find(entry => entry.Event.ID == eventID && !entry.Event.CanStart(out _)).Event;

    /// <summary>The event that begins next for this player, or null.</summary>
    public PuzzleEvent? GetUpcomingEvent() => upcoming.Where(static held => held.CanStart(out _)).MinBy(static held => held.StartDate);

    /// <summary>Returns the state of an event. False if the event is unknown.</summary>
    public bool GetEventStatus(int eventID, out bool tooEarly, out bool isActive, out bool completed, out bool ended)
    {
        completed = GameSaveManager.GetEventSaves().GetValueOrDefault(eventID);
        isActive = !completed && active.Exists(held => held.ID == eventID);
        // An event that the player has begun may have left the content.
        var known =
            GameSaveManager.GetEventProgress(eventID) is not null
            || isActive
            || upcoming.Exists(held => held.ID == eventID)
            || expired.Exists(held => held.ID == eventID)
            || awards.ContainsKey(eventID);
        tooEarly = !completed && !isActive && (!known || upcoming.Exists(held => held.ID == eventID));
        ended = !isActive && !tooEarly;
        return known;
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        MessageQueue.Add(MessageKind.Event, ShowAnnouncements);
        World.Developer.Add("Events", DrawDeveloperPage);
    }

    private PuzzleEvent? Find(int id) =>
        active.Concat(upcoming).Concat(expired).Concat(parked.Select(static held => held.Event)).FirstOrDefault(held => held.ID == id);

    private static void Load(PuzzleEvent held, CloudEvent saved)
    {
        var (start, end, data) = saved.Get();
        held.LoadProgress(saved.Completed, start, saved.IsOutdated(held.EndDate) ? held.EndDate : end, data);
    }

    private void LookAtClock(DateTime now)
    {
        foreach (var held in active.ToArray())
        {
            World.Guard($"A second of event {held.ID}", held.Tick);
            if ((now <= held.EndDate || IsBeingPlayed(held)) && held is { RemoteKilled: false, RemoteDelayed: false })
                continue;
            var later = held is { RemoteDelayed: true, RemoteKilled: false } && now <= held.EndDate;
            if (now <= held.EndDate)
                ForgetAnnouncement(held);
            active.Remove(held);
            if (!later)
                Analytics.Record_Event_Ended(held.GetAnalyticsID(), held.GetPercentageCompleted());
            held.Remove();
            (later ? upcoming : expired).Add(held);
            endsToTell = true;
            ShowPageEvent();
        }
        Updated.ShowTime();
        if (inFoot is { } shown)
            Footer.instance?.ShowActiveEvent_TimeRemaining(shown.BuildRemainingText());
        if (Math.Abs((now - previousTick).TotalSeconds) < LookEvery)
            return;
        previousTick = now;
        expired.AddRange(upcoming.Where(held => held.EndDate < now));
        upcoming.RemoveAll(held => held.EndDate < now);
        // Only one event of each kind can run at a time, as they share their screen.
        for (
            var goesOn = true;
            goesOn
                && upcoming
                    .Where(held => held.StartDate <= now && !active.Exists(other => other.Type == held.Type))
                    .MaxBy(static held => held.ProgressData is not null)
                    is { } next;

        )
        {
            goesOn = next.ProgressData is not null;
            Begin(next);
        }
        Unpark(now);
    }

    /// <summary>Whether the open puzzle has a piece of this event. Whoever solves it after midnight still wins the piece.</summary>
    private static bool IsBeingPlayed(PuzzleEvent held) =>
        ScreenTransitions.instance is { } screens && held.IsPuzzleBelongingToEvent(screens.screenActivePuzzleType, screens.screenActivePuzzleID);

    private PuzzleEvent.Error Begin(PuzzleEvent next, bool debug = false)
    {
        upcoming.Remove(next);
        var (began, isNew) = (next.StartDate, next.ProgressData is null);
        if (next.Commence(out var reason, debug))
        {
            active.Add(next);
            if (isNew)
                Analytics.Record_Event_Start(next.GetAnalyticsID(), (GameSaveManager.TimeNow().Date - began.Date).Days);
            // Update the covers, now that the event is active.
            PiecesHaveChanged();
            // The game may have been closed right after the last piece was won.
            if (next.Completed)
                MoveToExpired(next);
            else
                Announce(next);
        }
        else
        {
            if (Failures.GetValueOrDefault(reason) is { } told)
                Analytics.Record_Event_StartFailed(next.GetAnalyticsID(), told);
            if (reason is PuzzleEvent.Error.Entry_Puzzles_NotMet or PuzzleEvent.Error.Entry_XP_NotMet)
                parked.Add((next, reason));
            else
                World.Log.Info($"Event {next.ID} isn't held: {reason}");
        }
        return reason;
    }

    /// <summary>Lets events try again to begin once the player meets the condition that they waited for. Also returns those that have ended meanwhile.</summary>
    private void Unpark(DateTime now)
    {
        foreach (var entry in parked.FindAll(entry => entry.Event.CanStart(out var reason) || reason != entry.Reason || entry.Event.EndDate < now))
        {
            parked.Remove(entry);
            upcoming.Add(entry.Event);
        }
    }

    private static void ForEach(Action<PuzzleEvent> step)
    {
        if (Instance is not { } manager)
            return;
        foreach (var held in manager.active.ToArray())
            World.Guard($"Event {held.ID}", () => step(held));
    }
}
