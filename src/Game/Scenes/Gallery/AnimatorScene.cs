using Gridwise.Ui.Spare;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows an animator that opens and closes every type of property, one after the other. Below are the components that move by themselves.</summary>
public static class AnimatorScene
{
    private const int Columns = 6;
    private const float Left = 48;
    private const float StepX = 240;
    private const float StepY = 276;
    private const float Side = 224;
    private const float SampleSide = 120;

    private static readonly (string Name, Action<Node> Fill)[] Properties =
    [
        ("Pos", cell => Add<cwAnimatePos>(Tile(cell), part => (part.startPos, part.endPos) = (new(60, -112), new(164, -112)))),
        ("PosSize", cell => Add<cwAnimatePosSize>(Tile(cell), part =>
            {
                part.startPos = new(60, -112);
                part.endPos = new(112, -112);
                part.startSize = new(60);
                part.endSize = new(180, 100);
            })),
        ("MovePath", cell => Add<cwAnimateMovePath>(Tile(cell, 60), part => part.points = [new(40, -40), new(184, -40), new(184, -184), new(40, -184)])),
        ("Size", cell => Add<cwAnimateSize>(Tile(cell), part => (part.startSize, part.endSize) = (new(60), new(180)))),
        ("Width", cell => Add<cwAnimateWidth>(Tile(cell), part => (part.startWidth, part.endWidth) = (40, 190))),
        ("Height", cell => Add<cwAnimateHeight>(Tile(cell), part => part.SetHeights(40, 190))),
        ("Scale", cell => Add<cwAnimateScale>(Tile(cell), part => (part.startScale, part.endScale) = (new(0.4f), new(1.3f)))),
        ("Rotate", cell => Add<cwAnimateRotate>(Tile(cell), part => part.endRotation = 90)),
        ("FadeColor", cell => Add<cwAnimateFadeColor>(Tile(cell), part => part.SetColors(Theme.Action, Theme.Chosen))),
        ("FadeCanvasGroup", cell => Add<cwAnimateFadeCanvasGroup>(Tile(cell))),
        ("AdjustCanvasGroup", cell => Add<cwAnimateAdjustCanvasGroup>(Tile(cell), part => part.startAlpha = 0.3f)),
        ("Visible", cell => Add<cwAnimateVisible>(Tile(cell), part => part.endVisibility = true)),
        ("Selectable", cell =>
        {
            var tile = Tile(cell);
            tile.Node.Add<Button>(button => button.Target = tile);
            Add<cwAnimateSelectable>(tile, part => part.endSelectable = true);
        }),
        ("FillAmount", cell =>
        {
            var image = Sample(cell, SampleSide).Add<Image>(image => (image.Color, image.Fill) = (Theme.Collect, ImageFill.Round));
            Add<cwAnimateFillAmount>(image, part => part.endFill = 1);
        }),
        ("Outline", cell =>
        {
            var sign = Sign(cell, "star", Theme.Done);
            sign.Node.Add<OutlineEffect>();
            Add<cwAnimateOutline>(sign, part => (part.startDistance, part.endDistance, part.endColor) = (0, 8, Theme.Ink));
        }),
        ("ShadowPos", cell =>
        {
            var sign = Sign(cell, "star", Theme.Done);
            sign.Node.Add<ShadowEffect>();
            Add<cwAnimateShadowPos>(sign, part => part.endPos = new(16, -16));
        }),
        ("LayoutSpacing", cell =>
        {
            var row = Node.Filling("Row", cell);
            row.Add<HorizontalGroup>(group => group.Align = Align.MiddleCentre);
            for (var i = 0; i < 3; i++)
                Lay.Area(row, "Dot", 0, 0, 40, 40, Theme.LightBlue, 20);
            row.Add<cwAnimateLayoutSpacing>(part => part.endSize = new(40, 0));
        }),
        ("FontSize", cell => Add<cwAnimateFontSize>(Word(cell, "Day"), part => (part.start, part.end) = (24, 84))),
        ("StrikeRichText", cell => Add<cwAnimateStrikeRichText>(Word(cell, "to <b>strike</b>"))),
        ("TeletypeText", cell =>
        {
            var words = Word(cell, "By hand");
            var pen = Lay.Glyph(words.Node, "pen", 0, 0, 56, Theme.Ink).Node;
            pen.Rect.Attach(new(0.5f), new(0.1f), default, new(56));
            Add<cwAnimateTeletypeText>(words, part => (part.AttachedPen, part.PenOffScreenPosition) = (pen, new(60, -100)));
        }),
    ];

