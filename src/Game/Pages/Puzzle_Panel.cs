using System.Collections;

namespace Gridwise.Pages;

/// <summary>A tile of a page. It shows a puzzle with its state and its price, and opens it when clicked. In an empty cell, it shows a small drawing.</summary>
public sealed partial class Puzzle_Panel : TileRecord
{
    private const float PriceStep = 0.08f;
    private const float ShowCheck = 1.5f;
    private const float TickTime = 0.6f;
    private const float TickStart = 3;

    private (int Column, int Row) cell = (1, 1);
    private bool priceHasBeenReduced;
    private Routine? tickAnimation;

    public required PuzzleTileFace Face { get; init; }
    public required CanvasGroup Group { get; init; }
    public required Tween fadePanel { get; init; }
    public EyeCatcher? EyeCatcher { get; set; }
    public Node? eventTileLocator { get; set; }

    /// <summary>The page's view to which the tile belongs.</summary>
    public required DailyPage dailyPage { get; init; }

    /// <summary>The slot of the page; null in an empty cell.</summary>
    public PuzzleOnAPage? puzzleOnAPage { get; private set; }

    public PuzzleType PuzzleType => puzzleOnAPage?.Type ?? PuzzleType.Undefined;

    public int SubType => puzzleOnAPage?.size ?? 0;

    /// <summary>0 for an empty cell, and for a slot without a puzzle.</summary>
    public int PuzzleID => puzzleOnAPage?.ID ?? 0;

    public GridSize Size { get; private set; } = GridSize.Width1Height1;

    public PuzType DailyType { get; private set; }

    /// <summary>Whether the tile belongs to the introduction, the issue for new players.</summary>
    public bool IntroPuzzle { get; set; }

    /// <summary>The price in tokens for unlocking the puzzle, or for playing a solved one again.</summary>
    public int TokensToPlay { get; set; }

    /// <summary>The price after the page's discount.</summary>
    public int ReducedTokenPrice { get; set; } = 10;

    public TileBadge Badge { get; private set; }

    /// <summary>Whether the player can watch an advert instead of paying.</summary>
    public bool Sponsored => SponsoredBy is not null;

    /// <summary>The format of that advert.</summary>
    public AdFormat? SponsoredBy { get; private set; }

    private bool CanShow => SponsoredBy is { } kind && VideoAds.CanOpenPuzzle(kind);

    public EventTileBase? eventTile { get; private set; }

    public bool HasPuzzle => PuzzleID > 0;

    private static PuzzleDataManager Content => PuzzleDataManager.instance!;

    /// <summary>Shows a slot of the page. The miniature has to be requested separately.</summary>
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

