using System.Collections;
using System.Numerics;
using Gridwise.Ui.Spare;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows a picture that is zoomed with two fingers. Without a touch screen, the fingers are simulated.</summary>
public static class PinchScene
{
    private const float Side = 900;
    private const float Picture = 300;

    public static Node Build()
    {
        var scene = Node.Filling("Pinch");
        PageGround.Build(scene, Theme.Page);
        var ground = Lay.Card(scene, "Card", (World.Width - Side) / 2, 500, Side, Side);
        var card = ground.Node;
        var picture = Lay.Glyph(card, "sudoku", (Side - Picture) / 2, (Side - Picture) / 2, Picture, Theme.Ink);
        card.Add(new Pinched { Ground = ground, Picture = picture.Rect });
        card.Add<PinchInputHandler>();
        card.Add<Repeater>(again => again.Play = () => again.Run(Pinch(card)));
        return scene;
    }

    private static IEnumerator Pinch(Node card)
    {
        const int first = 8;
        const int second = 9;
        var (input, middle) = (World.Current.Input, card.Centre);
        input.PointerPressed(middle - Apart(0), id: first);
        input.PointerPressed(middle + Apart(0), id: second);
        yield return Animations.Steps(1.5f, share =>
        {
            input.PointerMoved(middle - Apart(share), first);
            input.PointerMoved(middle + Apart(share), second);
        });
        input.PointerReleased(middle - Apart(1), id: first);
        input.PointerReleased(middle + Apart(1), id: second);

        static Vector2 Apart(float share) => new(100 + 250 * MathF.Sin(MathF.PI * 0.75f * share), 0);
    }

    /// <summary>Zooms the picture with the fingers.</summary>
    private sealed class Pinched : Component, IPinchHandler
    {
        public required Panel Ground { get; init; }
        public required RectTransform Picture { get; init; }

        public void OnPinchStart() => (Ground.Border, Ground.BorderWidth) = (Theme.Chosen, 12);

        public void OnPinchEnd() => Ground.BorderWidth = 0;

        public void OnPinchZoom(float gapDelta) => Picture.Scale = Vector2.Clamp(Picture.Scale + new Vector2(gapDelta / PinchScene.Picture), new(0.5f), new(3));
    }
}
