using System.Numerics;
using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>The completed issues of a shelf as a pile, with an award. A click spreads them out, the next one piles them up.</summary>
public sealed class HUBCompletedSpecialsStack : Component
{
    private const float SpreadStep = 200;
    private const float PiledX = 138;
    private const float PiledScale = 0.9f;
    private const float SpreadScale = 0.8f;
    private const float SpreadEnd = 24;

    /// <summary>How far the pile and its shadow extend beyond a single cover.</summary>
    public const float EdgesReach = 64;

    /// <summary>The name and the metal of the award for each number of completed issues. Above that, the name is a mystery.</summary>
    internal static readonly (string Name, Metal Metal)[] Awards =
    [
        ("bronze", Metal.Bronze),
        ("silver", Metal.Silver),
        ("gold", Metal.Gold),
        ("platinum", Metal.Platinum),
        ("opal", Metal.Stone(Color.Bytes(255, 238, 246), Color.Bytes(150, 226, 214), Color.Bytes(46, 96, 104))),
        ("onyx", Metal.Stone(Color.Bytes(92, 96, 112), Color.Bytes(24, 26, 36))),
        ("amber", Metal.Stone(Color.Bytes(255, 160, 52), Color.Bytes(196, 84, 8))),
        ("amethyst", Metal.Stone(Color.Bytes(176, 128, 236), Color.Bytes(104, 56, 172))),
        ("topaz", Metal.Stone(Color.Bytes(96, 190, 250), Color.Bytes(16, 112, 196))),
        ("ruby", Metal.Stone(Color.Bytes(240, 84, 104), Color.Bytes(164, 12, 44))),
    ];

    /// <summary>How the covers lie in a pile, from the top one down: offset to the right and up, rotation, brightness. More would be hidden.</summary>
    private static readonly (float X, float Y, float Rotation, float Light)[] Lying =
    [
        (10, 0, 0, 0.95f),
        (-3, 18, -3, 0.9f),
        (17, 12, 7, 0.85f),
        (-10, -14, 3, 0.8f),
        (-24, 20, -2, 0.75f),
    ];

    /// <summary>The covers below the top one, for a pile of two, three and so on. They are the same for all issues.</summary>
    private static readonly WorldLocal<CachedDrawing[]> Edges = new(static () =>
        [
            .. Enumerable
                .Range(2, Lying.Length - 1)
                .Select(static issues => new CachedDrawing(
                    SKRect.Inflate(new(0, 0, HUBSpecialIssue.Width, HUBSpecialIssue.Height), EdgesReach, EdgesReach),
                    painter => PaintEdges(painter, issues)
                )),
        ]
    );

    private readonly List<HUBSpecialIssue> covers = [];
    private IReadOnlyList<Issue> issues = [];

    // Set by the scene.
    public required Tween Spread { get; init; }
    public required Func<Node, HUBSpecialIssue> MakeCover { get; init; }

    /// <summary>Shows the edges of the covers below the top one, while they are in the pile.</summary>
    public required Shape Below { get; init; }

    public required Node infoPanel { get; init; }
    public required Text infoTitle { get; init; }
    public required Text infoAmount { get; init; }
    public required Rosette medal { get; init; }
    public required Icon Trophy { get; init; }

    /// <summary>Shows on the pile which events have pieces in its issues, as it hides their covers.</summary>
    public required EventTileContainer Pieces { get; init; }

    /// <summary>The top edge of the covers.</summary>
    public float Top { get; set; }

    /// <summary>The current width; 0 without a completed issue.</summary>
    public float Width { get; private set; }

    /// <summary>Raised when the pile begins to spread out.</summary>
    public event Action? Spreading;

    /// <summary>Raised in each frame while it spreads out or piles up.</summary>
    public event Action? Resized;

    private bool IsSpread => Spread.IsOpen || Spread.IsPlaying;

    protected override void OnCreated()
    {
        Spread.OpenDone += Follow;
        Spread.CloseDone += () =>
        {
            ShowCovers();
            Follow();
        };
    }

    public void Show(IReadOnlyList<Issue> completed)
    {
        // Another completed issue puts the pile together again.
        if (Spread.IsOpen && completed.Count > issues.Count)
            Spread.Close();
        issues = completed;
        var count = issues.Count;
        Node.Active = count > 0;
        infoTitle.Value = StringTable.Get(
            "specials_award",
            StringTable.Get($"specials_award.{(count > 0 && count <= Awards.Length ? Awards[count - 1].Name : "mystery")}")
        );
        medal.Metal = Awards[Math.Clamp(count, 1, Awards.Length) - 1].Metal;
        Trophy.Color = medal.Metal.Ink;
        infoAmount.Value = StringTable.Count("specials_pile", count);
        Below.Repaint();
        ShowPieces();
        ShowCovers();
    }

