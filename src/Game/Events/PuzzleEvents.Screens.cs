namespace Gridwise.Events;

/// <summary>Shows the events on pages, in games and with the reward.</summary>
public sealed partial class PuzzleEvents
{
    /// <summary>The start of the preferences keys for the titles of events that the content no longer includes, until the player has been told.
    /// An event's number follows.</summary>
    private const string CancelledKey = "EventCancelled.";

    private static readonly TimeSpan StaleNews = TimeSpan.FromDays(7);

    private readonly Queue<PuzzleEvent> toAnnounce = [];
    private PieceEvent? inFoot;
    private bool endsToTell;

    /// <summary>Whether a piece was won that its event hasn't shown yet.</summary>
    public bool AnyEventsNeedUpdating => needUpdating.Count > 0;

    /// <summary>All pieces that can still be won.</summary>
    public static IEnumerable<(PieceEvent Event, EventPiece Piece)> OpenPieces =>
        Instance is { } manager
            ? manager.active.OfType<PieceEvent>().SelectMany(static held => held.Pieces.Where(static piece => !piece.Collected).Select(piece => (held, piece)))
            : [];

    public static bool IsPuzzleBelongingToEvent(PuzzleType type, int id) => Instance?.active.Exists(held => held.IsPuzzleBelongingToEvent(type, id)) == true;

    public static void IssueChanged(Issue originalIssue, Issue newIssue) => ForEach(held => held.IssueChanged(originalIssue, newIssue));

    /// <summary>Moves the pieces that lie on puzzles that were hidden, or solved by the publisher or on another computer.</summary>
    public static void PuzzlesGone() => ForEach(static held => (held as PieceEvent)?.UpdatePieces());

    /// <summary>The pieces that can be won from an issue, for its cover.</summary>
    public static List<(PieceEvent Event, EventPiece Piece)> PiecesIn(Issue issue) => [.. OpenPieces.Where(open => open.Piece.PuzzleLocation?.issue == issue)];

    /// <summary>The pieces that can be won on one page, for the popup that selects a page.</summary>
    public static List<(PieceEvent Event, EventPiece Piece)> PiecesOn(Issue issue, int page) =>
        [.. PiecesIn(issue).Where(open => open.Piece.PuzzleLocation!.page == page)];

    public static void ShowingIssue_Page(Issue issue, DailyPage page) => ShowPieces(page);

    public static void ShowingSpecialIssue_Page(Issue issue, DailyPage page) => ShowPieces(page);

    public static void ShowingPage_Panel(Puzzle_Panel panel)
    {
        foreach (var (held, piece) in OpenPieces)
            if (piece.IsOn(panel.PuzzleType, panel.PuzzleID) && held.TileOf(piece) is { } tile)
                panel.SetEventTile(tile);
    }

    public static void ShowPageEvent()
    {
        // In the footer, prefer an event with a piece on this page, and then the one that ends first.
        if (
            Instance is not { } manager
            || manager.active.OfType<PieceEvent>().MinBy(static held => (!held.IsOn(DailyPageScreen.ActivePage), held.EndDate)) is not { } held
        )
            return;
        if (manager.inFoot != held)
            Footer.instance?.ShowPieces(held);
        manager.inFoot = held;
        Footer.instance?.ShowActiveEvent(
            Text.Escape(held.Title),
            held.TextOf("collected"),
            $"{held.PiecesCollected}/{held.Pieces.Count}",
            held.BuildRemainingText()
        );
    }

    public static void PlayingPuzzleVisible(PuzzleType type, int id)
    {
        foreach (var (held, piece) in OpenPieces)
            if (piece.IsOn(type, id) && held.TileOf(piece) is { } tile)
                Footer.instance?.ShowActiveEventTile(tile, held.TextOf("complete"));
    }

    public static void ExitingPuzzle() => Footer.instance?.RemoveActiveEventTile();

    /// <summary>Called when a puzzle was solved. If that wins a piece, returns its tile for the reward; the event's card shows it afterwards.</summary>
    public EventTileBase? ShowingPuzzleCompleted(PuzzleType type, int id)
    {
        foreach (var held in active.OfType<PieceEvent>().ToArray())
        {
            if (!held.PuzzleCompleted(type, id, out var tile))
                continue;
            if (!needUpdating.Contains(held))
                needUpdating.Add(held);
            return tile;
        }
        return null;
    }

