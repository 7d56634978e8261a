namespace Gridwise.Events;

/// <summary>A timed event: its dates, the conditions for taking part, the player's progress, and the reward. Each kind of event is a subclass.</summary>
public abstract class PuzzleEvent
{
    /// <summary>Why an event didn't start.</summary>
    public enum Error
    {
        No_Error = 0,
        Entry_XP_NotMet = 1,
        Entry_Puzzles_NotMet = 2,
        Insufficient_Time_Remaining = 3,
        Insufficient_Puzzles_Available = 4,
        Building_Error = 5,
    }

    /// <summary>The points for a finished event.</summary>
    public const int RavellyPoints = 150;

    public int ID { get; private set; }
    public abstract PuzzleEventType Type { get; }
    public DateTime StartDate { get; protected set; }

    /// <summary>The last moment of the event.</summary>
    public DateTime EndDate { get; protected set; }
    public string Title { get; private set; } = "";
    public string Welcome { get; private set; } = "";
    public string Instructions { get; private set; } = "";
    public int Entry_MinCompletedPuzzles { get; private set; }
    public int Entry_MinXP { get; private set; }

    public string RevealDescription { get; private set; } = "";
    public byte[]? RevealImage { get; private set; }

    /// <summary>The bonus cards for finishing the event, and those that the player has received, but not used yet.</summary>
    public List<string> Reward { get; private set; } = [];
    public List<string> RewardEarned { get; private set; } = [];

    /// <summary>All bonus cards of the event, whether received and used or not.</summary>
    public IReadOnlyList<string> Prize { get; private set; } = [];

    public bool InProgress { get; protected set; }
    public bool Completed { get; protected set; }
    public byte[]? ProgressData { get; protected set; }
    public bool NeedsSaving { get; private set; }

    /// <summary>Whether the publisher has disabled the event, or moved its start into the future.</summary>
    public bool RemoteKilled { get; private set; }
    public bool RemoteDelayed { get; private set; }

    /// <summary>Whether the event keeps its printed start for players who begin it later. For other kinds, it starts on their first day.</summary>
    protected virtual bool KeepsStart => false;

    public TimeSpan Duration => EndDate - StartDate;

    public bool IsLastDay => EndDate.Date <= Now.Date;

    protected static DateTime Now => GameSaveManager.TimeNow();

    private bool dataIsRead;

    /// <summary>The end in the content. The event can have another one, if the publisher has moved it since.</summary>
    private DateTime printedEnd;

    public void Create(int id, DateTime start, DateTime end, string title, string welcome, string instructions, int entryPuzzles, int entryXP)
    {
        (ID, StartDate, EndDate) = (id, start, end.AddSeconds(-1));
        printedEnd = EndDate;
        Title = title;
        Welcome = welcome;
        Instructions = instructions;
        Entry_MinCompletedPuzzles = entryPuzzles;
        Entry_MinXP = entryXP;
    }

    public bool CanStart(out Error reason)
    {
        var stats = GameSaveManager.Stats;
        reason =
            stats.PuzzlesCompleted < Entry_MinCompletedPuzzles ? Error.Entry_Puzzles_NotMet
            : stats.XP < Entry_MinXP ? Error.Entry_XP_NotMet
            : Error.No_Error;
        return reason == Error.No_Error;
    }

    /// <summary>Starts the event, or continues from the saved progress. The conditions for taking part only apply to the first start.</summary>
    /// <param name="debug">Whether to ignore these conditions, for debugging.</param>
    public bool Commence(out Error reason, bool debug = false)
    {
        if (!CanStart(out reason) && !debug && ProgressData is null || Completed)
            return false;
        if (!TryContinue())
        {
            ProgressData = null;
            if (!Start(out reason))
                return false;
            if (StartDate > Now || !KeepsStart)
                StartDate = Now.Date;
        }
        (InProgress, RemoteDelayed) = (true, false);
        MarkAsDirty();
        SaveProgress();
        return true;
    }

    /// <summary>Reads the event's data from the content, once.</summary>
    public bool GetData()
    {
        if (dataIsRead)
            return true;
        if (PuzzleDataManager.instance?.GetEventData(ID, out var reward, out var data, out var description, out var image) != true)
            return false;
        (RevealDescription, RevealImage) = (description, image);
        Prize = reward.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        // The player has already received the cards of a finished event.
        (Completed ? RewardEarned : Reward).AddRange(Prize);
        return dataIsRead = data is not null && Try("The content", () =>
            {
                DecompactPuzzleData(data);
                return true;
            });
    }

    public void MarkAsDirty() => NeedsSaving = true;

