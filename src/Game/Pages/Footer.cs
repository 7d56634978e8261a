namespace Gridwise.Pages;

/// <summary>The footer of a page. It shows the issue's name, the puzzle being played, an event, or a message of the tutorial.
/// During a game, it can show the event's piece to be won.</summary>
public sealed class Footer : Component
{
    private const float TileTime = 5;

    /// <summary>The seconds without input after which the tutorial's message stops pulsing.</summary>
    private const float Patience = 30;

    private static readonly LiveComponent<Footer> Live = new();

    private EventTileBase? activeEventTile;
    private string found = "";
    private bool shown = true;
    private bool playing;
    private bool eventRuns;
    private bool teaching;

    public static Footer? instance => Live.Value;

    // Each fades one part of the footer. Only one part is visible at a time.
    public required Tween issuePanel { get; init; }
    public required Tween activeEventPanel { get; init; }
    public required Tween activePuzzlePanel { get; init; }
    public required Tween tutorialPanel { get; init; }

    /// <summary>The event's piece. It lies above the games, which cover the rest of the footer.</summary>
    public Tween activeEventTilePanel { get; set; } = null!;

    public required Text activeEventTitle { get; init; }

    /// <summary>The place for some of the event's pieces, on the wide sheet.</summary>
    public required Node activeEventPieces { get; init; }

    /// <summary>Leads to the event's card.</summary>
    public required Button toActiveEvent { get; init; }
    public required Text activeEventTilesRemaining { get; init; }
    public required Text activeEventTimeRemaining { get; init; }
    public required Icon activePuzzleIcon { get; init; }
    public required Text activePuzzleType { get; init; }
    public required Text activePuzzleNumber { get; init; }
    public required Icon activePuzzleDifficulty { get; init; }
    public Node activeEventTileLocator { get; set; } = null!;
    public Text activeEventTileMessage { get; set; } = null!;
    public required Text tutorialMessage { get; init; }
    public required cwAutoTeletype tutorialTeletypeMessage { get; init; }
    public required cwAutoWobble tutorialPulseMessage { get; init; }

    public bool ShowingTutorial => teaching;

    /// <summary>Whether there is space for an advert. There is none during the tutorial.</summary>
    public bool CanShowBanners => shown && !teaching;

    /// <summary>Fades the footer in or out. A message of the tutorial stays visible until the tutorial removes it.</summary>
    public void Show(bool show)
    {
        shown = show;
        ShowTop();
    }

    public void ShowActivePuzzle(bool special, PuzzleType puzzleType, int ID, PuzzleDifficulty difficulty)
    {
        activePuzzleIcon.Picture = PuzzleDataManager.GetPuzzleIcon(puzzleType);
        activePuzzleType.Value = PuzzleDataManager.GetPuzzleName(puzzleType);
        activePuzzleNumber.Value = Numbers.OfPuzzle(ID);
        activePuzzleDifficulty.Picture = difficulty switch
        {
            PuzzleDifficulty.Easy => "easy",
            PuzzleDifficulty.Medium => "medium",
            PuzzleDifficulty.Hard => "hard",
            _ => "",
        };
        activePuzzleDifficulty.Node.Active = activePuzzleDifficulty.Picture.Length > 0;
        playing = true;
        ShowTop();
    }

    public void RemoveActivePuzzle()
    {
        playing = false;
        ShowTop();
    }

    /// <summary>Shows a timed event instead of the issue's name.</summary>
    public void ShowActiveEvent(string title, string tilesTitle, string tilesRemaining, string timeRemaining)
    {
        activeEventTitle.Value = title;
        found = $"{tilesTitle} {tilesRemaining}";
        WriteFound();
        ShowActiveEvent_TimeRemaining(timeRemaining);
        eventRuns = true;
        ShowTop();
    }

    /// <summary>Writes the number of pieces found: on one line on the wide sheet, otherwise on two.</summary>
    public void WriteFound() => activeEventTilesRemaining.Value = WideSheet.IsShown ? found.Replace('\n', ' ') : found;

