using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the overview of all pages, and the row of buttons at the top of the menu.</summary>
public static class OverviewScene
{
    private const float Width = 1440;
    private const float Height = 1760;
    private const float WideWidth = 2592;
    private const float WideHeight = 1440;
    private const float Padding = 44;
    private const float Inner = Width - 2 * Padding;
    private const float Top = 150;
    private const float SideLeft = 2040;
    private const float SideWidth = 512;

    public static IssueOverview Build(Node layer)
    {
        var (sheet, motion) = PopupFrame.Middle(layer, "Overview", Height, Width);
        var title = Lay.Words(sheet, "", 330, 36, Width - 660, 84, Theme.Title, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        var (other, previous, next, close) = (Round("star"), Round("left"), Round("right"), Round("close"));
        var window = Node.At("Pages", sheet, Padding, Top, Inner, Height - Top - 32);
        window.Add<Mask>();
        window.Add<HitArea>();
        var (month, specials) = (Part("Month"), Part("Special issues"));
        specials.Add<VerticalGroup>(static boxes => (boxes.Spacing, boxes.Padding) = (Theme.Gap, new(0, 0, 0, IssueOverview.Foot)));
        specials.Add<FitContent>().Height = Fit.Preferred;
        var scroller = window.Add<ScrollView>(view => view.Content = month);
        window.Add(
            new ScrollFade
            {
                View = scroller,
                Ground = Theme.Paper,
                Radius = 0,
            }
        );
        var panel = sheet.Add(
            new IssueOverview
            {
                Motion = motion,
                Title = title,
                Other = other,
                Previous = previous,
                Next = next,
                MonthPart = month,
                SpecialsPart = specials,
                SpecialPages = Node.At("Pages beside", sheet, SideLeft, 436, SideWidth, WideHeight - 436 - 48),
                Scroller = scroller,
                Month = Node.At("Days", month, 0, 0, Inner, 100).Add<AnIssue>(),
                Chart = Node.At("So far", month, 0, 0, Inner - 20, 100).Add<HUBStatBarChart>(chart => chart.TakesHits = false),
                PreviousName = Name(2148, TextAlign.Left),
                NextName = Name(2302, TextAlign.Right),
            }
        );
        other.Toggles = true;
        other.Clicked += panel.Clicked_Other;
        close.Clicked += panel.Clicked_Close;
        foreach (var (step, button, name) in new[] { (-1, previous, panel.PreviousName), (1, next, panel.NextName) })
        foreach (var pressed in new[] { button, name.Node.Get<Button>()! })
            pressed.Clicked += () => panel.Clicked_Month(step);
        panel.Month.APages = [.. Enumerable.Range(0, 31).Select(_ => Page(panel.Month.Node, page => panel.Clicked_Page(panel.Month.activeIssue!, page)))];
        panel.SpecialPages.Add<ArrowList>();
        panel.MakeBox = () => Box(panel);
        panel.Arrange = () => Place(panel, window, close);
        panel.Node.Active = false;
        return panel;

        Button Round(string sign) => RoundButton.Build(sheet, sign, 0, 24, true, color: Theme.PaperShade);

        Text Name(float left, TextAlign align)
        {
            var name = Lay.Words(sheet, "", left, WideHeight - 136, 142, 96, Theme.Body, Theme.Ink, align: align);
            name.TakesHits = true;
            name.Node.Add<Button>(button => (button.Target, button.TakesFocus) = (name, false));
            return name;
        }

        Node Part(string name)
        {
            var part = new Node(name, window);
            part.Add<ArrowList>();
            part.Rect.Attach(new Vector2(0, 1), new Vector2(0, 1), default, new Vector2(Inner, 100));
            return part;
        }
    }

    /// <summary>On the wide sheet, places the pages at the left, and everything else in a column beside them.</summary>
    private static void Place(IssueOverview panel, Node window, Button close)
    {
        const float side = 96;
        const float pagesWidth = 1916;
        var isWide = WideSheet.IsShown;
        panel.Rect.Width = isWide ? WideWidth : Width;
        PopupFrame.Place(panel, isWide ? WideHeight : Height);
        panel.PreviousName.Node.Active = panel.NextName.Node.Active = isWide;
        (panel.Title.Align, panel.Title.VerticalAlign) = isWide ? (TextAlign.Left, TextVerticalAlign.Top) : (TextAlign.Centre, TextVerticalAlign.Middle);
        (panel.Title.Wrap, panel.Title.Size, panel.Title.ShrinkTo) = (isWide, isWide ? 84 : Theme.Title, 40);
        panel.Chart.Node.SetParent(isWide ? panel.Node : panel.MonthPart);
        panel.MonthPart.Rect.Width = panel.SpecialsPart.Rect.Width = isWide ? pagesWidth : Inner;
        panel.SpecialsPart.Get<VerticalGroup>()!.GivesHeight = isWide;
        if (isWide)
        {
            RoundButton.Place(panel.Other, SideLeft, 40, side);
            RoundButton.Place(close, SideLeft + SideWidth - side, 40, side);
            RoundButton.Place(panel.Previous, SideLeft, WideHeight - 136, side);
            RoundButton.Place(panel.Next, SideLeft + SideWidth - side, WideHeight - 136, side);
            panel.Title.Rect.Place(SideLeft, 176, SideWidth, 200);
            panel.Chart.Rect.Place(SideLeft, 436, SideWidth, 432);
            window.Rect.Place(48, 53, pagesWidth, WideHeight - 53);
        }
        else
        {
            RoundButton.Place(panel.Other, 32, 24, RoundButton.Side);
            RoundButton.Place(close, Width - 32 - RoundButton.Side, 24, RoundButton.Side);
            RoundButton.Place(panel.Previous, 200, 24, RoundButton.Side);
            RoundButton.Place(panel.Next, Width - 200 - RoundButton.Side, 24, RoundButton.Side);
            panel.Title.Rect.Place(330, 36, Width - 660, 84);
            panel.Chart.Rect.Place(0, 0, Inner - 20, 100);
            window.Rect.Place(Padding, Top, Inner, Height - Top);
        }
    }

    /// <summary>Builds the buttons for the magazine's four main screens.</summary>
    public static NavigationPanel Places(Node menu, float width, float height, Action pressed)
    {
        var row = Node.At("Places", menu, 0, 0, width, height);
        var panel = row.Add<NavigationPanel>();
        panel.Issues = Place(0, "calendar", "overview_issues", panel.Clicked_Issues);
        panel.SpecialIssues = Place(1, "star", "overview_specials", panel.Clicked_SpecialIssues);
        panel.DailyPage = Place(2, "pencil", "overview_today", panel.Clicked_DailyPage);
        panel.Overview = Place(3, "eye", "overview_all", panel.Clicked_Overview);
        return panel;

        Button Place(int place, string sign, string words, Action go)
        {
            var name = StringTable.Get(words);
            var each = (width - 32) / 4;
            var ground = Lay.Area(row, name, 16 + place * each, 16, each, height - 24, Theme.Paper, Theme.RadiusMedium);
            Lay.Glyph(ground.Node, sign, (each - 56) / 2, 12, 56);
            Lay.Words(ground.Node, name, 0, 74, each, 34, 26, Theme.InkSoft, align: TextAlign.Centre);
            var button = ground.Node.Add<Button>(button => button.Target = ground);
            button.Clicked += pressed;
            button.Clicked += go;
            return button;
        }
    }

    private static APage Page(Node parent, Action<APage> pressed)
    {
        var node = Node.At("Page", parent, 0, 0, APage.Width, APage.Height);
        var page = node.Add<APage>();
        page.Button = node.Add<Button>(button => (button.Target, button.Tints) = (page, Tints.Default with { Disabled = Color.White }));
        page.Button.Clicked += () => pressed(page);
        return page;
    }

    /// <summary>Builds the box for a shelf. On the wide sheet, builds a wall for the covers of all, with the pages beside it.</summary>
    private static SpecialIssueContainer Box(IssueOverview panel)
    {
        const float frame = 8;
        var isWide = WideSheet.IsShown;
        var (width, coverWidth, color) = (panel.SpecialsPart.Rect.Width, isWide ? 244 : 212, isWide ? Color.Clear : Theme.Page);
        var coverHeight = coverWidth * HUBSpecialIssue.Height / HUBSpecialIssue.Width;
        var box = Lay.Area(panel.SpecialsPart, "Kind", 0, 0, width, SpecialIssueContainer.ClosedHeight, color, Theme.RadiusMedium).Node;
        box.Add<Mask>().Radius = Theme.RadiusMedium;
        var container = box.Add(
            new SpecialIssueContainer
            {
                Title = isWide ? panel.Title : Lay.Words(box, "", 28, 14, width - 56, 60, 44, Theme.Ink, Face.Fraunces700),
                container_Issue = isWide ? box : Row(box, "Covers", 78, coverHeight + 40).Content!,
                container_Pages = isWide
                    ? Row(panel.SpecialPages, "Pages", 0, panel.SpecialPages.Rect.Height)
                    : Row(box, "Pages", SpecialIssueContainer.ClosedHeight + 14, APage.Height + 12),
            }
        );
        (container.container_Pages.Horizontal, container.container_Pages.Vertical) = (!isWide, isWide);
        Arrange(container.container_Issue, new(coverWidth + 2 * frame, coverHeight + 2 * frame), 7);
        Arrange(container.container_Pages.Content!, isWide ? new(248, 240) : new(APage.Width, APage.Height), 2);
        container.MakePage = strip => Page(strip, page =>
            {
                // Ignore clicks while the box closes, as its pages are still visible for a moment.
                if (container.ActiveIssue is { } issue)
                    panel.Clicked_Page(issue, page);
            });
        container.MakeCover = (row, issue) =>
        {
            var ground = Lay.Area(row, issue.GetDisplayTitle(), 0, 0, coverWidth + 2 * frame, coverHeight + 2 * frame, Color.Clear, Theme.RadiusMedium);
            var cover = Node.At("Cover", ground.Node, frame, frame, coverWidth, coverHeight)
                .Add<HUBSpecialIssue>(static cover => (cover.Numbered, cover.TakesHits) = (true, false));
            cover.Configure(issue);
            ground.Node.Add<Button>(button => (button.Target, button.Interactable) = (cover, !issue.Locked)).Clicked += () =>
            {
                Sfx.Play("SelectPuzzle");
                container.AssignIssue(issue, false);
            };
            return ground;
        };
        return container;

        static ScrollView Row(Node parent, string name, float top, float height) =>
            Lay.Strip(Node.At(name, parent, 0, top, parent.Rect.Width, height), parent.Rect.Width);

        // Arranges covers or pages in a row, or on the wide sheet, in columns.
        void Arrange(Node content, Vector2 cell, int columns)
        {
            content.Add<FitContent>(static fit => fit.Width = fit.Height = Fit.Preferred);
            content.Add<GridGroup>(grid =>
            {
                (grid.CellSize, grid.Columns, grid.Rows, grid.Spacing) = (cell, isWide ? columns : 0, 1, new(isWide ? Theme.Gap : 8));
                grid.Padding = isWide ? default : new(20, 4, 20, 0);
            });
        }
    }
}