    public void SaveProgress()
    {
        if (!NeedsSaving || !InProgress && !Completed)
            return;
        if (InProgress)
            CompactProgressData();
        GameSaveManager.SaveEventProgress(ID, Completed, StartDate, EndDate, ProgressData, printedEnd);
        NeedsSaving = false;
    }

    /// <summary>Loads the saved progress. If it was saved with a start in the future, the dates in the content are kept.</summary>
    public void LoadProgress(bool completed, DateTime started, DateTime end, byte[]? data)
    {
        (ProgressData, Completed) = (data, completed);
        if (started > Now || started > EndDate || end <= started)
            return;
        (StartDate, EndDate) = (started, end);
    }

    /// <summary>Merges the progress of another computer. True if that has changed anything here.</summary>
    public bool MergeProgress(bool newCompleted, DateTime newStarted, DateTime newEnd, byte[]? newData)
    {
        if (Completed)
            return false;
        if (newCompleted)
        {
            SetCompleted();
            return true;
        }
        var earlier = newStarted < StartDate && newEnd > newStarted;
        // Keep the end, as the other computer may not know yet that the publisher has moved it.
        if (earlier)
            StartDate = newStarted;
        var changed = newData is { Length: > 0 } && Try("Another computer's progress", () => DecompactProgressData(newData));
        if (!changed && !earlier)
            return false;
        MarkAsDirty();
        SaveProgress();
        return true;
    }

    /// <summary>Marks the event as finished on another computer, where its reward was paid.</summary>
    public void SetCompleted()
    {
        if (EventScreen.Open is { } screen && screen.ActiveEvent == this)
            screen.Clicked_Close();
        Remove();
        ProgressData = null;
        InProgress = false;
        Completed = true;
        NeedsSaving = false;
    }

    /// <summary>Finishes the event. That and the bonus cards are saved before anything is shown.</summary>
    public void Complete()
    {
        if (Completed)
            return;
        Completed = true;
        MarkAsDirty();
        SaveProgress();
        GameSaveManager.instance?.ShownMessage(PuzzleEvents.Won(this));
        CollectRewards();
        Analytics.Record_Event_Completed(GetAnalyticsID(), GetDaysPlayed());
    }

    /// <summary>Gives the bonus cards to the player, once.</summary>
    public void CollectRewards()
    {
        foreach (var card in Reward)
            GameSaveManager.rewards.StoreGiftcardReward(card, $"event{ID}");
        if (Reward.Count > 0)
            (Prize, RewardEarned, Reward) = ([.. Reward], Reward, []);
        ScreenTransitions.instance?.screen_HUB?.challenges.UpdateBonusCards(false);
    }

    /// <summary>Adds coins and tokens to the balances at once. The other cards are kept for later.</summary>
    public void UseCurrencyRewards()
    {
        if (!Completed)
            return;
        foreach (
            var card in RewardEarned
                .Where(static card => GameSaveManager.rewards.Holds(card) && BonusCard.Read(card) is { } read && read.Coins + read.Tokens > 0)
                .ToList()
        )
        {
            GameSaveManager.rewards.ActiveGiftcardReward(card);
            RewardEarned.Remove(card);
        }
        ScreenTransitions.instance?.screen_HUB?.challenges.UpdateBonusCards(false);
    }

    /// <summary>Cancels the event within a second. The progress stays saved, in case the event returns.</summary>
    public void Cancel() => RemoteKilled = true;

    /// <summary>Moves, disables or enables the event as the publisher has adjusted it.</summary>
    public void RemotelyAdjusted(RemoteAdjustData? adjustment)
    {
        if (adjustment is null or { Published: 0 })
            return;
        RemoteKilled = adjustment.EventDisabled;
        if (RemoteKilled)
            return;
        var newEnd = adjustment.Start.AddDays(adjustment.Duration).AddSeconds(-1);
        if (adjustment.Start == StartDate.Date && newEnd == EndDate)
            return;
        (StartDate, EndDate, RemoteDelayed) = (adjustment.Start, newEnd, adjustment.Start > Now);
        if (!InProgress)
            return;
        MarkAsDirty();
        SaveProgress();
    }

    // For debugging

    /// <summary>Moves the event so that it can begin. It keeps its duration.</summary>
    public void DebugCommence(int inMins)
    {
        var (begins, length) = (Now.AddMinutes(inMins), Duration);
        (StartDate, EndDate, Completed) = (inMins > 0 ? begins : begins.AddDays(-4), begins + length, false);
    }

    public void DebugAdd(DateTime start, DateTime end, string title) => (StartDate, EndDate, Title) = (start, end.AddSeconds(-1), title);

