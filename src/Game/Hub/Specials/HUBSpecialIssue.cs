using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>The cover of a special issue, with a mark for the player's progress: a disc that fills, a lock, or a medal with the issue's number.</summary>
public sealed class HUBSpecialIssue : Graphic
{
    public const float Width = 256;
    public const float Height = 360;

    /// <summary>The radius of the mark.</summary>
    public const float MarkRadius = 44;

    private const float FoundTime = 3.2f;
    private const float FoundPulses = 3;
    private const float FoundFrame = 8;

    private const float MarkX = 204;
    private const float MarkY = 308;
    private const float NumberX = Width - MarkX;
    private const float NumberRadius = 32;
    private const float RingRadius = 36;
    private const float RingThickness = 7;
    private const float Blur = 28;
    private const float Fall = 10;

    /// <summary>The progress of the medal's animation at which the cover turns golden.</summary>
    private const float GoldenFrom = 0.25f;

    private static readonly Color Locked = Color.Bytes(18, 28, 56).Fade(0.5f);

    private bool plain;
    private bool showZeroProgress;
    private bool numbered;
    private bool chosen;
    private bool piled;
    private float completion = 1;
    private float found;
    private EventTileContainer? eventTiles;
    private Texture? print;
    private (int Width, Task<Texture?> Cover)? reading;

    public Issue? issue { get; private set; }

    /// <summary>Whether to show the cover without any mark.</summary>
    public bool Plain
    {
        get => plain;
        set => Set(ref plain, value);
    }

    /// <summary>Whether to draw the disc even if no puzzle was begun.</summary>
    public bool ShowZeroProgress
    {
        get => showZeroProgress;
        set => Set(ref showZeroProgress, value);
    }

    /// <summary>Whether to show the issue's number before it is completed, and a label with its progress or that it is new.</summary>
    public bool Numbered
    {
        get => numbered;
        set => Set(ref numbered, value);
    }

    /// <summary>Whether to highlight the number, as this issue is selected.</summary>
    public bool Chosen
    {
        get => chosen;
        set => Set(ref chosen, value);
    }

    /// <summary>Whether the cover is in a pile, which shows the pieces of events itself.</summary>
    public bool Piled
    {
        get => piled;
        set
        {
            if (piled == value)
                return;
            Set(ref piled, value);
            ShowEventTiles();
        }
    }

    /// <summary>The progress of the animation in which a completed issue gets its medal.</summary>
    public float Completion
    {
        get => completion;
        set => Set(ref completion, value);
    }

    /// <summary>Flashes a frame around the cover, to help the player find it.</summary>
    public void Mark() => Run(Animations.Steps(FoundTime, share =>
            {
                found = share >= 1 ? 0 : MathF.Pow(MathF.Sin(share * FoundPulses * MathF.PI), 2);
                Repaint();
            }));

    protected override float Overhang => Blur + Fall;

    public void Configure(Issue shown)
    {
        if (issue != shown)
        {
            DropPrint();
            issue = shown;
            // Read the cover in the background, as shelves are configured shortly before they become visible.
            var width = PixelsAcross;
            if (!IsGolden)
                reading = (width, Task.Run(() => shown.ReadCover(width)));
        }
        ShowEventTiles();
        Repaint();
    }

    /// <summary>Shows the pieces of events that can be won in this issue.</summary>
    public void ShowEventTiles()
    {
        if (plain || issue is null || eventTiles is null && !PuzzleEvents.AnyActive)
            return;
        eventTiles ??= Node.Filling("Pieces", Node).Add<EventTileContainer>();
        eventTiles.Show(piled ? [] : PuzzleEvents.PiecesIn(issue), Rect.Width / Width);
    }

