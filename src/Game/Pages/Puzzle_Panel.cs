using System.Collections;

namespace Gridwise.Pages;

/// <summary>A puzzle tile of a page: it shows one puzzle with its state and its price, and a press on it leads to the game. In an empty cell the same tile shows a small drawing.</summary>
public sealed partial class Puzzle_Panel : TileRecord
{
    private const float PriceStep = 0.08f, ShowCheck = 1.5f, TickTime = 0.6f, TickStart = 3;

    private (int Column, int Row) cell = (1, 1);
    private bool priceHasBeenReduced;
    private Routine? tickAnimation;

    public required PuzzleTileFace Face { get; init; }
    public required CanvasGroup Group { get; init; }
    public required Tween fadePanel { get; init; }
    public EyeCatcher? EyeCatcher { get; set; }
    public Node? eventTileLocator { get; set; }

    /// <summary>The view the tile belongs to.</summary>
    public required DailyPage dailyPage { get; init; }

    /// <summary>The slot it shows; null in an empty cell.</summary>
    public PuzzleOnAPage? puzzleOnAPage { get; private set; }

    public PuzzleType PuzzleType => puzzleOnAPage?.Type ?? PuzzleType.Undefined;

    public int SubType => puzzleOnAPage?.size ?? 0;

    /// <summary>0 in an empty cell and for a slot without a puzzle.</summary>
    public int PuzzleID => puzzleOnAPage?.ID ?? 0;

    public GridSize Size { get; private set; } = GridSize.Width1Height1;

    public PuzType DailyType { get; private set; }

    /// <summary>The tile belongs to the issue that newcomers start with.</summary>
    public bool IntroPuzzle { get; set; }

    /// <summary>What the player pays: to open the puzzle, or to play a solved one again.</summary>
    public int TokensToPlay { get; set; }

    /// <summary>What it costs once the page has its discount.</summary>
    public int ReducedTokenPrice { get; set; } = 10;

    public TileBadge Badge { get; private set; }

    /// <summary>A show can open the puzzle in place of its price.</summary>
    public bool Sponsored => SponsoredBy is not null;

    /// <summary>The kind of show.</summary>
    public AdFormat? SponsoredBy { get; private set; }

    private bool CanShow => SponsoredBy is { } kind && VideoAds.CanOpenPuzzle(kind);

    public EventTileBase? eventTile { get; private set; }

    public bool HasPuzzle => PuzzleID > 0;

    private static PuzzleDataManager Content => PuzzleDataManager.instance!;

    /// <summary>Shows a slot of the page. Its miniature still has to be asked for.</summary>
    public void Show(PuzzleOnAPage slot)
    {
        Reset();
        puzzleOnAPage = slot;
        Node.Name = $"Puzzle {slot.Type}";
        UpdatePosition();
        Face.ShowPuzzle(slot.Type, Size);
        Node.Active = true;
        if (!HasPuzzle || !Content.ImportPuzzle(slot.Type, slot.ID))
        {
            Show(TileBadge.Missing);
            return;
        }
        UpdateIcons();
        setupDynamicView();
    }

    /// <summary>Finds its place and its form on another grid, and goes on with whatever it does.</summary>
    public void LayAnew()
    {
        var before = Size;
        UpdatePosition();
        Node.ToFront();
        Face.ShowPuzzle(PuzzleType, Size);
        if (Badge == TileBadge.Missing) Show(Badge);
        UpdateIcons();
        SizeEventTile();
        KeepMiniature(Size == before || Layers.AwaitAnswer);
    }

    /// <summary>Fills an empty cell, or two below each other, with a small drawing.</summary>
    public void DisplayFill(int column, int row, GridSize size)
    {
        Reset();
        Node.Name = "Fill";
        (cell, Size) = ((column, row), size);
        UpdatePosition();
        Face.ShowFill(column + row);
        Node.Active = true;
    }

    /// <summary>Empties the tile and gives its texture back.</summary>
    public void Clear()
    {
        Reset();
        Node.Active = false;
    }

    /// <summary>Places the tile on the grid in use.</summary>
    public void UpdatePosition()
    {
        if (puzzleOnAPage is { } slot)
        {
            cell = (slot.getPosition() / 10, slot.getPosition() % 10);
            Size = (GridSize)slot.getLayoutSize() is var size && Enum.IsDefined(size) ? size : GridSize.Width1Height1;
        }
        PageGrid.InUse.Place(Rect, cell.Column, cell.Row, (int)Size / 10, (int)Size % 10);
    }

    /// <summary>It is one of today's suggestions.</summary>
    public bool IsSuggested { get; private set; }

    /// <summary>Works out what the tile says about its puzzle. With the price alone, a suggestion keeps its look.</summary>
    public void UpdateIcons(bool costsOnly = false)
    {
        if (!HasPuzzle || Badge == TileBadge.Missing) return;
        if (!costsOnly)
        {
            IsSuggested = false;
            if (ScreenTransitions.instance?.screen_HUB?.IsPuzzleASuggestion(PuzzleType, PuzzleID, out var mat, out var title) == true)
            {
                IsSuggested = true;
                Face.ShowSuggestion(mat, title);
            }
            else Face.HideSuggestion();
        }
        var unlocked = IsUnlocked(out var difficulty, out var completed);
        if (completed)
        {
            TokensToPlay = Prices.Again;
            Show(TileBadge.Solved);
        }
        else if (unlocked) Show(TileBadge.InProgress, difficulty);
        else Show(TokensToPlay <= 0 ? TileBadge.Play : CanShow ? TileBadge.Show : TileBadge.Price);
    }

