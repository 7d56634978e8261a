using System.Collections;

namespace Gridwise.Events;

/// <summary>An event whose pieces lie on puzzles of the special issues. This class selects the puzzles, shows the pieces there, and notices when one is won.
/// Its subclasses define what the pieces are.</summary>
public abstract class PieceEvent : PuzzleEvent
{
    private const int SeedOffset = 12345;
    private const int RegularSizes = 3;

    private static readonly Dictionary<PuzzleType, List<int>> SmallAndRegular = Enum.GetValues<PuzzleType>()
        .ToDictionary(static type => type, static type => Enumerable.Range(0, type == PuzzleType.PictureCross ? RegularSizes + 1 : RegularSizes).ToList());

    private readonly HashSet<(PuzzleType Type, int ID, string Piece)> winners = [];

    /// <summary>The event's card on the home screen.</summary>
    private EventCard? card;

    private bool isOver;

    public List<EventPiece> Pieces { get; protected set; } = [];

    public int PiecesCollected => Pieces.Count(static piece => piece.Collected);

    /// <summary>The picture to show once the event is finished, if there is one.</summary>
    public virtual Texture? Souvenir => null;

    /// <summary>Whether the finished card shows what the player has found out. Then the reward shows it even beside a picture.</summary>
    public virtual bool CardHasResult => false;

    /// <summary>A text about the event's pieces: the one for this kind of event, or else the general one.</summary>
    public string TextOf(string name) => StringTable.FindString($"event_{name}.{Type}") ?? StringTable.Get($"event_{name}");

    /// <summary>Whether a page has a piece that can be won.</summary>
    public bool IsOn(PageDefinition? page) =>
        Pieces.Exists(piece => !piece.Collected && piece.PuzzleLocation is { } place && place.issue?.GetPage(place.page) == page);

    public override int GetPercentageCompleted() => Pieces.Count == 0 ? 0 : PiecesCollected * 100 / Pieces.Count;

    public override bool IsPuzzleBelongingToEvent(PuzzleType type, int id) => Pieces.Exists(piece => piece.IsOn(type, id));

    public override bool PuzzleCompleted(PuzzleType type, int id, out EventTileBase? tile)
    {
        tile = null;
        if (Pieces.Find(piece => piece.IsOn(type, id)) is not { } won)
        {
            BindPieces();
            return false;
        }
        tile = TileOf(won);
        won.Tile = null;
        won.Collected = true;
        winners.Add((type, id, NameOf(won)));
        PieceWon(won);
        BindPieces();
        PuzzleEvents.PiecesHaveChanged();
        MarkAsDirty();
        SaveProgress();
        UpdateCard();
        return true;
    }

    public override void IssueChanged(Issue originalIssue, Issue newIssue)
    {
        foreach (var piece in Pieces)
        {
            if (piece.PuzzleLocation is not { } place || place.issue != originalIssue)
                continue;
            place.issue = newIssue;
            if (newIssue.FindPuzzle(place.type, place.ID, out var page))
                place.page = page;
        }
        UpdatePieces();
    }

    public override void EventDataUpdated(PuzzleEvent updatedVersion)
    {
        base.EventDataUpdated(updatedVersion);
        card?.SetDetails(this);
    }

    public override void Tick() => card?.UpdateRemaining(BuildRemainingText());

    public override void Remove()
    {
        base.Remove();
        foreach (var piece in Pieces)
            TakeOff(piece);
        if (card is not null)
            ScreenTransitions.instance?.screen_HUB?.challenges.RemoveEventSuggestion(card);
        card = null;
        Footer.instance?.HideActiveEvent();
        PuzzleEvents.PiecesHaveChanged();
    }

    /// <summary>Reads the progress of an event that is over, so that the player can be told about it. The event isn't continued.</summary>
    public void LoadProgress()
    {
        if (Pieces.Count > 0)
            return;
        isOver = true;
        TryContinue();
        // The publisher may still prolong the event.
        isOver = false;
    }

    /// <summary>Restores a finished event to show it again. False if there is nothing to show, or the content no longer includes it.</summary>
    public virtual bool Remember() => false;

    /// <summary>The small tile of a piece, created when first needed.</summary>
    public EventTileBase? TileOf(EventPiece piece)
    {
        if (piece.Tile is { Destroyed: false } made)
            return made;
        piece.Tile = PuzzleEvents.Instance?.MakeTile(Type);
        piece.Tile?.Show(this, piece);
        return piece.Tile;
    }

    /// <summary>Creates a card that shows the current progress, for the home screen or with a reward.</summary>
    public EventCard? MakeCard()
    {
        if (PuzzleEvents.Instance?.MakeCard(Type) is not { } made)
            return null;
        made.SetDetails(this);
        made.UpdateRemaining(BuildRemainingText());
        return made;
    }

    public void UpdateCard() => card?.ShowProgress();

