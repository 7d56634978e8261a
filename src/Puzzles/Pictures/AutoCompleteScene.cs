namespace Gridwise.Puzzles.Pictures;

/// <summary>Creates the heart with the number of lives for automatic completion.
/// Pressing it shows an explanation on a card above it, where new lives are sold when they are used up.</summary>
public static class AutoCompleteScene
{
    public const float Width = 190;
    public const float Height = 112;

    private const float CardWidth = 700;
    private const float CardHeight = 330;
    private const float Gap = 20;

    public static AutoCompleteButton Build(Node desk, float left, float top, PuzzleType type, Action? recharge = null)
    {
        const float heart = 68;
        const float tick = 104;
        const float padding = 36;
        var key = Lay.Area(desk, "Lives", left, top, Width, Height, Theme.Paper, Theme.RadiusMedium);
        key.Edge = 8;
        key.EdgeColor = Theme.ButtonEdge;
        var icon = Lay.Glyph(key.Node, "heart", 28, (Height - heart) / 2, heart, AutoCompleteButton.AtRest);
        var lives = Lay.Words(key.Node, "", 28 + heart, 0, Width - heart - 48, Height, 48, Theme.Ink, Face.Figtree700, TextAlign.Centre);

        var card = Lay.Card(desk, "About the lives", left + Width - CardWidth, top - CardHeight - Gap, CardWidth, CardHeight).Node;
        card.Active = false;
        var message = Lay.Words(card, "", padding, 0, CardWidth - 2 * padding, CardHeight, Theme.Label, Theme.Ink, Face.Figtree500);
        (message.Wrap, message.ShrinkTo) = (true, 28);
        var price = Node.At("Price", card, CardWidth - padding - tick - 140, CardHeight - padding - tick, 130, tick);
        Lay.Glyph(price, "coin", 0, (tick - 44) / 2, 44);
        Lay.Words(price, Numbers.Text(-AutoCompleteButton.RechargeCost), 50, 0, 80, tick, Theme.Label, Theme.Ink, Face.Figtree700);
        var ok = PushButton.Build(card, "", CardWidth - padding - tick, CardHeight - padding - tick, tick, Theme.Collect, "tick", tick);
        ok.Clicked += () => recharge?.Invoke();

        var button = key.Node.Add(
            new AutoCompleteButton
            {
                Icon = icon,
                LivesRemaining = lives,
                Message = message,
                MessageCard = card,
                TokensTextAndIcon = price,
                OKButton = ok.Node,
                puzzleType = type,
                LayMessage = aboveThePrice =>
                    message.Rect.Place(padding, aboveThePrice ? Gap : 0, CardWidth - 2 * padding, CardHeight - (aboveThePrice ? Gap + padding + tick : 0)),
            }
        );
        key.Node.Add<Button>(press => (press.Target, press.Toggles) = (key, true)).Clicked += button.Clicked;
        return button;
    }
}
