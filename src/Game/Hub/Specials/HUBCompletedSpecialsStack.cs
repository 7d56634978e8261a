using System.Numerics;

namespace Gridwise.Hub;

/// <summary>The completed issues of a shelf as a pile, with an award. A click spreads them out, the next one piles them up.</summary>
public sealed class HUBCompletedSpecialsStack : Component
{
    private const float PiledStep = 20, SpreadStep = 200, PiledScale = 0.9f, SpreadScale = 0.8f, SpreadEnd = 24;

    /// <summary>The name and the metal of the award for each number of completed issues. Above that, the name is a mystery.</summary>
    internal static readonly (string Name, Metal Metal)[] Awards =
    [
        ("bronze", Metal.Bronze), ("silver", Metal.Silver), ("gold", Metal.Gold), ("platinum", Metal.Platinum),
        ("opal", Metal.Stone(Color.Bytes(255, 238, 246), Color.Bytes(150, 226, 214), Color.Bytes(46, 96, 104))), ("onyx", Metal.Stone(Color.Bytes(92, 96, 112), Color.Bytes(24, 26, 36))),
        ("amber", Metal.Stone(Color.Bytes(255, 160, 52), Color.Bytes(196, 84, 8))), ("amethyst", Metal.Stone(Color.Bytes(176, 128, 236), Color.Bytes(104, 56, 172))),
        ("topaz", Metal.Stone(Color.Bytes(96, 190, 250), Color.Bytes(16, 112, 196))), ("ruby", Metal.Stone(Color.Bytes(240, 84, 104), Color.Bytes(164, 12, 44))),
    ];

    /// <summary>How the covers lie in a pile, from the top one down: offset to the right and up, rotation, brightness.</summary>
    private static readonly (float X, float Y, float Rotation, float Light)[] Lying =
    [
        (10, 0, 0, 0.95f), (-3, 30, -3, 0.9f), (17, 20, 7, 0.85f), (-10, -20, 3, 0.8f), (-38, 35, -2, 0.75f),
        (-20, 0, 0, 0.7f), (5, 0, 0, 0.65f), (-8, 0, 0, 0.6f), (12, 0, 0, 0.55f), (-8, 0, 0, 0.5f),
        (10, 6, 0, 0.95f), (-3, 25, -3, 0.9f), (17, 15, 7, 0.85f), (-10, -15, 3, 0.8f), (-38, -30, -2, 0.75f),
    ];

    private readonly List<HUBSpecialIssue> covers = [];
    private int count;

    // Set by the scene.
    public Tween Spread { get; set; } = null!;
    public Func<Node, HUBSpecialIssue> MakeCover { get; set; } = null!;
    public Node infoPanel { get; set; } = null!;
    public Text infoTitle { get; set; } = null!;
    public Text infoAmount { get; set; } = null!;
    public Rosette medal { get; set; } = null!;
    public Icon Trophy { get; set; } = null!;

    /// <summary>Shows on the pile which events have pieces in its issues, as it hides their covers.</summary>
    public EventTileContainer Pieces { get; set; } = null!;

    /// <summary>The top edge of the covers.</summary>
    public float Top { get; set; }

    /// <summary>The current width; 0 without a completed issue.</summary>
    public float Width { get; private set; }

    /// <summary>Raised when the pile begins to spread out.</summary>
    public event Action? Spreading;

    /// <summary>Raised in each frame while it spreads out or piles up.</summary>
    public event Action? Resized;

    public void Show(IReadOnlyList<Issue> completed)
    {
        count = completed.Count;
        Node.Active = count > 0;
        while (covers.Count < count) covers.Add(MakeCover(Node));
        for (var i = covers.Count - 1; i >= 0; i--)
        {
            covers[i].Node.Active = i < count;
            if (i >= count) continue;
            covers[i].Configure(completed[i]);
            covers[i].Node.ToFront();
        }
        infoPanel.ToFront();
        infoTitle.Value = StringTable.Get("specials_award", StringTable.Get($"specials_award.{(count > 0 && count <= Awards.Length ? Awards[count - 1].Name : "mystery")}"));
        medal.Metal = Awards[Math.Clamp(count, 1, Awards.Length) - 1].Metal;
        Trophy.Color = medal.Metal.Ink;
        infoAmount.Value = StringTable.Count("specials_pile", count);
        ShowPieces();
        Locate();
    }

    public void ShowPieces() => Pieces.Show(PuzzleEvents.AnyActive ? [.. covers.Take(count).SelectMany(static cover => PuzzleEvents.PiecesIn(cover.issue!))] : [], 1);

    public void Clicked()
    {
        Sfx.Play("SelectPuzzle");
        Spread.Play();
        if (Spread.IsOpen) Spreading?.Invoke();
    }

    protected override void OnFrame()
    {
        if (!Spread.IsPlaying) return;
        Locate();
        Resized?.Invoke();
    }

    private void Locate()
    {
        var share = Curve.Smooth.At(Spread.Progress);
        // However many there are, the pile is as wide as two covers need.
        var step = PiledStep / Math.Max(1, count - 1);
        for (var i = 0; i < count; i++)
        {
            var below = count - 1 - i;
            var lying = Lying[Math.Min(i, Lying.Length - 1)];
            var piled = new Vector2(step * below + 138 + lying.X, HUBSpecialIssue.Height / 2 - lying.Y);
            var spread = new Vector2(SpreadStep * below + HUBSpecialIssue.Width + HUBSpecialIssue.Width / 2, HUBSpecialIssue.Height / 2);
            var middle = Vector2.Lerp(piled, spread, share);
            var cover = covers[i];
            cover.Rect.Place(middle.X - HUBSpecialIssue.Width / 2, Top + middle.Y - HUBSpecialIssue.Height / 2, HUBSpecialIssue.Width, HUBSpecialIssue.Height);
            cover.Rect.Scale = new Vector2(float.Lerp(PiledScale, SpreadScale, share));
            cover.Rect.Rotation = lying.Rotation * (1 - share);
            cover.Color = Color.White.Shade(float.Lerp(lying.Light, 1, share));
            cover.TakesHits = share >= 1;
        }
        Width = count == 0 ? 0 : float.Lerp(step * (count - 1) + HUBSpecialIssue.Width, SpreadStep * count + HUBSpecialIssue.Width + SpreadEnd, share);
        Rect.Width = Width;
    }
}