    /// <summary>Moves the tile to its place on another grid, without interrupting a popup or an animation.</summary>
    public void LayAnew()
    {
        var before = Size;
        UpdatePosition();
        Node.ToFront();
        Face.ShowPuzzle(PuzzleType, Size);
        if (Badge == TileBadge.Missing)
            Show(Badge);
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

    /// <summary>Clears the tile and returns its texture to the pool.</summary>
    public void Clear()
    {
        Reset();
        Node.Active = false;
    }

    /// <summary>Places the tile on the current grid.</summary>
    public void UpdatePosition()
    {
        if (puzzleOnAPage is { } slot)
        {
            cell = (slot.getPosition() / 10, slot.getPosition() % 10);
            Size = (GridSize)slot.getLayoutSize() is var size && Enum.IsDefined(size) ? size : GridSize.Width1Height1;
        }
        PageGrid.InUse.Place(Rect, cell.Column, cell.Row, (int)Size / 10, (int)Size % 10);
    }

    /// <summary>Whether the puzzle is one of today's suggestions.</summary>
    public bool IsSuggested { get; private set; }

    /// <summary>Updates the tile's badge and look. With "costsOnly", the look of a suggestion is kept.</summary>
    public void UpdateIcons(bool costsOnly = false)
    {
        if (!HasPuzzle || Badge == TileBadge.Missing)
            return;
        if (!costsOnly)
        {
            IsSuggested = false;
            if (ScreenTransitions.instance?.screen_HUB?.IsPuzzleASuggestion(PuzzleType, PuzzleID, out var mat, out var title) == true)
            {
                IsSuggested = true;
                Face.ShowSuggestion(mat, title);
            }
            else
                Face.HideSuggestion();
        }
        var unlocked = IsUnlocked(out var difficulty, out var completed);
        if (completed)
        {
            TokensToPlay = Prices.Again;
            Show(TileBadge.Solved);
        }
        else if (unlocked)
            Show(TileBadge.InProgress, difficulty);
        else
            Show(
                TokensToPlay <= 0 ? TileBadge.Play
                : CanShow ? TileBadge.Show
                : TileBadge.Price
            );
    }

    /// <summary>Offers the puzzle for watching an advert, or only for its price. The badge changes when no advert is available.</summary>
    public void MakeSponsored(AdFormat? by)
    {
        SponsoredBy = by;
        if (Sponsored)
            StartTimer(CheckShow, ShowCheck, ShowCheck);
        else
            StopTimer(CheckShow);
    }

    /// <summary>Updates the tile after the puzzle's save has changed.</summary>
    public void UpdateIt()
    {
        if (!HasPuzzle)
            return;
        UpdateTexture = true;
        UpdateIcons();
    }

    public bool IsComplete() => Badge == TileBadge.Solved;

    /// <summary>Sets the type of page. Only dated pages have a discount.</summary>
    public void SetDailyType(PuzType type)
    {
        DailyType = type;
        priceHasBeenReduced = type is not (PuzType.Todays or PuzType.PreviousDays) || TokensToPlay == ReducedTokenPrice;
    }

    /// <summary>Lowers the price, once: with an animation after a delay, or at once if the delay is negative.</summary>
    public void ReducePrice(float delay)
    {
        if (priceHasBeenReduced)
            return;
        priceHasBeenReduced = true;
        if (Badge is not (TileBadge.Price or TileBadge.Show))
            return;
        var before = TokensToPlay;
        TokensToPlay = ReducedTokenPrice;
        if (delay >= 0 && before > TokensToPlay && !Sponsored)
            Run(showPriceReducing(delay, before));
        else
            UpdateIcons(true);
    }

    /// <summary>Animates a discount that starts at a high price.</summary>
    public void CountDown(float delay)
    {
        const int high = 20;
        if (Badge is TileBadge.Price)
            Run(showPriceReducing(delay, high));
    }

    public bool IsLit { get; private set; }

    public void Hilight(bool state, bool wobble)
    {
        if (!HasPuzzle)
            return;
        IsLit = state;
        Face.Light(state);
        EyeCatcher?.Set(wobble);
    }

    /// <summary>Drops the seal onto the tile of a puzzle just solved.</summary>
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

    /// <summary>Shows a piece of a timed event in the tile's corner.</summary>
    public void SetEventTile(EventTileBase tile)
    {
        if (eventTileLocator is null)
            return;
        eventTile = tile;
        EventBadge.Lay(tile, eventTileLocator);
        SizeEventTile();
        eventTileLocator.Active = true;
    }

    private void SizeEventTile() => eventTileLocator?.Rect.Scale = new((int)Size % 10 == 1 ? 0.8f : 1);

    /// <summary>Removes the event's badge if its piece has moved elsewhere.</summary>
    public void CheckEventTile()
    {
        if (eventTile is not null && (eventTile.Destroyed || eventTile.Node.Parent != eventTileLocator))
            RemoveEventTile();
    }

    public void RemoveEventTile()
    {
        if (eventTile is { Destroyed: false } tile && tile.Node.Parent == eventTileLocator)
            tile.Node.SetParent(PuzzleEvents.UnplacedTileContainer);
        eventTile = null;
        if (eventTileLocator is not null)
            eventTileLocator.Active = false;
    }

    /// <summary>Whether the puzzle is unlocked. A puzzle solved elsewhere may be known as completed, but without a difficulty.</summary>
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
        Node.Get<Button>()?.Interactable = badge != TileBadge.Missing;
        Face.ShowBadge(badge, difficulty, TokensToPlay);
    }

    private void CheckShow()
    {
        if (Badge == (CanShow ? TileBadge.Price : TileBadge.Show))
            UpdateIcons(true);
    }

    /// <summary>Animates a discount. The new price already applies.</summary>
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
