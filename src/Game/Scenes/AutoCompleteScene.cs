namespace Gridwise.Scenes;

/// <summary>The button that says how many lives are left for automatic completion.</summary>
public static class AutoCompleteScene
{
    public const float Width = 1326, Height = 220;

    public static AutoCompleteButton Build(Node parent, float left, float top, PuzzleType type)
    {
        const float heart = 132, price = 250;
        var card = Lay.Card(parent, "Auto complete", left, top, Width, Height).Node;
        var icon = Lay.Glyph(card, "heart", 40, (Height - heart) / 2, heart, Theme.Ink);
        var lives = Lay.Words(card, "", 40 + heart, 0, 96, Height, Theme.Title, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        var message = Lay.Words(card, "", 290, 12, Width - 290 - price - 24, Height - 24, 30, Theme.Ink, Face.Figtree500);
        (message.Wrap, message.ShrinkTo) = (true, 26);
        var cost = Node.At("Price", card, Width - price, 0, price - 140, Height);
        Lay.Glyph(cost, "coin", 0, (Height - 44) / 2, 44);
        Lay.Words(cost, "100", 50, 0, 80, Height, Theme.Label, Theme.Ink, Face.Figtree700);
        var recharge = PushButton.Build(card, "", Width - 136, (Height - 104) / 2, 104, Theme.Collect, "tick", 104);
        return card.Add<AutoCompleteButton>(button =>
        {
            (button.Icon, button.LivesRemaining, button.Message) = (icon, lives, message);
            (button.TokensTextAndIcon, button.OKButton, button.puzzleType) = (cost, recharge.Node, type);
        });
    }
}
