using System.Numerics;

namespace Gridwise.Scenes.Pieces;

/// <summary>Builds the row with the player's coins and tokens, which is the same in all headers.</summary>
public static class PurseRow
{
    public const float Height = 76;

    public const float Width = 420;

    private const float SignSide = 56;
    private const float NarrowestPill = 150;
    private const float Gap = 12;

    private static readonly Padding Inset = new(10, 0, 26, 0);

    /// <param name="right">The distance of the row from the parent's right edge.</param>
    /// <param name="inGame">Whether it is for a game, which shows only coins, in ink on a grey header.</param>
    /// <param name="opens">Whether a click opens the currency panel.</param>
    public static Purse Build(Node parent, float right, float top, bool inGame = false, bool opens = true)
    {
        var row = Node.At("Purse", parent, 0, top, Width, Height);
        row.Rect.Attach(new Vector2(1, 1), new Vector2(1, 1), new Vector2(-right, -top), new Vector2(Width, Height));
        row.Add<HorizontalGroup>(group =>
        {
            group.Spacing = Gap;
            group.Align = Align.MiddleRight;
            group.GivesWidth = true;
        });
        var cloud = Lay.RowGlyph(row, "cloud", SignSide, inGame ? Theme.InkSoft : Theme.OnColour).Node;
        return row.Add<Purse>(purse =>
        {
            purse.CloudSign = cloud;
            (purse.Coins, purse.CoinSign) = Pill(row, "coin", inGame, opens ? static () => CurrencyPanel.instance?.Clicked_Coins() : null);
            if (inGame)
                return;
            (purse.Tokens, purse.TokenSign) = Pill(row, "token", false, opens ? static () => CurrencyPanel.instance?.Clicked_Tokens() : null);
            purse.Countdown = Countdown(purse.TokenSign.Parent!);
        });
    }

    /// <summary>Changes the colours of a page's row: for the page's own background, or for the header bar.</summary>
    public static void Print(Purse purse, bool onPaper)
    {
        var row = purse.Get<HorizontalGroup>()!;
        (row.Align, row.Spacing) = onPaper ? (Align.MiddleCentre, 24) : (Align.MiddleRight, Gap);
        foreach (var amount in new[] { purse.Coins, purse.Tokens! })
        {
            var pill = amount.Node.Parent!;
            pill.Get<Panel>()!.Color = onPaper ? Color.Clear : Theme.Purse;
            pill.Get<HorizontalGroup>()!.Padding = onPaper ? new Padding(0, 0, 0, 0) : Inset;
            pill.Get<LayoutItem>()!.MinimumWidth = onPaper ? 0 : NarrowestPill;
            amount.Label.Color = onPaper ? Theme.Ink : Theme.OnColour;
        }
        foreach (var graphic in purse.Countdown!.Node.GetAllBelow<Graphic>())
            graphic.Color =
                onPaper ? Theme.InkSoft
                : graphic is Text ? Theme.OnColour
                : Theme.OnColourSoft;
    }

    /// <summary>Changes the colours of a copy that lies above the darkened original.</summary>
    public static void Light(Purse purse, bool overPaper)
    {
        Print(purse, overPaper);
        // Keep amounts and icons in the same places as in the original.
        if (overPaper)
            purse.Get<HorizontalGroup>()!.Spacing = 8;
        foreach (var amount in new[] { purse.Coins, purse.Tokens! })
        {
            var pill = amount.Node.Parent!;
            pill.Get<Panel>()!.Color = Theme.LitPurse;
            if (overPaper)
                pill.Get<HorizontalGroup>()!.Padding = new Padding(8, 0, 8, 0);
            amount.Label.Color = Theme.OnColour;
        }
        foreach (var graphic in purse.Countdown!.Node.GetAllBelow<Graphic>())
            graphic.Color = Theme.OnColour;
    }

    private static (MonetaryValue Amount, Node Sign) Pill(Node row, string sign, bool inGame, Action? pressed)
    {
        var pill = Lay.Area(row, sign, 0, 0, NarrowestPill, Height, inGame ? Color.Clear : Theme.Purse, Height / 2);
        pill.TakesHits = pressed is not null;
        pill.Node.Add<HorizontalGroup>(group =>
        {
            group.Padding = Inset;
            group.Spacing = 12;
            group.Align = Align.MiddleLeft;
            group.GivesWidth = true;
        });
        pill.Node.Add<LayoutItem>(item => item.MinimumWidth = NarrowestPill);
        var icon = Lay.RowGlyph(pill.Node, sign, SignSide);
        var amount = Lay.Words(pill.Node, "0", 0, 0, 60, Height, 38, inGame ? Theme.Ink : Theme.OnColour, Face.Figtree700);
        // Shrink a million, so that it fits, too.
        amount.ShrinkTo = 18;
        if (pressed is not null)
            pill.Node.Add<Button>().Clicked += pressed;
        return (amount.Node.Add(new MonetaryValue { Label = amount }), icon.Node);
    }

    /// <summary>Builds the countdown below the tokens, for the next free one.</summary>
    private static FreeTokenProgress Countdown(Node pill)
    {
        const float height = 36;
        var line = Node.At("Next free token", pill, 0, 0, 130, height);
        line.Rect.Attach(new Vector2(0.5f, 0), new Vector2(0.5f, 1), new Vector2(0, -4), new Vector2(130, height));
        line.Add<LayoutItem>(item => item.Ignored = true);
        Lay.Glyph(line, "clock", 4, 3, 30, Theme.OnColourSoft);
        var time = Lay.Words(line, "", 40, 0, 90, height, Theme.Caption, Theme.OnColour);
        return WalletScene.Counting(line, time);
    }
}
