namespace Gridwise.Scenes;

/// <summary>Builds the account page while the player is being signed in. It has the colours of the service used for that.</summary>
internal static class AccountStatusScene
{
    private const float Height = 1048;
    private const float Padding = Theme.PopupPadding;
    private const float LinesTop = 200;
    private const float Turning = 100;

    private static readonly Color GoogleBlue = Color.Bytes(66, 133, 244);
    private static readonly Color FacebookBlue = Color.Bytes(24, 119, 242);
    private static readonly Color Grey = Color.Bytes(64, 64, 64);

    public static void Print(SignIn_Manager page)
    {
        PopupFrame.Place(page, Height);
        // For Google, use a white sheet with a blue frame.
        var (ground, ink, button) = page.signInProvider switch
        {
            "google" => (Theme.Paper, Grey, GoogleBlue),
            "facebook" => (FacebookBlue, Theme.OnColour, Theme.Paper),
            _ => (Theme.DeepBlue, Theme.OnColour, Theme.Paper),
        };
        var paper = page.Node.Get<Panel>()!;
        (paper.Color, paper.Border, paper.BorderWidth) = (ground, button, ground == Theme.Paper ? 16 : 0);

        var inner = page.Rect.Width - 2 * Padding;
        var title = Lay.Words(
            page.Node,
            StringTable.Get("account_status", SignIn_Manager.NameOf(page.signInProvider)),
            Padding,
            Padding,
            inner - Turning - 20,
            84,
            Theme.Title,
            ink,
            Face.Fraunces700
        );
        title.ShrinkTo = 44;
        if (page.IsSigningIn)
            BuildTurning(page.Node, page.Rect.Width - Padding - Turning, 48, Turning, ink);

        var room = Height - Padding - PushButton.Height - 40 - LinesTop;
        var window = Node.At("Lines", page.Node, Padding, LinesTop, inner, room);
        window.Add<Mask>();
        var lines = Lay.Words(window, page.StatusLines, 0, 0, inner, room, 44, ink, Face.Figtree500);
        (lines.Wrap, lines.LineHeight) = (true, 1.5f);
        // If the lines don't fit, show the newest.
        lines.VerticalAlign = lines.PreferredHeight(inner) > room ? TextVerticalAlign.Bottom : TextVerticalAlign.Top;

        var done = PushButton.Build(
            page.Node,
            page.StatusButton,
            Padding,
            Height - Padding - PushButton.Height,
            inner,
            page.CanLeaveStatus ? button : ink.Fade(0.2f)
        );
        (done.Interactable, done.AnswersEnter) = (page.CanLeaveStatus, true);
        done.Node.GetBelow<Text>()!.Color = page.CanLeaveStatus ? ground : ink;
        if (!page.CanLeaveStatus)
            (done.Tints, done.Node.Get<Panel>()!.Edge) = (Tints.None, 0);
        done.Clicked += page.DonePressed;
    }

    /// <summary>Adds a ring that turns while the player waits.</summary>
    public static Node BuildTurning(Node parent, float left, float top, float side, Color ink)
    {
        var ring = Node.At("Turning", parent, left, top, side, side).Add<Ring>(ring => (ring.Thickness, ring.TakesHits) = (side / 10, false));
        ring.SetProgress(0.25f, ink, ink.Fade(0.28f));
        ring.Node.Add<cwAutoSpin>(static spin => spin.Speed = -360);
        return ring.Node;
    }
}