    protected override void OnResized()
    {
        base.OnResized();
        if (eventTiles is not null)
            ShowEventTiles();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        DropPrint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (issue is null)
            return;
        var canvas = painter.Canvas;
        var scale = size.Width / Width;
        var shape = new SKRect(0, 0, Width, Height);
        // Draw these before scaling the canvas, so that they are copied pixel by pixel.
        PaintShadow(painter, scale);
        var cover = IsGolden ? null : Print(issue, PixelsAcross);
        if (cover is not null)
            painter.DrawTexture(cover, new SKRect(0, 0, cover.Width, cover.Height), new SKRect(0, 0, size.Width, Height * scale), Color);
        canvas.Save();
        canvas.Scale(scale);
        if (IsGolden)
        {
            GoldenCover.Paint(painter, issue, KindSign, !piled && Rect.Scale != Vector2.One);
            // Put a white disc behind the golden medal, as the cover is golden, too.
            canvas.DrawCircle(MarkX - 8, MarkY - 8, MarkRadius + 14, painter.Fill(Theme.Paper.Fade(completion)));
            if (Color != Color.White)
                Darken(painter, Color.R);
        }
        else if (cover is null)
            PaintKind(painter, shape);
        if (!plain && issue.Locked)
            canvas.DrawRoundRect(shape, Theme.RadiusSmall, Theme.RadiusSmall, painter.Fill(Locked));
        if (found > 0)
            canvas.DrawRoundRect(
                SKRect.Inflate(shape, FoundFrame / 2, FoundFrame / 2),
                Theme.RadiusSmall + FoundFrame / 2,
                Theme.RadiusSmall + FoundFrame / 2,
                painter.Stroke(Theme.Chosen.Fade(found), FoundFrame)
            );
        if (numbered && issue.PercentComplete is >= 0 and < 100)
            PaintProgress(painter, issue.PercentComplete);
        else if (!plain)
            PaintMark(painter, issue, MarkX, MarkY, showZeroProgress, completion);
        if (numbered && issue.PercentComplete < 100)
            PaintNumber(painter, issue);
        canvas.Restore();
    }

    public static void PaintShadow(Painter painter, float scale) =>
        painter.DrawShadow(SKRect.Create(0, Fall * scale, Width * scale, Height * scale), Theme.RadiusSmall * scale, Blur * scale, Theme.PaperShadow);

    /// <summary>Darkens a golden cover that is lower in a pile.</summary>
    public static void Darken(Painter painter, float light) =>
        painter.Canvas.DrawRoundRect(0, 0, Width, Height, Theme.RadiusSmall, Theme.RadiusSmall, painter.Fill(Color.Black.Fade(1 - light)));

    private void DropPrint()
    {
        print?.Dispose();
        print = null;
        reading?.Cover.ContinueWith(static read => read.Result?.Dispose(), TaskScheduler.Default);
        reading = null;
    }

    private int PixelsAcross => (int)MathF.Round(Rect.Width * WideSheet.PixelsPerUnit);

    /// <summary>Scales the cover down to the size shown here. A shelf full of original covers would use most of the game's memory.</summary>
    private Texture? Print(Issue shown, int width)
    {
        if (width <= 0 || print?.Width == width)
            return print;
        var ready = reading is { } ahead && ahead.Width == width ? ahead.Cover : null;
        if (ready is not null)
            reading = null;
        DropPrint();
        using var read = ready is not null ? ready.Result : shown.ReadCover(width);
        if ((read ?? shown.coverTexture) is not { } cover)
            return null;
        print = new Texture(width, (int)MathF.Round(width * Height / Width));
        var place = SKRect.Create(print.Width, print.Height);
        print.Draw(canvas =>
        {
            canvas.ClipRoundRect(place, Theme.RadiusSmall * width / Width);
            canvas.DrawImage(cover.ImageFor(width), place, new SKSamplingOptions(SKFilterMode.Linear));
        });
        return print;
    }

    /// <summary>Whether to draw the golden cover of a completed issue.</summary>
    private bool IsGolden => !plain && completion > GoldenFrom && issue is { PercentComplete: >= 100 };

