namespace Gridwise.Events;

/// <summary>A timed event: when it is held, who may take part, how far the player is, and what it pays. Each kind adds what it is about.</summary>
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

    /// <summary>What a finished event adds to the player's points.</summary>
    public const int RavellyPoints = 150;

    public int ID { get; private set; }
    public abstract PuzzleEventType Type { get; }
    public DateTime StartDate { get; protected set; }

    /// <summary>The last moment that belongs to it.</summary>
    public DateTime EndDate { get; protected set; }
    public string Title { get; private set; } = "";
    public string Welcome { get; private set; } = "";
    public string Instructions { get; private set; } = "";
    public int Entry_MinCompletedPuzzles { get; private set; }
    public int Entry_MinXP { get; private set; }

    public string RevealDescription { get; private set; } = "";
    public byte[]? RevealImage { get; private set; }

    /// <summary>The bonus cards that wait for whoever finishes it, and those that were handed out and not used yet.</summary>
    public List<string> Reward { get; private set; } = [];
    public List<string> RewardEarned { get; private set; } = [];

    /// <summary>All that it brings, whatever has become of it.</summary>
    public IReadOnlyList<string> Prize { get; private set; } = [];

    public bool InProgress { get; protected set; }
    public bool Completed { get; protected set; }
    public byte[]? ProgressData { get; protected set; }
    public bool NeedsSaving { get; private set; }

    /// <summary>An adjustment has switched it off, or moved its start into the future.</summary>
    public bool RemoteKilled { get; private set; }
    public bool RemoteDelayed { get; private set; }

    public TimeSpan Duration => EndDate - StartDate;

    public bool IsLastDay => EndDate.Date <= Now.Date;

    protected static DateTime Now => GameSaveManager.TimeNow();

    private bool dataIsRead;

    public void Create(int id, DateTime start, DateTime end, string title, string welcome, string instructions, int entryPuzzles, int entryXP)
    {
        (ID, StartDate, EndDate) = (id, start, end.AddSeconds(-1));
        (Title, Welcome, Instructions, Entry_MinCompletedPuzzles, Entry_MinXP) = (title, welcome, instructions, entryPuzzles, entryXP);
    }

    public bool CanStart(out Error reason)
    {
        var stats = GameSaveManager.Stats;
        reason = stats.PuzzlesCompleted < Entry_MinCompletedPuzzles ? Error.Entry_Puzzles_NotMet : stats.XP < Entry_MinXP ? Error.Entry_XP_NotMet : Error.No_Error;
        return reason == Error.No_Error;
    }

    /// <summary>Begins, or goes on from the saved progress. The conditions for taking part only count the first time.</summary>
    /// <param name="debug">For those who build the game: it begins for everybody.</param>
    public bool Commence(out Error reason, bool debug = false)
    {
        if (!CanStart(out reason) && !debug && ProgressData is null || Completed) return false;
        if (!GoOn())
        {
            ProgressData = null;
            if (!Start(out reason)) return false;
            StartDate = Now.Date;
        }
        (InProgress, RemoteDelayed) = (true, false);
        MarkAsDirty();
        SaveProgress();
        return true;
    }

    /// <summary>Reads what the content keeps for the event, once.</summary>
    public bool GetData()
    {
        if (dataIsRead) return true;
        if (PuzzleDataManager.instance?.GetEventData(ID, out var reward, out var data, out var description, out var image) != true) return false;
        (RevealDescription, RevealImage) = (description, image);
        Prize = reward.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        // A finished event has handed its cards out.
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
        if (!NeedsSaving || !InProgress && !Completed) return;
        if (InProgress) CompactProgressData();
        GameSaveManager.SaveEventProgress(ID, Completed, StartDate, EndDate, ProgressData);
        NeedsSaving = false;
    }

    /// <summary>Takes what the save knows. Progress from a time to come keeps the dates of the content.</summary>
    public void LoadProgress(bool completed, DateTime started, DateTime end, byte[]? data)
    {
        (ProgressData, Completed) = (data, completed);
        if (started > Now || started > EndDate || end <= started) return;
        (StartDate, EndDate) = (started, end);
    }

    /// <summary>Another computer has gone on with it; true when that brought something new here.</summary>
    public bool MergeProgress(bool newCompleted, DateTime newStarted, DateTime newEnd, byte[]? newData)
    {
        if (Completed) return false;
        if (newCompleted)
        {
            SetCompleted();
            return true;
        }
        var earlier = newStarted < StartDate && newEnd > newStarted;
        if (earlier) (StartDate, EndDate) = (newStarted, newEnd);
        var changed = newData is { Length: > 0 } && Try("Another computer's progress", () => DecompactProgressData(newData));
        if (!changed && !earlier) return false;
        MarkAsDirty();
        SaveProgress();
        return true;
    }

    /// <summary>It was finished elsewhere, where its reward was paid.</summary>
    public void SetCompleted()
    {
        if (EventScreen.Open is { } screen && screen.ActiveEvent == this) screen.Clicked_Close();
        Remove();
        (ProgressData, InProgress, Completed, NeedsSaving) = (null, false, true, false);
    }

    /// <summary>The player has finished it: that, and its cards, are in the save before anything is shown.</summary>
    public void Complete()
    {
        if (Completed) return;
        Completed = true;
        MarkAsDirty();
        SaveProgress();
        GameSaveManager.instance?.ShownMessage(PuzzleEvents.Won(this));
        CollectRewards();
        Analytics.Record_Event_Completed(GetAnalyticsID(), GetDaysPlayed());
    }

    /// <summary>Hands the cards to the player, once.</summary>
    public void CollectRewards()
    {
        foreach (var card in Reward) GameSaveManager.rewards.StoreGiftcardReward(card, $"event{ID}");
        if (Reward.Count > 0) (Prize, RewardEarned, Reward) = ([.. Reward], Reward, []);
        ScreenTransitions.instance?.screen_HUB?.challenges.UpdateBonusCards(false);
    }

    /// <summary>Coins and tokens go straight to the purse; the other cards wait for their moment.</summary>
    public void UseCurrencyRewards()
    {
        if (!Completed) return;
        foreach (var card in RewardEarned.Where(static card => GameSaveManager.rewards.Holds(card) && BonusCard.Read(card) is { } read && read.Coins + read.Tokens > 0).ToList())
        {
            GameSaveManager.rewards.ActiveGiftcardReward(card);
            RewardEarned.Remove(card);
        }
        ScreenTransitions.instance?.screen_HUB?.challenges.UpdateBonusCards(false);
    }

    /// <summary>Ends the event within a second. The player's progress stays saved, in case it is held after all.</summary>
    public void CallOff() => RemoteKilled = true;

    /// <summary>Moves, stops or revives the event as its makers say.</summary>
    public void RemotelyAdjusted(RemoteAdjustData? adjustment)
    {
        if (adjustment is null or { Published: 0 }) return;
        RemoteKilled = adjustment.EventDisabled;
        if (RemoteKilled) return;
        var newEnd = adjustment.Start.AddDays(adjustment.Duration).AddSeconds(-1);
        if (adjustment.Start == StartDate.Date && newEnd == EndDate) return;
        (StartDate, EndDate, RemoteDelayed) = (adjustment.Start, newEnd, adjustment.Start > Now);
        if (!InProgress) return;
        MarkAsDirty();
        SaveProgress();
    }

    // For those who build the game

    /// <summary>Lays it so that it can begin, with its own length from then on.</summary>
    public void DebugCommence(int inMins)
    {
        var (begins, length) = (Now.AddMinutes(inMins), Duration);
        (StartDate, EndDate, Completed) = (inMins > 0 ? begins : begins.AddDays(-4), begins + length, false);
    }

    public void DebugAdd(DateTime start, DateTime end, string title) => (StartDate, EndDate, Title) = (start, end.AddSeconds(-1), title);

    /// <summary>It ends then, or has ended a minute ago.</summary>
    public void Expire(int inMins)
    {
        EndDate = Now.AddMinutes(inMins == 0 ? -1 : inMins);
        MarkAsDirty();
        SaveProgress();
    }

    /// <summary>What it is about, in a line.</summary>
    public virtual string GetDebugData() => Prize.Count > 0 ? $"Pays {string.Join(", ", Prize)}" : "";

    /// <summary>The time left, as "2d 5h" or "07:15:42".</summary>
    public string BuildRemainingText()
    {
        var left = EndDate - Now;
        if (left < TimeSpan.Zero) left = TimeSpan.Zero;
        return left.TotalDays >= 1 ? $"{(int)left.TotalDays}d {left.Hours}h" : left.ToString(@"hh\:mm\:ss", System.Globalization.CultureInfo.InvariantCulture);
    }

    public int GetDaysPlayed() => InProgress ? (int)(Now - StartDate).TotalDays + 1 : 0;

    public string GetAnalyticsID() => $"{ID}:{string.Concat(Title.Where(static letter => letter is not (' ' or '\'' or ',' or '.')))}";

    // What each kind adds

    /// <summary>0 to 100.</summary>
    public abstract int GetPercentageCompleted();

    protected abstract void DecompactPuzzleData(byte[] data);

    /// <summary>Chooses its puzzles and builds all that the player sees of it.</summary>
    protected abstract bool Start(out Error reason);

    /// <summary>Writes the player's progress, behind the number of the kind.</summary>
    protected abstract void WriteProgress(BinaryWriter writer);

    /// <summary>Rebuilds the event from <see cref="ProgressData"/>; false when that doesn't fit it.</summary>
    protected abstract bool DecompactProgressData();

    /// <summary>Takes in another computer's progress; true when it brought something new.</summary>
    protected abstract bool DecompactProgressData(byte[] newData);

    /// <summary>The content brings a new version of the running event.</summary>
    public virtual void EventDataUpdated(PuzzleEvent updatedVersion)
    {
        if (Completed || updatedVersion.Type != Type || !updatedVersion.GetData()) return;
        (Title, Instructions, Reward) = (updatedVersion.Title, updatedVersion.Instructions, updatedVersion.Reward);
        (RevealDescription, RevealImage) = (updatedVersion.RevealDescription, updatedVersion.RevealImage);
        if (updatedVersion.Duration != Duration && StartDate.Date == updatedVersion.StartDate.Date) EndDate = StartDate + updatedVersion.Duration;
    }

    public abstract bool IsPuzzleBelongingToEvent(PuzzleType type, int id);

    /// <summary>A puzzle was solved; true when it won something here.</summary>
    public abstract bool PuzzleCompleted(PuzzleType type, int id, out EventTileBase? tile);

    public virtual void IssueChanged(Issue originalIssue, Issue newIssue) { }

    public virtual void Tick() { }

    public virtual void DayHasChanged() { }

    /// <summary>What its notice asks to do, a line each; null for an event that comes without one.</summary>
    public string? NoticeItems => StringTable.FindString($"event_notice.{Type}");

    /// <summary>Shows what it is about, when it begins.</summary>
    public abstract void ShowWelcome();

    /// <summary>Takes it off all screens.</summary>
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

    /// <summary>Progress that can't be read or no longer fits the content is given up, and the event starts afresh.</summary>
    protected bool GoOn()
    {
        if (ProgressData is not { Length: > 0 } || !GetData()) return false;
        return Try("The progress", DecompactProgressData);
    }

    private bool Try(string what, Func<bool> read)
    {
        try
        {
            return read();
        }
        catch (Exception exception) when (exception is IOException or ArgumentException or FormatException or InvalidOperationException)
        {
            World.Current.Log.Warn($"{what} of event {ID} can't be read: {exception.Message}");
            return false;
        }
    }
}