    /// <summary>Shows how the new pieces join their events, one after the other, and then calls back.</summary>
    public void ShowUpdates(Action onDone)
    {
        if (needUpdating.Count == 0)
        {
            onDone();
            return;
        }
        var held = needUpdating[0];
        needUpdating.RemoveAt(0);
        Updated.Show(held, () => ShowUpdates(onDone));
    }

    /// <summary>Welcomes the player to the events that have begun, once no other popup is open.</summary>
    private Wait? ShowAnnouncements()
    {
        if (GameState.currentState == GameState.STATE.ShowingHUB && TellOfEnd())
            return Wait.While(static () => Layers.AwaitAnswer);
        while (toAnnounce.TryDequeue(out var next))
        {
            if (!active.Contains(next))
                continue;
            next.ShowWelcome();
            GameSaveManager.instance?.ShownMessage(Greeted(next));
            return Wait.While(static () => Layers.AwaitAnswer);
        }
        return null;
    }

    /// <summary>Shows a reward that wasn't collected, because two computers finished the event together, or the game was closed too soon.
    /// Also tells players who took part that an event is over or was cancelled.</summary>
    private bool TellOfEnd()
    {
        while (endsToTell)
        {
            if (expired.OfType<PieceEvent>().FirstOrDefault(IsUntold) is not { } ended)
            {
                endsToTell = false;
                break;
            }
            settled.Add(ended.ID);
            ended.LoadProgress();
            if (ended.Completed)
            {
                ended.UseCurrencyRewards();
                Updated.ShowReward(ended);
                return true;
            }
            GameSaveManager.instance?.ShownMessage(Told(ended));
            World.Preferences.Delete(CancelledKey + ended.ID);
            if (ended.PiecesCollected == 0)
                continue;
            PopupController.Instance?.ShowMessage(
                ended.Title,
                StringTable.Get(ended.EndDate < GameSaveManager.TimeNow() ? "event_over" : "event_off", ended.PiecesCollected, ended.Pieces.Count)
            );
            return true;
        }
        return false;
    }

    private bool IsUntold(PieceEvent ended) =>
        !settled.Contains(ended.ID)
        && !GameSaveManager.HasShownMessage(Told(ended))
        && (
            ended.Completed
                ? GameSaveManager.HasShownMessage(Won(ended))
                : ended.ProgressData is { Length: > 0 } && ended.EndDate > GameSaveManager.TimeNow() - StaleNews
        );

    private static string Told(PuzzleEvent ended) => $"EVENT_{(ended.Completed ? "COLLECTED" : "OVER")}_{ended.ID}";

    /// <summary>The name under which the save remembers that an event's reward has yet to be shown.</summary>
    public static string Won(PuzzleEvent finished) => $"EVENT_WON_{finished.ID}";

    private static string Announced(PuzzleEvent begun) => $"EVENT_{begun.ID}";

    private static string Greeted(PuzzleEvent begun) => $"EVENT_GREETED_{begun.ID}";

    /// <summary>Adds the event's letter at once. The popup waits until the player is at home, if necessary until after a restart.</summary>
    private void Announce(PuzzleEvent begun)
    {
        if (!GameSaveManager.HasShownMessage(Greeted(begun)))
            toAnnounce.Enqueue(begun);
        if (GameSaveManager.HasShownMessage(Announced(begun)))
            return;
        if (begun.NoticeItems is { } items && ScreenTransitions.instance?.notices is { } notices)
            EventNotice.Add(notices, begun.ID, begun.Title, begun.EndDate, items);
        GameSaveManager.instance?.ShownMessage(Announced(begun));
    }

    /// <summary>Deletes the letter of an event that the publisher has moved into the future or called off. If it begins again, it is announced again.</summary>
    private static void ForgetAnnouncement(PuzzleEvent moved)
    {
        if (ScreenTransitions.instance?.notices is { } notices)
            EventNotice.Remove(notices, moved.ID);
        GameSaveManager.instance?.RemoveShownMessage(Announced(moved));
        GameSaveManager.instance?.RemoveShownMessage(Greeted(moved));
    }

    private static void ShowPieces(DailyPage page)
    {
        if (page.ActivePage is not { } shown)
            return;
        foreach (var (held, piece) in OpenPieces)
            if (
                piece.PuzzleLocation is { } place
                && place.issue == page.ActiveIssue
                && page.ActiveIssue?.GetPage(place.page) == shown
                && held.TileOf(piece) is { } tile
            )
                page.SetEventTile(place.type, place.ID, tile);
        ShowPageEvent();
    }
}