    /// <summary>Sets the end of the event in minutes from now; 0 has ended it a minute ago.</summary>
    public void Expire(int inMins)
    {
        EndDate = Now.AddMinutes(inMins == 0 ? -1 : inMins);
        MarkAsDirty();
        SaveProgress();
    }

    /// <summary>A line about the event for the developer panel.</summary>
    public virtual string GetDebugData() => Prize.Count > 0 ? $"Pays {string.Join(", ", Prize)}" : "";

    /// <summary>The time left, as "2d 5h" or "07:15:42".</summary>
    public string BuildRemainingText()
    {
        var left = EndDate - Now;
        if (left < TimeSpan.Zero)
            left = TimeSpan.Zero;
        return left.TotalDays >= 1
            ? StringTable.Get("event_left", (int)left.TotalDays, left.Hours)
            : left.ToString(@"hh\:mm\:ss", System.Globalization.CultureInfo.InvariantCulture);
    }

    /// <summary>Says what the player still has to do to take part.</summary>
    public string BuildEntryText()
    {
        var puzzles = Entry_MinCompletedPuzzles - GameSaveManager.Stats.PuzzlesCompleted;
        return puzzles > 0 ? StringTable.Count("event_entry", puzzles) : StringTable.Count("event_entry.points", Entry_MinXP - GameSaveManager.Stats.XP);
    }

    public int GetDaysPlayed() => InProgress ? (int)(Now - StartDate).TotalDays + 1 : 0;

    public string GetAnalyticsID() => $"{ID}:{string.Concat(Title.Where(static letter => letter is not (' ' or '\'' or ',' or '.')))}";

    // Implemented by each kind

    /// <summary>The progress in percent.</summary>
    public abstract int GetPercentageCompleted();

    protected abstract void DecompactPuzzleData(byte[] data);

    /// <summary>Selects the event's puzzles, and creates everything that the player sees.</summary>
    protected abstract bool Start(out Error reason);

    /// <summary>Writes the player's progress, after the number of the kind.</summary>
    protected abstract void WriteProgress(BinaryWriter writer);

    /// <summary>Restores the event from <see cref="ProgressData"/>. False if that doesn't match the event.</summary>
    protected abstract bool DecompactProgressData();

    /// <summary>Merges the progress of another computer. True if that has changed anything here.</summary>
    protected abstract bool DecompactProgressData(byte[] newData);

    /// <summary>Takes over an updated version of the running event from the content.</summary>
    public virtual void EventDataUpdated(PuzzleEvent updatedVersion)
    {
        if (Completed || updatedVersion.Type != Type || !updatedVersion.GetData())
            return;
        (Title, Instructions, Reward) = (updatedVersion.Title, updatedVersion.Instructions, updatedVersion.Reward);
        (RevealDescription, RevealImage) = (updatedVersion.RevealDescription, updatedVersion.RevealImage);
        if (updatedVersion.printedEnd == printedEnd)
            return;
        (printedEnd, EndDate) = (updatedVersion.printedEnd, updatedVersion.EndDate);
        MarkAsDirty();
        SaveProgress();
    }

    public abstract bool IsPuzzleBelongingToEvent(PuzzleType type, int id);

    /// <summary>Called when a puzzle was solved. True if that has won something in this event.</summary>
    public abstract bool PuzzleCompleted(PuzzleType type, int id, out EventTileBase? tile);

    public virtual void IssueChanged(Issue originalIssue, Issue newIssue) { }

    public virtual void Tick() { }

    /// <summary>The instructions in the event's letter, one per line; null for a kind without a letter.</summary>
    public string? NoticeItems => StringTable.FindString($"event_notice.{Type}");

    /// <summary>Welcomes the player when the event begins.</summary>
    public abstract void ShowWelcome();

    /// <summary>Removes the event from all screens.</summary>
    public virtual void Remove() => RemoteKilled = RemoteDelayed = false;

    /// <summary>Writes the player's progress into <see cref="ProgressData"/>.</summary>
    protected void CompactProgressData()
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write((int)Type);
        WriteProgress(writer);
        writer.Flush();
        ProgressData = stream.ToArray();
    }

    /// <summary>Continues from the saved progress. If that is invalid, or no longer matches the content, returns false, and the event starts again.</summary>
    protected bool TryContinue()
    {
        if (ProgressData is not { Length: > 0 } || !GetData())
            return false;
        return Try("The progress", DecompactProgressData);
    }

    private bool Try(string what, Func<bool> read)
    {
        try
        {
            return read();
        }
        catch (Exception exception)
        {
            // Whatever is wrong with an event, the game has to start. Otherwise, it couldn't even receive the correction.
            World.Current.Log.Warn($"{what} of event {ID} can't be read: {exception.Message}");
            return false;
        }
    }
}
