using System.Numerics;

namespace Gridwise.Adverts;

/// <summary>The magazine's own advert, an animation about a special issue: the two layers of its cover separate, three of its puzzles appear,
/// and the player can open it. Each frame only depends on the time.</summary>
public sealed class OwnShow : Component
{
    /// <summary>The length in seconds.</summary>
    public const float Length = 12;

    /// <summary>The largest size at which the cover is shown. It is drawn at that size, so that it stays sharp.</summary>
    public const float CoverWidth = 976;
    public const float CoverHeight = CoverWidth * HUBSpecialIssue.Height / HUBSpecialIssue.Width;

    /// <summary>When the puzzles are drawn, in seconds. The cover doesn't move then, so no animation stutters.</summary>
    private const float FirstPrint = 0.42f;
    private const float PrintStep = 0.1f;

    private const float ClosingScale = 0.6f;
    private const float SingleTilt = 3;

    /// <summary>The positions and widths of the cover: whole, in two layers, and at the end.</summary>
    private readonly record struct Places(
        Vector2 Middle,
        float Width,
        Vector2 Back,
        float BackWidth,
        Vector2 Front,
        float FrontWidth,
        Vector2 Look,
        float LookWidth
    );

    private static readonly Places OnPage = new(new(768, 940), 840, new(586, 852), 840, new(950, 1027), 880, new(768, 794), 800);
    private static readonly Places OnWide = new(new(768, 768), CoverWidth, new(500, 632), 780, new(998, 877), 820, new(768, 768), CoverWidth);

    private static Places Stage => WideSheet.IsShown ? OnWide : OnPage;

    private Issue? issue;
    private int printed;
    private bool inOnePiece;

    // Set by the scene.
    public required CanvasGroup Back { get; init; }
    public required RawImage BackPicture { get; init; }
    public required CanvasGroup Front { get; init; }
    public required RawImage FrontPicture { get; init; }

    /// <summary>The transparent sheet under the front layer.</summary>
    public required CanvasGroup Film { get; init; }
    public IReadOnlyList<ShowBoard> Boards { get; set; } = [];

    /// <summary>The texts for the cover and for the puzzles.</summary>
    public required CanvasGroup CoverWords { get; init; }
    public required CanvasGroup BoardWords { get; init; }
    public required Text Title { get; init; }

    /// <summary>The final part: title, reward and the button that opens the issue.</summary>
    public required CanvasGroup Look { get; init; }
    public required Text LookTitle { get; init; }
    public required Text Promise { get; init; }

    /// <summary>Lays out the texts. On the wide layout their places depend on their lengths.</summary>
    public Action LayWords { get; set; } = null!;

    /// <summary>All adverts of this kind: one for each special issue that the player hasn't begun.</summary>
    public static IEnumerable<Advert> All(AdFormat format) =>
        format == AdFormat.Rewarded && Settings.Ads_Internal.Value && ManageIssues.instance is { } issues
            ? issues.UnplayedSpecialIssues.Where(static issue => !issue.Intro).Select(static issue => new Advert(MoreGameOffer.About(issue), 1))
            : [];

    public void Begin(LoadedAdvert shown, Prize? prize)
    {
        issue = shown.Advert.Offer.Issue;
        printed = 0;
        inOnePiece = shown.Front is null;
        (BackPicture.Texture, FrontPicture.Texture) = (shown.Picture, shown.Front);
        Title.Value = LookTitle.Value = Text.Escape(shown.Advert.Offer.Words);
        Promise.Value = prize?.Promise ?? "";
        LayWords();
    }

    public void ShowAt(float time)
    {
        if (printed < Boards.Count && time > FirstPrint + printed * PrintStep)
            Print(printed++);
        // The scenes overlap, as an empty screen would look like an error.
        if (time < 6)
            ShowCover(time);
        else
            ShowWhole(Share(time, 8.62f, 9));
        for (var i = 0; i < Boards.Count; i++)
            Boards[i].ShowAt(time - 3.7f - 0.45f * i, Share(time, 8.3f, 8.65f), Stage.Middle);
        Fade(CoverWords, Share(time, 0.2f, 0.4f) - Share(time, 3.5f, 3.7f));
        Fade(BoardWords, Share(time, 3.7f, 3.9f) - Share(time, 8.3f, 8.5f));
        Fade(Look, Share(time, 8.75f, 9.1f));
    }

    /// <summary>Removes all pictures.</summary>
    public void Clear()
    {
        (BackPicture.Texture, FrontPicture.Texture) = (null, null);
        foreach (var board in Boards)
            board.Clear();
    }

    /// <summary>Positions an object by its center, measured from the top left corner, y downwards.</summary>
    public static void Place(CanvasGroup thing, Vector2 middle, float scale, float turn, float alpha)
    {
        Fade(thing, alpha);
        if (!thing.Node.Active)
            return;
        thing.Rect.AnchoredPosition = middle with { Y = -middle.Y };
        (thing.Rect.Scale, thing.Rect.Rotation) = (new Vector2(scale), turn);
    }

    public static void Fade(CanvasGroup thing, float alpha)
    {
        thing.Alpha = alpha;
        thing.Node.Active = alpha > 0;
    }

    public static float Share(float time, float from, float to) => Curve.Ease((time - from) / (to - from));

    /// <summary>The cover appears, separates, closes and disappears.</summary>
    private void ShowCover(float time)
    {
        var closing = Share(time, 3.5f, 4);
        var apart = Share(time, 0.8f, 2) * (1 - closing);
        var stage = Stage;
        var scale = float.Lerp(0.9f, 1, Share(time, 0, 0.4f)) * float.Lerp(1, ClosingScale, closing) / CoverWidth;
        if (inOnePiece)
        {
            Place(Back, stage.Middle, scale * stage.Width, SingleTilt * apart, 1 - closing);
            Fade(Front, 0);
            return;
        }
        Place(Back, Vector2.Lerp(stage.Middle, stage.Back, apart), scale * float.Lerp(stage.Width, stage.BackWidth, apart), 5 * apart, 1 - closing);
        Place(Front, Vector2.Lerp(stage.Middle, stage.Front, apart), scale * float.Lerp(stage.Width, stage.FrontWidth, apart), -4 * apart, 1 - closing);
        // Show the sheet almost at once, as the whole front layer has to be redrawn while it fades.
        Film.Alpha = Math.Clamp(apart * 40, 0, 1);
    }

    private void ShowWhole(float share)
    {
        var scale = Stage.LookWidth / CoverWidth * float.Lerp(0.9f, 1, share);
        Place(Back, Stage.Look, scale, 0, share);
        Place(Front, Stage.Look, scale, 0, inOnePiece ? 0 : share);
        Film.Alpha = 0;
    }

    private void Print(int number)
    {
        if (issue is not null && Choose(issue).ElementAtOrDefault(number) is { } puzzle)
            Boards[number].Print(puzzle);
    }

    /// <summary>Chooses three puzzles of different kinds, or from different pages if there are fewer kinds.
    /// Skips those that the player has begun, whose solutions would be visible.</summary>
    private static IEnumerable<PuzzleOnAPage> Choose(Issue issue)
    {
        var all = issue
            .Pages.SelectMany(static page => page.Puzzles)
            .Where(static puzzle => !puzzle.IsPlaceholder && !PuzzleDataManager.DoPuzzleHaveSave(puzzle.Type, puzzle.ID))
            .ToList();
        var kinds = all.DistinctBy(static puzzle => puzzle.Type).ToList();
        var from = kinds.Count >= 3 ? kinds : all;
        return from.Count < 3 ? from : [from[0], from[from.Count / 2], from[^1]];
    }
}