    /// <summary>Paints a placeholder for an issue without a cover.</summary>
    private void PaintKind(Painter painter, SKRect shape)
    {
        painter.Canvas.DrawRoundRect(shape, Theme.RadiusSmall, Theme.RadiusSmall, painter.Fill(Theme.Action * Color));
        Sign(painter, KindSign, shape.MidX, shape.MidY, 120, Theme.OnColour);
    }

    private string KindSign => PuzzleDataManager.GetPuzzleIcon(issue!.puzzleType_Icon) is { Length: > 0 } kind ? kind : "star";

    private static void PaintProgress(Painter painter, int percent)
    {
        const float height = 46;
        var label = new SKRect(NumberX + NumberRadius + 3, MarkY - height / 2, Width - 4, MarkY + height / 2);
        painter.Canvas.DrawRoundRect(label, height / 2, height / 2, painter.Fill(Theme.Ink));
        painter.Write(StringTable.Get("overview_progress", percent), label, 22, Theme.OnColour, Face.Figtree700);
    }

    private void PaintNumber(Painter painter, Issue issue)
    {
        // A publisher's title may have its number anywhere, or none.
        var number = string.Concat(issue.Title.SkipWhile(static letter => letter != '#').Skip(1).TakeWhile(char.IsAsciiDigit));
        if (number.Length > 0)
        {
            painter.Canvas.DrawCircle(NumberX, MarkY, NumberRadius, painter.Fill(chosen ? Theme.Chosen : Theme.Action));
            painter.Write(
                number,
                new SKRect(NumberX - NumberRadius, MarkY - NumberRadius, NumberX + NumberRadius, MarkY + NumberRadius),
                36,
                chosen ? Theme.Ink : Theme.OnColour,
                Face.Figtree700
            );
        }
        if (issue is { PercentComplete: < 0, Locked: false })
            APage.PaintNew(painter, MarkX - 8, MarkY);
    }

    /// <summary>Paints the mark for the player's progress: a disc with a ring that closes, a lock, or a medal with the issue's number.</summary>
    /// <param name="evenAtZero">Whether to draw the disc even if no puzzle was begun.</param>
    /// <param name="medal">The progress of the medal's animation.</param>
    public static void PaintMark(Painter painter, Issue issue, float x, float y, bool evenAtZero, float medal = 1)
    {
        var canvas = painter.Canvas;
        var place = new SKRect(x - MarkRadius, y - MarkRadius, x + MarkRadius, y + MarkRadius);
        if (issue.PercentComplete >= 100)
        {
            Rosette.Paint(painter, x - 8, y - 8, MarkRadius + 10, medal);
            place.Offset(-8, -8);
            painter.Write(
                HUBSpecialIssueContainer.NumberOf(issue).ToString("D2", CultureInfo.InvariantCulture),
                place,
                44,
                Theme.OnGold.Fade(medal),
                Face.Figtree700
            );
            return;
        }
        if (!issue.Locked && issue.PercentComplete < 0 && !evenAtZero)
            return;
        canvas.DrawCircle(x, y, MarkRadius, painter.Fill(Theme.Ink));
        if (issue.Locked)
        {
            Sign(painter, "lock", x, y, 48, Theme.OnColour);
            return;
        }
        var percent = Math.Max(0, issue.PercentComplete);
        var ring = new SKRect(x - RingRadius, y - RingRadius, x + RingRadius, y + RingRadius);
        canvas.DrawOval(ring, painter.Stroke(Theme.OnColour.Fade(0.22f), RingThickness));
        canvas.DrawArc(ring, -90, 3.6f * percent, false, painter.Stroke(Theme.Done, RingThickness));
        painter.Write(string.Create(CultureInfo.InvariantCulture, $"{percent}%"), place, 25, Theme.OnColour, Face.Figtree700);
    }

    private static void Sign(Painter painter, string name, float x, float y, float side, Color color) =>
        World.Current.Pictures[name].Drawing?.Paint(painter, new SKRect(x - side / 2, y - side / 2, x + side / 2, y + side / 2), color);
}
