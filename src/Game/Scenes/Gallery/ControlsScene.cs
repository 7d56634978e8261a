/*
 * Builds one scene in three sections from top to bottom: buttons, then a toggle and a slider, then
 * a scrolling page of scrolling shelves. Build gives each section its top, and the sections place
 * their parts relative to it. Title and MakeButton are shared helpers, and the local function
 * Filled turns a node into a scroll view along one axis. Composite controls are put together from
 * plain nodes first, and the component that drives them is added last because it needs references
 * to those nodes.
 */
using System.Numerics;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows every control in every state, to look at and to try.</summary>
public static class ControlsScene
{
    private const float Left = 96;
    /// <summary>
    /// A button's width of 384 plus a gap of 64.
    /// </summary>
    private const float Column = 448;

    public static Node Build()
    {
        var scene = Node.Filling("Controls");
        PageGround.Build(scene, Theme.Page);
        // The tops are fixed by hand and must leave room for the section above. The buttons'
        // second row ends at 96 + 256 + 120 = 472, before 520, and the toggle ends at 520 + 96 +
        // 96 = 712, before 860.
        Buttons(scene, 96);
        Switches(scene, 520);
        Lists(scene, 860);
        return scene;
    }

    private static void Buttons(Node scene, float top)
    {
        Title(scene, top, "Buttons");
        MakeButton(scene, "Play", Left, top + 96, Theme.Action);
        MakeButton(scene, "Chosen", Left + Column, top + 96, Theme.Action).Chosen = true;
        MakeButton(scene, "Off", Left + 2 * Column, top + 96, Theme.Action).Interactable = false;

        var counted = MakeButton(scene, "Press me", Left, top + 256, Theme.Collect);
        // The handler captures this local, so the count lives as long as the handler and starts
        // again with each Build. It is raised before it is read, so the first press shows 1.
        var presses = 0;
        // The text sits on the Label child that MakeButton adds, not on the button's own node,
        // hence the search below it.
        counted.Clicked += () => counted.Node.GetBelow<Text>()!.Value = $"{++presses} times";

        var card = Node.At("Card", scene, Left + 2 * Column, top + 256, 384, 120);
        card.Add<Panel>(static panel => (panel.Color, panel.Radius) = (Theme.Paper, Theme.RadiusMedium));
        card.Add<Text>(static text =>
        {
            text.Value = "A card";
            text.Size = Theme.Body;
            text.Color = Theme.Ink;
            text.Align = TextAlign.Centre;
            text.VerticalAlign = TextVerticalAlign.Middle;
        });
        // These values describe the closed end of the movement: tilted, at 0.6 of the size and
        // nearly transparent. The open end is the card as laid out above.
        var tween = card.Add<Tween>(static tween =>
        {
            tween.ClosedRotation = -8;
            tween.ClosedScale = new Vector2(0.6f);
            tween.ClosedAlpha = 0.2f;
            tween.Duration = Theme.PanelTime;
        });
        // Fixes the state the card starts from, before a press can call Play.
        tween.Set(true);
        MakeButton(scene, "Open, close", Left + Column, top + 256, Theme.Action).Clicked += tween.Play;
    }

    private static void Switches(Node scene, float top)
    {
        Title(scene, top, "Toggle and slider");
        var box = Node.At("Toggle", scene, Left, top + 96, 96, 96);
        box.Add<Panel>(static panel => (panel.Color, panel.Radius, panel.Border, panel.BorderWidth) = (Theme.Paper, Theme.RadiusMedium, Theme.InkFaint, 4));
        // Centred in the box: 24 + 48 + 24 = 96.
        var mark = Node.At("Mark", box, 24, 24, 48, 48);
        mark.Add<Panel>(static panel => (panel.Color, panel.Radius) = (Theme.Right, Theme.RadiusSmall));
        box.Add<Toggle>(toggle => (toggle.Mark, toggle.On) = (mark, true));

        // 832 wide, so its right edge at 1376 lines up with that of the third button column: 96 +
        // 896 + 384.
        var track = Node.At("Slider", scene, Left + Column, top + 96, 2 * Column - 64, 96);
        // The track draws nothing itself. The hit area lets its full height of 96 be touched,
        // although the groove is much thinner.
        track.Add<HitArea>();
        var groove = Node.Filling("Groove", track);
        // Insets of 40 above and below leave a groove 16 high, so the radius of 8 rounds its ends
        // fully.
        groove.Rect.Fill(0, 40, 0, 40);
        groove.Add<Panel>(static panel => (panel.Color, panel.Radius) = (Theme.InkFaint, 8));
        var fill = Node.Filling("Fill", groove);
        fill.Add<Panel>(static panel => (panel.Color, panel.Radius) = (Theme.Action, 8));
        // 64 across, with a radius of 32 on its panel, makes the handle a circle.
        var handle = new Node("Handle", track) { Rect = { SizeOffset = new Vector2(64) } };
        handle.Add<Panel>(static panel => (panel.Color, panel.Radius, panel.Shadow, panel.ShadowBlur) = (Theme.Paper, 32, Theme.Ink.Fade(0.3f), 16));
        // The slider places both fill and handle from its value, so neither gets a position above.
        track.Add<Slider>(slider => (slider.Target, slider.Fill, slider.Handle, slider.Value) = (handle.Get<Panel>(), fill, handle, 0.4f));
    }

