namespace Gridwise.Scenes;

/// <summary>The sheet with the player's account on the magazine's server.</summary>
public static class AccountScene
{
    private const float Width = 1120, Height = 1240, Padding = Theme.PopupPadding, Inner = Width - 2 * Padding, Gap = 20, Half = (Inner - Gap) / 2;

    public static AccountSheet Build(Node layer)
    {
        var sheet = PopupFrame.Build<AccountSheet>(layer, "Account", Height, Width);
        Lay.Words(sheet.Node, StringTable.Get("account_title"), Padding, Padding, 700, 78, Theme.Title, Theme.Ink, Face.Fraunces700);
        RoundButton.Build(sheet.Node, "close", Width - 40 - RoundButton.Side, 40, true, color: Theme.PaperShade).Clicked += sheet.ClosePressed;
        sheet.Words = Paragraph(sheet.Node, 180, 110);
        sheet.Answer = Paragraph(sheet.Node, Height - Padding - 80, 80);
        sheet.Answer.Color = Theme.Action;
        ForNobody(sheet);
        ForPlayer(sheet);
        sheet.Node.Active = false;
        return sheet;
    }

    private static void ForNobody(AccountSheet sheet)
    {
        var part = sheet.ForNobody = Node.Filling("Nobody is signed in", sheet.Node);
        sheet.Email = Field(part, "account_email", 320);
        sheet.Password = Field(part, "account_password", 440);
        sheet.Password.Masked = true;
        sheet.PlayerName = Field(part, "account_name", 560);
        PushButton.Build(part, StringTable.Get("account_in"), Padding, 690, Half, Theme.Action).Clicked += sheet.SignInPressed;
        PushButton.Build(part, StringTable.Get("account_register"), Padding + Half + Gap, 690, Half, Theme.PaperShade).Clicked += sheet.RegisterPressed;
        sheet.CopyWords = Paragraph(part, 860, 100);
        var copy = PushButton.Build(part, StringTable.Get("account_copy.delete"), Padding, 970, Half, Theme.PaperShade);
        copy.Clicked += sheet.CopyPressed;
        sheet.CopyButton = copy.Node.GetBelow<Text>()!;
    }

    private static void ForPlayer(AccountSheet sheet)
    {
        var part = sheet.ForPlayer = Node.Filling("The player", sheet.Node);
        Lay.Words(part, StringTable.Get("account_others"), Padding, 360, Inner - SwitchPiece.Width - Gap, SwitchPiece.Height, 48, Theme.Ink, Face.Fraunces700);
        sheet.Others = SwitchPiece.Build(part, Width - Padding - SwitchPiece.Width, 360);
        sheet.Others.Changed += _ => sheet.OthersSwitched();
        sheet.OthersWords = Paragraph(part, 440, 100);
        sheet.SignOutWords = Paragraph(part, 800, 150);
        PushButton.Build(part, StringTable.Get("account_restore"), Padding, 970, Half, Theme.PaperShade).Clicked += sheet.RestorePressed;
        PushButton.Build(part, StringTable.Get("account_signout"), Padding + Half + Gap, 970, Half, Theme.PaperShade).Clicked += sheet.SignOutPressed;
    }

    private static Text Paragraph(Node parent, float top, float height)
    {
        var text = Lay.Words(parent, "", Padding, top, Inner, height, Theme.Label, Theme.InkSoft, Face.Figtree500);
        (text.Wrap, text.ShrinkTo, text.LineHeight) = (true, Theme.Caption, 1.25f);
        return text;
    }

    private static InputField Field(Node parent, string words, float top)
    {
        var paper = Lay.Area(parent, StringTable.Get(words), Padding, top, Inner, 100, Theme.Paper, Theme.RadiusMedium);
        (paper.Border, paper.BorderWidth) = (Theme.InkFaint, 4);
        return paper.Node.Add<InputField>(field =>
        {
            field.MaxLength = 100;
            (field.Words.Size, field.Prompt.Size, field.Prompt.Value) = (Theme.Label, Theme.Label, StringTable.Get(words));
        });
    }
}
