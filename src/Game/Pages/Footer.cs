namespace Gridwise.Pages;

/// <summary>What the foot of a page says: the issue's name, the puzzle that is played, an event, or the tutorial's message. Over a game it tells which piece of an event can be won.</summary>
public sealed class Footer : Component
{
    private const float TileTime = 5;

    /// <summary>Whoever hasn't touched anything for so many seconds has seen the tutorial's message three times, or isn't there.</summary>
    private const float Patience = 30;

    private static readonly LiveComponent<Footer> Live = new();

    private EventTileBase? activeEventTile;
    private string found = "";
    private bool shown = true, playing, eventRuns, teaching;

    public static Footer? instance => Live.Value;

    // Each fades its part in and out; one shows at a time.
    public required Tween issuePanel { get; init; }
    public required Tween activeEventPanel { get; init; }
    public required Tween activePuzzlePanel { get; init; }
    public required Tween tutorialPanel { get; init; }

    /// <summary>Lies above the games, which cover the foot.</summary>
    public Tween activeEventTilePanel { get; set; } = null!;

    public required Text activeEventTitle { get; init; }

    /// <summary>Room for some of the event's pieces, on the wide sheet's card.</summary>
    public required Node activeEventPieces { get; init; }

    /// <summary>Leads to all that there is to see of the event.</summary>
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

    /// <summary>A page makes no room for an advert while it teaches.</summary>
    public bool CanShowBanners => shown && !teaching;

    /// <summary>Fades all of it in or out. The tutorial's message stays until the tutorial takes it away.</summary>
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

    /// <summary>Names a timed event in place of the issue.</summary>
    public void ShowActiveEvent(string title, string tilesTitle, string tilesRemaining, string timeRemaining)
    {
        activeEventTitle.Value = title;
        found = $"{tilesTitle} {tilesRemaining}";
        WriteFound();
        ShowActiveEvent_TimeRemaining(timeRemaining);
        eventRuns = true;
        ShowTop();
    }

    /// <summary>How many pieces were found stands in two lines beside the title, or in one below it.</summary>
    public void WriteFound() => activeEventTilesRemaining.Value = WideSheet.IsShown ? found.Replace('\n', ' ') : found;

    /// <summary>Lays some pieces of the event in a row. They are from all over it and go backwards, so that nobody reads how its sentence begins.</summary>
    public void ShowPieces(PieceEvent held)
    {
        const int most = 4;
        const float side = 116, step = 124, tilt = 4;
        activeEventPieces.DestroyChildren();
        var count = Math.Min(most, held.Pieces.Count);
        var pieces = Enumerable.Range(1, count).Select(part => held.Pieces[^(part * held.Pieces.Count / count)]).ToList();
        var left = (activeEventPieces.Rect.Width - (pieces.Count - 1) * step) / 2;
        foreach (var (index, piece) in pieces.Index())
        {
            if (PuzzleEvents.Instance?.MakeTile(held.Type) is not { } tile) return;
            tile.Show(held, piece);
            tile.Node.SetParent(activeEventPieces);
            tile.Node.Active = true;
            tile.Rect.Hang(new(0, 0.5f), new(0.5f), new(left + index * step, 0), tile.Rect.Size);
            (tile.Rect.Scale, tile.Rect.Rotation) = (new(side / tile.Rect.Width), index % 2 == 0 ? -tilt : tilt);
        }
    }

    public void ShowActiveEvent_TimeRemaining(string timeRemaining) => activeEventTimeRemaining.Value = timeRemaining;

    public void HideActiveEvent()
    {
        eventRuns = false;
        ShowTop();
    }

    /// <summary>Shows an event's piece for a while, with words beside it.</summary>
    public void ShowActiveEventTile(EventTileBase tile, string message)
    {
        activeEventTile = tile;
        tile.Node.SetParent(activeEventTileLocator);
        tile.Node.Active = true;
        (tile.Rect.Scale, tile.Rect.Rotation) = (new(activeEventTileLocator.Rect.Width / tile.Rect.Width), 0);
        tile.Rect.Hang(new(0.5f), new(0.5f), default, tile.Rect.Size);
        activeEventTileMessage.Value = message;
        activeEventTilePanel.Node.Active = true;
        activeEventTilePanel.Open();
        activeEventTilePanel.CallLater(activeEventTilePanel.Close, TileTime);
    }

    /// <summary>Gives the piece back to its event.</summary>
    public void RemoveActiveEventTile()
    {
        if (activeEventTile is not { } tile) return;
        activeEventTile = null;
        tile.Node.Active = false;
        tile.Node.SetParent(null);
        activeEventTilePanel.Close();
    }

    /// <summary>The tutorial has begun or ended.</summary>
    public event Action? TeachingChanged;

    public void ShowTutorial(bool show)
    {
        teaching = show;
        TeachingChanged?.Invoke();
        ShowTop();
    }

    /// <summary>Writes the tutorial's next words; with pulse they stir now and then until they are followed, as long as somebody is there.</summary>
    public void SetTutorialMessage(string message, bool pulse, float teleTypeDuration)
    {
        StopTimer(pulseTutorialMessage);
        tutorialPulseMessage.Stop();
        tutorialMessage.Value = message;
        tutorialPulseMessage.Node.Active = message.Length > 0;
        tutorialTeletypeMessage.Commence(teleTypeDuration);
        if (pulse) StartTimer(pulseTutorialMessage, tutorialTeletypeMessage.Duration + 0.5f, 10);
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        foreach (var panel in Panels) panel.Set(panel == Top);
        toActiveEvent.Interactable = false;
    }

    private Tween[] Panels => [issuePanel, activeEventPanel, activePuzzlePanel, tutorialPanel];

    private Tween? Top =>
        teaching ? tutorialPanel :
        !shown ? null :
        playing ? activePuzzlePanel :
        eventRuns ? activeEventPanel : issuePanel;

    private void ShowTop()
    {
        toActiveEvent.Interactable = Top == activeEventPanel;
        foreach (var panel in Panels)
        {
            if (panel == Top) panel.Open();
            else if (panel.IsOpen) panel.Close();
        }
    }

    private void pulseTutorialMessage()
    {
        if (World.Input.IdleSeconds < Patience) tutorialPulseMessage.Wobble(0.8f);
    }
}