    private static void Lists(Node scene, float top)
    {
        Title(scene, top, "Scroll views: a page with shelves");
        var page = Node.At("Page", scene, Left, top + 96, World.Width - 2 * Left, 1000);
        page.Add<Panel>(static panel => (panel.Color, panel.Radius) = (Theme.Paper, Theme.RadiusLarge));
        // Uses the same radius as the panel, so that scrolled shelves are cut off along the page's
        // rounded corners.
        page.Add<Mask>(static mask => mask.Radius = Theme.RadiusLarge);
        var content = Filled(page, horizontal: false);
        // The group stretches the shelves to the page's width, so their own width of 100 doesn't
        // matter. Their height of 240 does: eight shelves and seven gaps take 8 * 240 + 7 * 32 =
        // 2144, more than the page's 1000, so there is something to scroll.
        var column = content.Add<VerticalGroup>(static group =>
        {
            group.Padding = new Padding(Theme.Margin);
            group.Spacing = 32;
            group.GivesWidth = true;
            group.ExpandsWidth = true;
        });
        for (var row = 1; row <= 8; row++)
        {
            var shelf = new Node($"Shelf {row}", content) { Rect = { SizeOffset = new Vector2(100, 240) } };
            // Each shelf is a scroll view of its own inside the page's, one sideways and the other
            // up and down.
            var cards = Filled(shelf, horizontal: true);
            cards.Add<HorizontalGroup>(static group => (group.Spacing, group.Align) = (Theme.Gap, Align.MiddleLeft));
            for (var place = 1; place <= 12; place++)
            {
                var card = new Node($"{row}.{place}", cards) { Rect = { SizeOffset = new Vector2(200, 220) } };
                card.Add<Panel>(panel => (panel.Color, panel.Radius, panel.Edge) = (row % 2 == 0 ? Theme.LightBlue : Theme.Green, Theme.RadiusMedium, 8));
                card.Add<Text>(text =>
                {
                    text.Value = card.Name;
                    text.Size = Theme.Heading;
                    text.Align = TextAlign.Centre;
                    text.VerticalAlign = TextVerticalAlign.Middle;
                });
                // No handler is attached. The button is there to be pressed and dragged within the
                // two nested scroll views.
                card.Add<Button>();
            }
        }

        // Makes the view scroll along one axis and returns the content node, to which callers add
        // their items and a layout group. The content stretches with the view across the scrolling
        // axis and takes its length from its items along it.
        static Node Filled(Node view, bool horizontal)
        {
            var content = new Node("Content", view);
            // Sideways, the anchors run from (0, 0) to (0, 1): the left edge at full height. Up
            // and down, they run from (0, 1) to (1, 1): the top edge at full width.
            content.Rect.AnchorMin = horizontal ? Vector2.Zero : new Vector2(0, 1);
            content.Rect.AnchorMax = horizontal ? new Vector2(0, 1) : Vector2.One;
            content.Rect.Pivot = new Vector2(0, 1);
            // No offset means exactly the view's size across. Along the scrolling axis the length
            // is zero until FitContent sets it.
            content.Rect.SizeOffset = default;
            content.Add<FitContent>(fit => (fit.Width, fit.Height) = horizontal ? (Fit.Preferred, Fit.None) : (Fit.None, Fit.Preferred));
            view.Add<ScrollView>(scroll => (scroll.Content, scroll.Horizontal, scroll.Vertical) = (content, horizontal, !horizontal));
            return content;
        }
    }

    private static void Title(Node scene, float top, string words) =>
        Node.At(words, scene, Left, top, World.Width - 2 * Left, 72)
            .Add<Text>(text => (text.Value, text.Face, text.Size, text.Color) = (words, Face.Fraunces700, Theme.Heading, Theme.Ink));

    /// <summary>
    /// Returns the Button rather than its node, so that callers can set its state or add a handler.
    /// The panel gets no colour here, because the button's tints supply it.
    /// </summary>
    private static Button MakeButton(Node scene, string words, float left, float top, Color color)
    {
        var node = Node.At(words, scene, left, top, 384, 120);
        node.Add<Panel>(static panel => (panel.Radius, panel.Edge) = (Theme.RadiusMedium, 8));
        // Made before the button, which takes it as the group to fade.
        var group = node.Add<CanvasGroup>();
        Node.Filling("Label", node)
            .Add<Text>(text =>
            {
                text.Value = words;
                text.Face = Face.Figtree700;
                text.Size = 44;
                text.Align = TextAlign.Centre;
                text.VerticalAlign = TextVerticalAlign.Middle;
            });
        return node.Add<Button>(button => (button.FadedGroup, button.Tints) = (group, Tints.Of(color, Theme.Chosen)));
    }
}