    /// <summary>Updates the pieces after another computer has won some. The others may have to move to new puzzles.</summary>
    public void UpdatePieces()
    {
        BindPieces();
        PuzzleEvents.PiecesHaveChanged();
        UpdateCard();
    }

    // Implemented by each kind

    /// <summary>Called after a piece was won and marked as collected.
    /// If that finishes the event, the kind has to call <see cref="PuzzleEvent.Complete"/>.</summary>
    protected abstract void PieceWon(EventPiece piece);

    /// <summary>Makes the card show the event as it was before the new piece.</summary>
    public virtual void PrepareReveal(EventCard onCard) { }

    /// <summary>Shows how the new piece joins the others, on the card beside the reward, and then calls back.</summary>
    public abstract void DoRevealAnimation(EventCard onCard, Action onDone);

    /// <summary>Called when the reward is shown. A kind can show its finished event once more, above the reward.</summary>
    public virtual void ShowingReveal() { }

    /// <summary>Called by the card's button. Opens the event's own screen, or leads to the puzzles if there is none.</summary>
    public virtual void Play() => FindPieces();

    /// <summary>Opens the special issues, whose covers show where the pieces are.</summary>
    public void FindPieces() =>
        ScreenTransitions.instance?.screen_HUB?.specialIssues.ShowShelfOf([
            .. Pieces.Where(static piece => !piece.Collected).Select(static piece => piece.PuzzleLocation?.issue).OfType<Issue>(),
        ]);

    // Helpers for the kinds

    /// <summary>Welcomes the player to the event. The button of the popup leads to the pieces.</summary>
    protected void Greet(string line)
    {
        if (PopupController.Instance?.ShowEvent_WelcomePhrase(Title, line, Instructions, BuildRemainingText()) is { } greeting)
            PuzzleEvents.Instance?.Run(LeadToPieces());

        IEnumerator LeadToPieces()
        {
            yield return greeting.NextAnswer();
            if (greeting.Answer != PopupButton.Continue)
                yield break;
            // Otherwise the pages of the issue that the player comes from would open over the shelves.
            ScreenTransitions.instance?.screen_HUB?.ClearDefaultIssue();
            ScreenTransitions.instance?.GoHome(HUBMode.Specials);
            yield return Wait.While(GameState.IsSwitching);
            if (GameState.currentState == GameState.STATE.ShowingHUB)
                FindPieces();
        }
    }

    /// <summary>Creates the pieces and puts them on puzzles. Returns false, with the reason, if there are too few puzzles.
    /// The time left doesn't matter, as the card shows it.</summary>
    protected bool MakePieces(int count, out Error reason)
    {
        winners.Clear();
        Pieces = [.. Enumerable.Range(0, count).Select(MakePiece)];
        reason =
            count == 0 ? Error.Building_Error
            : BindPieces() ? Error.No_Error
            : Error.Insufficient_Puzzles_Available;
        if (reason == Error.No_Error)
            ShowCard();
        return reason == Error.No_Error;
    }

    /// <summary>The number of pieces released so far, including those won. The others aren't on any puzzle yet.</summary>
    protected virtual int PiecesOut => Pieces.Count;

    protected virtual EventPiece MakePiece(int index) => new(index);

    /// <summary>Reads the last parts of a record. If it ends too early or is damaged there, all that was read before counts.</summary>
    protected void ReadRest(Action read)
    {
        try
        {
            read();
        }
        catch (Exception exception)
        {
            World.Current.Log.Warn($"The end of a record of event {ID} can't be read: {exception.Message}");
        }
    }

    /// <summary>Called after the pieces were read from a save. Moves pieces whose puzzles are gone.</summary>
    protected void PiecesAreRead()
    {
        if (isOver)
            return;
        BindPieces();
        ShowCard();
    }

    /// <summary>Marks a piece as won without showing that, as it was won earlier or on another computer.</summary>
    protected static void Collect(EventPiece piece)
    {
        piece.Collected = true;
        TakeOff(piece);
    }

    /// <summary>The text that distinguishes a won piece from others won by the same puzzle, if pieces differ.</summary>
    protected virtual string NameOf(EventPiece piece) => "";

    /// <summary>Writes which puzzles have won pieces. This must be the last part of a record, as older versions don't read it.</summary>
    protected void WriteWinners(BinaryWriter writer)
    {
        writer.Write((ushort)winners.Count);
        foreach (var (type, id, piece) in winners)
        {
            writer.Write((ushort)type);
            writer.Write(id);
            writer.Write(piece);
        }
    }