    private static readonly (string Name, Action<Node> Fill)[] SelfRunning =
    [
        ("Wobble", cell => Add<cwAutoWobble>(Tile(cell), part => (part.smallScale, part.largeScale, part.Duration) = (0.9f, 1.1f, 0.5f))),
        ("Wobble2", cell => Add<cwAutoWobble2>(Tile(cell), part => (part.largeScale, part.scaleDuration, part.angleDuration) = (1.2f, 0.7f, 0.4f))),
        ("WobbleSize", cell =>
            Add<cwAutoWobbleSize>(Tile(cell), part => (part.largeScaleWidth, part.largeScaleHeight, part.scaleDurationHeight) = (1.3f, 1.3f, 0.7f))
        ),
        ("Wobble, both", cell =>
            Add<cwAutoWobbleSize>(Add<cwAutoWobble>(Tile(cell), part => part.Duration = 0.4f), part =>
                (part.largeScaleWidth, part.largeScaleHeight) = (1.2f, 1.2f)
            )
        ),
        ("HandWobble", cell => Add<cwAutoHandWobble>(Sign(cell, "pen", Theme.Ink), part => (part.BoundsMin, part.BoundsMax) = (new(-20), new(20)))),
        ("Pulse", cell => Add<cwAutoPulse>(Tile(cell), part => (part.StartColor, part.EndColor) = (Theme.Action, Theme.Done))),
        ("PulseScale", cell => Add<cwAutoPulseScale>(Tile(cell, 80)).Pulse(true)),
        ("Radiate", cell => Add<cwAutoRadiate>(Tile(cell), part => (part.startColor, part.endColor) = (Theme.LightBlue, Theme.LightBlue.Fade(0))).Pulse(true)),
        ("Shake", cell => Add<cwAutoShake>(Sign(cell, "bell", Theme.Chosen), part =>
            {
                part.leftAngle = -12;
                part.rightAngle = 12;
                part.repeatDelay = 1;
                part.repeatShakeDuration = 0.6f;
            })),
        ("Spin", cell => Add<cwAutoSpin>(Sign(cell, "restart", Theme.Action), part => part.Speed = -180)),
        ("Teletype", cell =>
        {
            var writing = Add<cwAutoTeletype>(Word(cell, "Letter by letter"));
            cell.Add<Repeater>(again => again.Play = () => writing.Commence());
        }),
        ("AutoFade", cell =>
        {
            var fade = Add<cwAutoFadeCanvasGroup>(Tile(cell));
            cell.Add<Repeater>(again => again.Play = () => fade.FadeOut(() => fade.FadeIn()));
        }),
        ("Slider", cell =>
        {
            var words = Lay.Words(cell, "", 0, 24, Side, 80, 44, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
            var groove = Lay.Area(cell, "Slider", 24, 132, Side - 48, 24, Theme.PaperShade, 12);
            var fill = Lay.Area(groove.Node, "Fill", 0, 0, 10, 10, Theme.Action, 12);
            fill.Rect.Fill();
            groove.Node.Add<Slider>(slider => (slider.Target, slider.Fill) = (groove, fill.Node));
            var (motion, full) = (groove.Node.Add<cwAnimateSlider>(), false);
            cell.Add<Repeater>(again => again.Play = () => motion.AnimationToValue((full = !full) ? 1 : 0, 1.2f, text: words, textFormat: "{0} of 1"));
        }),
    ];

    public static Node Build()
    {
        var scene = Node.Filling("Animator");
        PageGround.Build(scene, Theme.Page);
        var cells = Node.At("Properties", scene, 0, 0, World.Width, 1200);
        Fill(cells, 40, Properties);
        var parts = cells.GetAllBelow<cwAnimate>();
        // Start each animation slightly later than the one before.
        for (var i = 0; i < parts.Count; i++)
            parts[i].SetStartEndDeltas(0.5f * i / parts.Count, 0.5f + 0.5f * i / parts.Count);
        var animator = cells.Add<cwAnimator>(animator => (animator.OpenDuration, animator.CloseDuration, animator.AutoLoop) = (2, 2, true));
        scene.Add<ShowAtStart>(start => start.Show = () => animator.Open());
        Fill(scene, 60 + StepY * 4, SelfRunning);
        return scene;
    }

    private static void Fill(Node scene, float top, (string Name, Action<Node> Fill)[] samples)
    {
        for (var i = 0; i < samples.Length; i++)
        {
            var card = Lay.Area(
                scene,
                samples[i].Name,
                Left + i % Columns * StepX,
                top + i / Columns * StepY,
                Side,
                StepY - 16,
                Theme.Paper,
                Theme.RadiusMedium
            );
            Lay.Words(card.Node, samples[i].Name, 8, Side - 8, Side - 16, 40, 24, Theme.InkSoft, align: TextAlign.Centre);
            samples[i].Fill(Node.At("Sample", card.Node, 0, 0, Side, Side));
        }
    }

    private static T Add<T>(Component sample, Action<T>? set = null)
        where T : Component, new()
    {
        var part = new T();
        set?.Invoke(part);
        return sample.Node.Add(part);
    }

    private static Node Sample(Node cell, float side) => Node.At("Sample", cell, (Side - side) / 2, (Side - side) / 2, side, side);

    private static Panel Tile(Node cell, float side = SampleSide) =>
        Sample(cell, side).Add<Panel>(panel => (panel.Color, panel.Radius) = (Theme.LightBlue, Theme.RadiusMedium));

    private static Icon Sign(Node cell, string picture, Color color) =>
        Sample(cell, SampleSide).Add<Icon>(icon => (icon.Picture, icon.Color) = (picture, color));

    private static Text Word(Node cell, string words)
    {
        var text = Lay.Words(cell, words, 8, 0, Side - 16, Side, 44, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        text.Wrap = true;
        return text;
    }
}