    /// <summary>Highlights the pile for a moment if it contains one of these issues. When it is spread out, the covers are highlighted one by one.</summary>
    public void Mark(IReadOnlyCollection<Issue> wanted)
    {
        if (!IsSpread && issues.Any(wanted.Contains))
            covers[0].Mark();
    }

    public void ShowPieces() => Pieces.Show(PuzzleEvents.AnyActive ? [.. issues.SelectMany(PuzzleEvents.PiecesIn)] : [], 0.9f);

    /// <summary>Paints the edges of the covers below the top one.</summary>
    public void PaintBelow(Painter painter)
    {
        if (issues.Count > 1)
            Edges.Value[Math.Min(issues.Count, Lying.Length) - 2].Draw(painter);
    }

    public void Clicked()
    {
        Sfx.Play("SelectPuzzle");
        Spread.Play();
        ShowCovers();
        if (Spread.IsOpen)
            Spreading?.Invoke();
    }

    protected override void OnFrame()
    {
        if (Spread.IsPlaying)
            Follow();
    }

    /// <summary>Moves the covers to where the animation is.</summary>
    private void Follow()
    {
        Locate();
        Resized?.Invoke();
    }

    private static void PaintEdges(Painter painter, int issues)
    {
        var canvas = painter.Canvas;
        var shape = SKRect.Create(HUBSpecialIssue.Width, HUBSpecialIssue.Height);
        for (var i = issues - 1; i > 0; i--)
        {
            var (x, y, rotation, light) = Lying[i];
            canvas.Save();
            canvas.Translate(PiledX + x, HUBSpecialIssue.Height / 2 - y);
            canvas.RotateDegrees(-rotation);
            canvas.Scale(PiledScale);
            canvas.Translate(-shape.MidX, -shape.MidY);
            HUBSpecialIssue.PaintShadow(painter, 1);
            canvas.Save();
            GoldenCover.PaintGround(painter);
            canvas.Restore();
            HUBSpecialIssue.Darken(painter, light);
            canvas.Restore();
        }
    }

    /// <summary>Shows all covers while the pile is spread out, and otherwise only the top one.</summary>
    private void ShowCovers()
    {
        var visible = IsSpread ? issues.Count : Math.Min(1, issues.Count);
        while (covers.Count < visible)
            covers.Add(MakeCover(Node));
        for (var i = covers.Count - 1; i >= 0; i--)
        {
            covers[i].Node.Active = i < visible;
            if (i >= visible)
                continue;
            covers[i].Configure(issues[i]);
            covers[i].Node.ToFront();
        }
        Below.Node.Active = !IsSpread;
        infoPanel.ToFront();
        Locate();
    }

    private void Locate()
    {
        var share = Curve.Smooth.At(Spread.Progress);
        for (var i = 0; i < covers.Count && covers[i].Node.Active; i++)
        {
            var lying = Lying[Math.Min(i, Lying.Length - 1)];
            var piled = new Vector2(PiledX + lying.X, HUBSpecialIssue.Height / 2 - lying.Y);
            var spread = new Vector2(SpreadStep * (issues.Count - 1 - i) + HUBSpecialIssue.Width + HUBSpecialIssue.Width / 2, HUBSpecialIssue.Height / 2);
            var middle = Vector2.Lerp(piled, spread, share);
            var cover = covers[i];
            cover.Rect.Place(middle.X - HUBSpecialIssue.Width / 2, Top + middle.Y - HUBSpecialIssue.Height / 2, HUBSpecialIssue.Width, HUBSpecialIssue.Height);
            cover.Rect.Scale = new Vector2(float.Lerp(PiledScale, SpreadScale, share));
            cover.Rect.Rotation = lying.Rotation * (1 - share);
            cover.Color = Color.White.Shade(float.Lerp(lying.Light, 1, share));
            cover.TakesHits = share >= 1;
            cover.Piled = !IsSpread;
        }
        Width = issues.Count == 0 ? 0 : float.Lerp(HUBSpecialIssue.Width, SpreadStep * issues.Count + HUBSpecialIssue.Width + SpreadEnd, share);
        Rect.Width = Width;
    }
}