    /// <summary>Merges the list of puzzles that have won pieces. Returns the pieces won by puzzles that weren't in the list here.</summary>
    protected List<string> TakeWinners(BinaryReader reader)
    {
        if (reader.BaseStream.Position == reader.BaseStream.Length)
            return [];
        // Read all before adding any, as a damaged list doesn't count.
        var others = Enumerable
            .Range(0, reader.ReadUInt16())
            .Select(_ => (Type: (PuzzleType)reader.ReadUInt16(), ID: reader.ReadInt32(), Piece: reader.ReadString()))
            .ToArray();
        return [.. others.Where(winners.Add).Select(static winner => winner.Piece)];
    }

    /// <summary>Writes the puzzle on which a piece lies.</summary>
    protected static void WritePlace(BinaryWriter writer, FoundPuzzleLocation? place)
    {
        var known = place is { issue: not null };
        writer.Write((ushort)(known ? (int)place!.type | (place.awarded ? 0x8000 : 0) : 0));
        writer.Write(known ? place!.ID : 0);
        writer.Write(known ? place!.issue!.dbID : 0);
        writer.Write((ushort)(known ? place!.page : 0));
    }

    protected static FoundPuzzleLocation? ReadPlace(BinaryReader reader)
    {
        var (type, id, issue, page) = (reader.ReadUInt16(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadUInt16());
        return type == 0
            ? null
            : new()
            {
                type = (PuzzleType)(type & 0x7FFF),
                awarded = (type & 0x8000) != 0,
                ID = id,
                issue = PuzzleDataManager.instance?.GetIssueUsingDBID(issue),
                page = page,
            };
    }

    /// <summary>Puts every open piece on a puzzle that can be played.
    /// False if no puzzle is free yet, or if there are too few, even with those of issues that will unlock later.</summary>
    protected bool BindPieces()
    {
        var open = Pieces.Where(static piece => !piece.Collected).Take(PiecesOut - PiecesCollected).ToList();
        // A puzzle has at most one piece, whichever event that belongs to. Events begun on different computers may have chosen the same puzzle.
        var others = PuzzleEvents.OpenPieces.Where(other => other.Event != this).Select(static other => other.Piece).ToList();
        foreach (var piece in open)
        {
            if (piece.PuzzleLocation is not { } place || CanBeWon(place) && !others.Exists(other => other.IsOn(place.type, place.ID)))
                continue;
            piece.PuzzleLocation = null;
            TakeOff(piece);
        }
        var loose = open.FindAll(static piece => piece.PuzzleLocation is null);
        if (loose.Count == 0)
            return true;
        var taken = Pieces
            .Concat(others)
            .Where(static piece => piece.PuzzleLocation is not null)
            .Select(static piece => (piece.PuzzleLocation!.type, piece.PuzzleLocation.ID))
            .ToList();
        if (SelectPuzzles(loose.Count, taken) is not { } places)
            return false;
        foreach (var (piece, place) in loose.Zip(places))
            piece.PuzzleLocation = place;
        // After a restart, other puzzles would be chosen if the player has begun these.
        MarkAsDirty();
        SaveProgress();
        PuzzleEvents.PiecesHaveChanged();
        return places.Count > 0;
    }

    private static void TakeOff(EventPiece piece)
    {
        piece.Tile?.RemoveFromScene(true);
        piece.Tile = null;
    }

    private static bool CanBeWon(FoundPuzzleLocation place) =>
        place.issue is { Locked: false } issue
        && issue.FindPuzzle(place.type, place.ID, out _)
        && !GameSaveManager.IsIssueHidden(issue.dbID)
        && !GameSaveManager.IsPuzzleHidden(place.type, place.ID)
        && (place.awarded || !PuzzleDataManager.instance!.IsPuzzleAwarded(place.type, place.ID, out var inProgress) || inProgress);

    /// <summary>Selects random puzzles. Those already solved are only used if there are too few others.
    /// The result is the same on all computers with the same progress. Null if there will never be enough.</summary>
    private List<FoundPuzzleLocation>? SelectPuzzles(int requiredPuzzles, List<(PuzzleType, int)> dontSelect)
    {
        if (ManageIssues.instance?.ObtainAvailablePuzzles(false, dontSelect, SmallAndRegular) is not { } available)
            return null;
        var random = new SeededRandom(ID + SeedOffset);
        var chosen = new List<FoundPuzzleLocation>();
        Draw(available.unplayed);
        Draw(available.inprogress);
        var later = available.locked_unplayed.Count + available.locked_inprogress.Count;
        if (chosen.Count + later < requiredPuzzles)
            Draw(available.already_played);
        return chosen.Count + later >= requiredPuzzles ? chosen : null;

        void Draw(List<FoundPuzzleLocation> from)
        {
            while (chosen.Count < requiredPuzzles && from.Count > 0)
            {
                var index = random.Next(from.Count);
                chosen.Add(from[index]);
                from.RemoveAt(index);
            }
        }
    }

    private void ShowCard()
    {
        if (card is not null || MakeCard() is not { } made)
            return;
        card = made;
        ScreenTransitions.instance?.screen_HUB?.challenges.AddEventSuggestion(made);
    }
}
