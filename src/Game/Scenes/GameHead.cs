namespace Gridwise.Scenes;

/// <summary>Places the parts of a game's header: in a bar at the top of the page, or at the top of the wide sheet's column.</summary>
public static class GameHead
{
    private const float ButtonTop = (Theme.HeaderHeight - RoundButton.Side) / 2;
    private const float MenuLeft = World.Width - Theme.Margin - RoundButton.Side;
    private const float TitleLeft = Theme.Margin + RoundButton.Side + 24;

    /// <summary>The space for undo and redo beside the menu, and for the coins beside them.</summary>
    private const float UndoRoom = 272;
    private const float CoinsGap = 32;
    private const float CoinsRoom = 268;

    /// <summary>The left edge of the help button, after the longest name of a difficulty.</summary>
    private const float HelpLeft = TitleLeft + 212;

    private const float LongNumber = 130;

    private const float Left = WideDesk.ColumnLeft;
    private const float Right = WideDesk.ColumnLeft + WideDesk.ColumnWidth;
    private const float Top = WideDesk.Edge;
    private const float Row = 96;
    private const float Step = Row + WideDesk.Gap;

    public static void Lay(Header header, RectTransform purse, RectTransform menu)
    {
        header.BarColor.Enabled = !WideSheet.IsShown;
        if (WideSheet.IsShown)
            LayInColumn(header, purse, menu);
        else
            LayOnPage(header, purse, menu);
    }

    private static void LayOnPage(Header header, RectTransform purse, RectTransform menu)
    {
        Round(header.backButton!.Rect, Theme.Margin, ButtonTop, RoundButton.Side);
        Round(menu, MenuLeft, ButtonTop, RoundButton.Side);
        Round(header.undoButton!.Rect, MenuLeft - UndoRoom, ButtonTop, RoundButton.Side);
        Round(header.redoButton!.Rect, MenuLeft - UndoRoom / 2, ButtonTop, RoundButton.Side);
        var right = MenuLeft - (header.ShowsUndo ? UndoRoom : 0) - CoinsGap;
        purse.AnchoredPosition = new(right - World.Width, -(Theme.HeaderHeight - PurseRow.Height) / 2);
        // Shrink large numbers of coins, which would otherwise cover the puzzle's number.
        purse.Width = CoinsRoom - CoinsGap - 12;
        Words(header.dateText, TitleLeft, 36, right + CoinsGap - CoinsRoom - TitleLeft, 80, 64, 40);
        Words(header.secondLine!, TitleLeft + 48, 122, 150, 44, 34, 22);
        header.secondLine!.Color = Theme.InkSoft;
        Words(header.numberText!, HelpLeft + 260, 122, 180, 44, 34);
        header.difficultySign!.Rect.Place(TitleLeft, 126, 36, 36);
        header.helpButton!.Node.Active = true;
        Ui.Pieces.Lay.Scaled(header.helpButton.Rect, HelpLeft, 119, header.helpButton.Rect.Width, header.helpButton.Rect.Height, 1);
    }

    private static void LayInColumn(Header header, RectTransform purse, RectTransform menu)
    {
        Round(header.backButton!.Rect, Left, Top, Row);
        Round(menu, Right - Row, Top, Row);
        Round(header.redoButton!.Rect, Right - Row - Step, Top, Row);
        Round(header.undoButton!.Rect, Right - Row - 2 * Step, Top, Row);
        var right = Right - Row - (header.ShowsUndo ? 2 * Step : 0) - WideDesk.Gap;
        purse.AnchoredPosition = new(right - WideSheet.Width, -Top - (Row - PurseRow.Height) / 2);
        purse.Width = PurseRow.Width;

        var (sign, level, number, title) = (header.difficultySign!.Rect, header.secondLine!, header.numberText!, header.dateText);
        var hasLevel = level.Value.Length > 0;
        var left = Left + Step + 8;
        // The help button comes after these texts. The same help is always available in the menu.
        var (helpMiddle, helpScale) = header.IsLow ? (Top + 78, 0.72f) : (Top + Row / 2, 0.92f);
        if (header.IsLow)
        {
            level.Color = Theme.InkSoft;
            Words(title, left, Top + 1, right - 220 - left, 60, 60, 36);
            sign.Place(left, Top + 63, 30, 30);
            if (hasLevel)
                left += 40;
            Words(level, left, Top + 61, 200, 34, 28);
            if (hasLevel)
                left += level.PreferredWidth + 12;
            Words(number, left, Top + 61, 200, 34, 28);
            left += number.PreferredWidth;
        }
        else
        {
            Words(title, Left, 154, WideDesk.ColumnWidth, 112, 84, 56);
            sign.Place(left, Top + 26, 44, 44);
            if (hasLevel)
                left += 56;
            Words(level, left, Top + 11, 240, 40, 34);
            level.Color = Theme.Ink;
            Words(number, left, hasLevel ? Top + 51 : Top, 240, hasLevel ? 34 : Row, 28);
            // If the number is long, as in special issues, there is no space for the button beside it, so put it in the line above.
            if (hasLevel && number.PreferredWidth > LongNumber)
                (helpMiddle, helpScale, left) = (Top + 30, 0.76f, left + level.PreferredWidth);
            else
                left += Math.Max(level.PreferredWidth, number.PreferredWidth);
        }
        var help = header.helpButton!;
        help.Node.Active = header.OffersHelp;
        Ui.Pieces.Lay.Scaled(help.Rect, left + 14, helpMiddle - help.Rect.Height * helpScale / 2, help.Rect.Width, help.Rect.Height, helpScale);
        // Shrink large numbers of coins, which would otherwise be behind the button.
        if (header.OffersHelp)
            purse.Width = Math.Min(PurseRow.Width, right - left - 14 - help.Rect.Width * helpScale - WideDesk.Gap);
    }

    private static void Round(RectTransform button, float left, float top, float side) =>
        Ui.Pieces.Lay.Scaled(button, left, top, RoundButton.Side, RoundButton.Side, side / RoundButton.Side);

    public static void Words(Text words, float left, float top, float width, float height, float size, float shrinkTo = 0)
    {
        words.Rect.Place(left, top, width, height);
        (words.Size, words.ShrinkTo) = (size, shrinkTo);
    }
}