    /// <summary>Shows some of the event's pieces in a row. They are taken from the whole event in reverse order,
    /// so that they don't reveal the beginning of a sentence.</summary>
    public void ShowPieces(PieceEvent held)
    {
        const int most = 4;
        const float side = 116;
        const float step = 124;
        const float tilt = 4;
        activeEventPieces.DestroyChildren();
        var count = Math.Min(most, held.Pieces.Count);
        var pieces = Enumerable.Range(1, count).Select(part => held.Pieces[^(part * held.Pieces.Count / count)]).ToList();
        var left = (activeEventPieces.Rect.Width - (pieces.Count - 1) * step) / 2;
        foreach (var (index, piece) in pieces.Index())
        {
            if (PuzzleEvents.Instance?.MakeTile(held.Type) is not { } tile)
                return;
            tile.Show(held, piece);
            tile.Node.SetParent(activeEventPieces);
            tile.Node.Active = true;
            tile.Rect.Attach(new(0, 0.5f), new(0.5f), new(left + index * step, 0), tile.Rect.Size);
            (tile.Rect.Scale, tile.Rect.Rotation) = (new(side / tile.Rect.Width), index % 2 == 0 ? -tilt : tilt);
        }
    }

    public void ShowActiveEvent_TimeRemaining(string timeRemaining) => activeEventTimeRemaining.Value = timeRemaining;

    public void HideActiveEvent()
    {
        eventRuns = false;
        ShowTop();
    }

    /// <summary>Shows an event's piece for a while, with a text beside it.</summary>
    public void ShowActiveEventTile(EventTileBase tile, string message)
    {
        activeEventTile = tile;
        tile.Node.SetParent(activeEventTileLocator);
        tile.Node.Active = true;
        (tile.Rect.Scale, tile.Rect.Rotation) = (new(activeEventTileLocator.Rect.Width / tile.Rect.Width), 0);
        tile.Rect.Attach(new(0.5f), new(0.5f), default, tile.Rect.Size);
        activeEventTileMessage.Value = message;
        activeEventTilePanel.Node.Active = true;
        activeEventTilePanel.Open();
        activeEventTilePanel.CallLater(activeEventTilePanel.Close, TileTime);
    }

    /// <summary>Returns the piece's tile to its event.</summary>
    public void RemoveActiveEventTile()
    {
        if (activeEventTile is not { } tile)
            return;
        activeEventTile = null;
        tile.Node.Active = false;
        tile.Node.SetParent(null);
        activeEventTilePanel.Close();
    }

    /// <summary>Raised when the tutorial begins or ends.</summary>
    public event Action? TeachingChanged;

    public void ShowTutorial(bool show)
    {
        teaching = show;
        TeachingChanged?.Invoke();
        ShowTop();
    }

    /// <summary>Shows a message of the tutorial. With "pulse", it moves now and then until the player follows it, or is idle for long.</summary>
    public void SetTutorialMessage(string message, bool pulse, float teleTypeDuration)
    {
        StopTimer(pulseTutorialMessage);
        tutorialPulseMessage.Stop();
        tutorialMessage.Value = message;
        tutorialPulseMessage.Node.Active = message.Length > 0;
        tutorialTeletypeMessage.Commence(teleTypeDuration);
        if (pulse)
            StartTimer(pulseTutorialMessage, tutorialTeletypeMessage.Duration + 0.5f, 10);
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        foreach (var panel in Panels)
            panel.Set(panel == Top);
        toActiveEvent.Interactable = false;
    }

    private Tween[] Panels => [issuePanel, activeEventPanel, activePuzzlePanel, tutorialPanel];

    private Tween? Top =>
        teaching ? tutorialPanel
        : !shown ? null
        : playing ? activePuzzlePanel
        : eventRuns ? activeEventPanel
        : issuePanel;

    private void ShowTop()
    {
        toActiveEvent.Interactable = Top == activeEventPanel;
        foreach (var panel in Panels)
        {
            if (panel == Top)
                panel.Open();
            else if (panel.IsOpen)
                panel.Close();
        }
    }

    private void pulseTutorialMessage()
    {
        if (World.Input.IdleSeconds < Patience)
            tutorialPulseMessage.Wobble(0.8f);
    }
}