    /// <summary>Offers the puzzle for a show, or for its price alone. The tile follows when no show is ready.</summary>
    public void MakeSponsored(AdFormat? by)
    {
        SponsoredBy = by;
        if (Sponsored) StartTimer(CheckShow, ShowCheck, ShowCheck);
        else StopTimer(CheckShow);
    }

    /// <summary>The puzzle's save has changed.</summary>
    public void UpdateIt()
    {
        if (!HasPuzzle) return;
        UpdateTexture = true;
        UpdateIcons();
    }

    public bool IsComplete() => Badge == TileBadge.Solved;

    /// <summary>Tells the tile what page it stands on; only a dated page has a discount to give.</summary>
    public void SetDailyType(PuzType type)
    {
        DailyType = type;
        priceHasBeenReduced = type is not (PuzType.Todays or PuzType.PreviousDays) || TokensToPlay < 2;
    }

    /// <summary>Lowers the price, once: counting down after a delay, or at once with a delay below 0.</summary>
    public void ReducePrice(float delay)
    {
        if (priceHasBeenReduced) return;
        priceHasBeenReduced = true;
        if (Badge is not (TileBadge.Price or TileBadge.Show)) return;
        var before = TokensToPlay;
        TokensToPlay = ReducedTokenPrice;
        if (delay >= 0 && before > TokensToPlay && !Sponsored) Run(showPriceReducing(delay, before));
        else UpdateIcons(true);
    }

    /// <summary>Shows how a price is lowered, from a high one.</summary>
    public void CountDown(float delay)
    {
        const int high = 20;
        if (Badge is TileBadge.Price) Run(showPriceReducing(delay, high));
    }

    public bool IsLit { get; private set; }

    public void Hilight(bool state, bool wobble)
    {
        if (!HasPuzzle) return;
        IsLit = state;
        Face.Light(state);
        EyeCatcher?.Set(wobble);
    }

    /// <summary>The puzzle was just solved: its seal drops onto the tile.</summary>
    public void AnimateTicked()
    {
        tickAnimation?.Stop();
        Face.ShowSeal(TickStart, 0);
        tickAnimation = Run(animateTicked());
    }

    public void FadeOut() => fadePanel.Close();

    public void FadeIn() => fadePanel.Open();

    public void DisableInput() => Group.BlocksHits = false;

    public void EnableInput() => Group.BlocksHits = true;

    /// <summary>Pins a piece of a timed event to the tile's corner.</summary>
    public void SetEventTile(EventTileBase tile)
    {
        if (eventTileLocator is null) return;
        eventTile = tile;
        EventBadge.Lay(tile, eventTileLocator);
        SizeEventTile();
        eventTileLocator.Active = true;
    }

    private void SizeEventTile() => eventTileLocator?.Rect.Scale = new((int)Size % 10 == 1 ? 0.8f : 1);

    /// <summary>The piece may have gone elsewhere meanwhile, and leaves no empty place.</summary>
    public void CheckEventTile()
    {
        if (eventTile is not null && (eventTile.Destroyed || eventTile.Node.Parent != eventTileLocator)) RemoveEventTile();
    }

    public void RemoveEventTile()
    {
        if (eventTile is { Destroyed: false } tile && tile.Node.Parent == eventTileLocator) tile.Node.SetParent(PuzzleEvents.UnplacedTileContainer);
        eventTile = null;
        if (eventTileLocator is not null) eventTileLocator.Active = false;
    }

    /// <summary>A puzzle can be known as solved without its difficulty, as when that happened elsewhere.</summary>
    private bool IsUnlocked(out PuzzleDifficulty difficulty, out bool completed)
    {
        var unlocked = Content.IsPuzzleUnlocked(PuzzleType, PuzzleID, out difficulty, out completed);
        completed |= Content.IsPuzzleCompleted(PuzzleType, PuzzleID, out _);
        return unlocked || completed;
    }

    private void Reset()
    {
        releaseRenderTexture();
        StopRoutines();
        RemoveEventTile();
        puzzleOnAPage = null;
        TokensToPlay = 0;
        MakeSponsored(null);
        priceHasBeenReduced = true;
        UpdateTexture = IntroPuzzle = false;
        Badge = TileBadge.None;
        fadePanel.Set(true);
        EnableInput();
        Face.Light(false);
        Face.HideSuggestion();
        EyeCatcher?.Set(false);
    }

    private void Show(TileBadge badge, PuzzleDifficulty difficulty = default)
    {
        Badge = badge;
        Face.ShowBadge(badge, difficulty, TokensToPlay);
    }

    private void CheckShow()
    {
        if (Badge == (CanShow ? TileBadge.Price : TileBadge.Show)) UpdateIcons(true);
    }

    /// <summary>The new price holds at once; the figures only take their time.</summary>
    private IEnumerator showPriceReducing(float delay, int before)
    {
        yield return Wait.Seconds(delay);
        for (var price = before - 1; price > ReducedTokenPrice; price--)
        {
            Face.ShowPrice(price);
            yield return Wait.Seconds(PriceStep);
        }
        UpdateIcons(true);
    }

    private IEnumerator animateTicked()
    {
        yield return null;
        UpdateIcons();
        yield return Animations.Steps(TickTime, share => Face.ShowSeal(float.Lerp(TickStart, 1, Curve.Ease(share)), Curve.Ease(share)));
    }
}
