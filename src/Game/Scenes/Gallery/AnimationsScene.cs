using System.Collections;
using System.Numerics;

namespace Gridwise.Scenes.Gallery;

/// <summary>Repeats every animation, each with its own sample.</summary>
public static class AnimationsScene
{
    private const int Columns = 6;
    private const float Left = 48;
    private const float Top = 40;
    private const float StepX = 240;
    private const float StepY = 284;
    private const float Side = 224;
    private const float SampleSide = 120;

    private static readonly (string Name, Func<Node, IEnumerator> Play)[] All =
    [
        ("FadeOn", cell => Animations.FadeOn(Tile(cell, false))),
        ("FadeOn, group", cell => Animations.FadeOn(Group(cell))),
        ("FadeOn, text", cell => Animations.FadeOn(Word(cell, false))),
        ("FadeOff", cell => Animations.FadeOff(Tile(cell))),
        ("FadeOff, group", cell => Animations.FadeOff(Group(cell))),
        ("FadeInCanvas", cell => Animations.FadeInCanvas(Group(cell), makeActive: true)),
        ("FadeOutCanvas", cell => Animations.FadeOutCanvas(Group(cell))),
        ("FadeOut...Destroy", cell => Group(cell) is var group ? Animations.FadeOutCanvasGroupThenDestroy(group.Node, group, 0, 0.4f) : null!),
        ("FadeInRawImage", cell => Animations.FadeInRawImage(Picture(cell))),
        ("FadeToNewText", cell => Animations.FadeToNewText(Word(cell), "Night")),
        ("CrossFadeColor", cell => Animations.CrossFadeColor(Tile(cell), Theme.Done)),
        ("... between two", cell => Animations.CrossFadeColor(Tile(cell), Theme.Wrong, Theme.Right, 0.6f)),
        ("... of a button", cell => Animations.CrossFadeColor(Control(cell), Theme.Action, Theme.Chosen, 0.6f)),
        ("SetTextColor", cell => Animations.SetTextColor(Word(cell), Theme.Wrong)),
        ("SetActive", cell => Animations.SetActive(Tile(cell, false).Node, true, 0.5f)),
        ("HideObject", cell => Animations.HideObject(Tile(cell).Node, 0.5f)),
        ("EnableCanvas", cell => Animations.EnableCanvas(Layer(cell, false), 0.5f)),
        ("DisableCanvas", cell => Animations.DisableCanvas(Layer(cell, true), 0.5f)),
        ("PulseObject", cell => Animations.PulseObject(Tile(cell).Node)),
        ("PulseNumberLetter", cell => Animations.PulseNumberLetter(Word(cell))),
        ("PulseText", cell => Animations.PulseText(Word(cell), Theme.Action)),
        ("PulsePixel", cell => Animations.PulsePixel(Tile(cell), Theme.Ink)),
        ("PulseCross", cell => Animations.PulseCross(Sign(cell, "close", Theme.Action))),
        ("PulseCrossToColor", cell => Animations.PulseCrossToColor(Sign(cell, "close", Theme.InkFaint), Tile(cell, false), Theme.Ink)),
        ("SpinInObject", cell => Animations.SpinInObject(Tile(cell), Word(cell, size: 120))),
        ("RevealNumberLetter", cell => Animations.RevealNumberLetter(Word(cell, false), Theme.Ink)),
        ("..._White", cell => Animations.RevealNumberLetter_White(Word(cell, false), Theme.Action)),
        ("revealError", cell => Animations.revealError(Sign(cell, "close", Theme.Wrong))),
        ("revealPermanent", cell => Animations.revealPermanent(Sign(cell, "tick", Theme.Right))),
        ("hideError", cell => Animations.hideError(Sign(cell, "close", Theme.Wrong))),
        ("Scale", cell => Animations.Scale(Tile(cell).Rect, new Vector2(1.3f), 0.4f)),
        ("ScaleOn", cell => Animations.ScaleOn(Tile(cell, false).Node)),
        ("ScaleOn, to a size", cell => Animations.ScaleOn(Tile(cell, false).Node, new Vector2(1.3f, 0.6f))),
        ("ScaleOff", cell => Animations.ScaleOff(Tile(cell).Node)),
        ("Resize", cell => Animations.Resize(Tile(cell).Node, new Vector2(190, 70))),
        ("SlideOff", cell => Animations.SlideOff(Tile(cell).Rect, 0.2f, 0.6f)),
        ("SlidePostionX", cell => Animations.SlidePostionX(Tile(cell).Rect, Side - SampleSide / 2)),
        ("SlidePostionY", cell => Animations.SlidePostionY(Tile(cell).Rect, -SampleSide / 2)),
    ];

    public static Node Build()
    {
        var scene = Node.Filling("Animations");
        PageGround.Build(scene, Theme.Page);
        for (var i = 0; i < All.Length; i++)
        {
            var (name, play) = All[i];
            var card = Lay.Area(scene, name, Left + i % Columns * StepX, Top + i / Columns * StepY, Side, StepY - 16, Theme.Paper, Theme.RadiusMedium);
            Lay.Words(card.Node, name, 8, Side, Side - 16, 40, 24, Theme.InkSoft, align: TextAlign.Centre).ShrinkTo = 18;
            var cell = Node.At("Sample", card.Node, 0, 0, Side, Side);
            cell.Add<Mask>();
            card.Node.Add<Repeater>(again =>
                again.Play = () =>
                {
                    cell.DestroyChildren();
                    again.StopRoutines();
                    again.Run(play(cell));
                }
            );
        }
        return scene;
    }

    private static Node Sample(Node cell, bool shown)
    {
        var sample = Node.At("Tile", cell, (Side - SampleSide) / 2, (Side - SampleSide) / 2, SampleSide, SampleSide);
        sample.Active = shown;
        return sample;
    }

    private static Panel Tile(Node cell, bool shown = true) =>
        Sample(cell, shown).Add<Panel>(panel => (panel.Color, panel.Radius) = (Theme.LightBlue, Theme.RadiusMedium));

    private static Icon Sign(Node cell, string picture, Color color) => Sample(cell, true).Add<Icon>(icon => (icon.Picture, icon.Color) = (picture, color));

    private static Text Word(Node cell, bool shown = true, float size = 52) =>
        Sample(cell, shown)
            .Add<Text>(text =>
            {
                text.Value = "Day";
                text.Size = size;
                text.Color = Theme.Ink;
                text.Face = Face.Fraunces700;
                (text.Align, text.VerticalAlign) = (TextAlign.Centre, TextVerticalAlign.Middle);
            });

    private static CanvasGroup Group(Node cell) => Tile(cell).Node.Add<CanvasGroup>();

    private static RawImage Picture(Node cell) =>
        Sample(cell, true)
            .Add<RawImage>(image =>
                (image.Texture, image.Color) = (Texture.FromPixels(2, 2, [Theme.Done, Theme.Going, Theme.Wrong, Theme.Action]), Color.Black.Fade(0))
            );

    private static Button Control(Node cell)
    {
        var ground = Tile(cell);
        ground.Color = Color.White;
        return ground.Node.Add<Button>(button => button.Tints = Tints.Of(Theme.Action, Theme.Chosen));
    }

    private static Canvas Layer(Node cell, bool on)
    {
        var canvas = Tile(cell).Node.Add<Canvas>();
        canvas.Enabled = on;
        return canvas;
    }
}
