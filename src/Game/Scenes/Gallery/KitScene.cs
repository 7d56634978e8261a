/*
 * Builds one scene with six framed cards in two columns, a row of lives below them and a tooltip.
 * Build lays out the frames and passes the inside of each to a method that fills it with one
 * control and sample content. Controls that need a finished layout are set going from ShowAtStart,
 * and those that repeat an animation from a Repeater. Card and Line are the elements that the
 * carousel and the list create through their Make methods and then fill with data.
 */
using System.Globalization;
using System.Numerics;
using Gridwise.Puzzles.Pictures;
using Gridwise.Ui.Spare;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows the shared controls in use: a pager, a carousel, a long list, a zoomable board, a choice and a tooltip.</summary>
public static class KitScene
{
    private const float Left = 48;
    private const float Width = 704;
    /// <summary>
    /// The second column starts 32 after the first: 48 + 704 + 32 = 784.
    /// </summary>
    private const float Right = Left + Width + 32;

    /// <summary>
    /// Also serves as the mark by which Press recognises a details line, so no ordinary line may
    /// have this text.
    /// </summary>
    private const string More = "... and more of it";

    private static readonly Color[] Inks = [Theme.LightBlue, Theme.Collect, Theme.Chosen, Theme.Wrong, Theme.Action];

    public static Node Build()
    {
        var scene = Node.Filling("Kit");
        PageGround.Build(scene, Theme.Page);
        BuildPager(Frame(scene, "Pages", Left, 40, 480));
        BuildCarousel(Frame(scene, "Carousel", Right, 40, 480));
        BuildList(Frame(scene, "A list of a thousand lines", Left, 552, 480));
        BuildZoom(Frame(scene, "Wheel or two fingers zoom", Right, 552, 480));
        BuildChoice(Frame(scene, "One of several", Left, 1064, 260));
        BuildLetters(Frame(scene, "Letters that come in, and rows in the middle", Right, 1064, 260));

        var lives = AutoCompleteScene.Build(scene, (World.Width - AutoCompleteScene.Width) / 2, 1360, PuzzleType.PictureSweep);
        var left = 3;
        // Each repeat takes one life, passing 2, 1 and 0 to AnimateUnused. The repeat after that
        // finds 0 and puts all three back.
        lives.Node.Add<Repeater>(again =>
            again.Play = () =>
            {
                if (left == 0)
                    lives.SetLivesRemaining(left = 3);
                else
                    lives.AnimateUnused(--left);
                lives.HideMessage();
            }
        );

        var tip = ToolTipScene.Build(scene);
        scene.Add<ShowAtStart>(start =>
            start.Show = () =>
            {
                tip.Show(
                    new Vector2(318, 1660),
                    new Vector2(900, 290),
                    ToolTipPopup.ArrowLocation.Top,
                    -300,
                    "These are your lives. A long press completes what is certain."
                );
                tip.ShowButton(true, "I see");
            }
        );
        return scene;
    }

    /// <summary>
    /// Returns the area inside the card. It starts at 64, below the title, and leaves 24 at the
    /// sides and the bottom: a card 480 high gives 656 by 392.
    /// </summary>
    private static Node Frame(Node scene, string title, float left, float top, float height)
    {
        var card = Lay.Card(scene, title, left, top, Width, height);
        Lay.Words(card.Node, title, 0, 8, Width, 48, Theme.Caption, Theme.InkSoft, align: TextAlign.Centre);
        return Node.At("Inside", card.Node, 24, 64, Width - 48, height - 88);
    }

    private static void BuildPager(Node frame)
    {
        const float side = 88;
        // Leaves room for a round button and a gap of 8 on both sides: 656 - 176 - 16 = 464. The
        // 48 below are for the dots and the two signs.
        var view = Node.At("View", frame, side + 8, 0, frame.Rect.Width - 2 * side - 16, frame.Rect.Height - 48);
        var content = new Node("Content", view);
        view.Add<ScrollView>(scroll => scroll.Content = content);
        var dots = Node.At("Dots", frame, 0, frame.Rect.Height - 32, frame.Rect.Width, 24);
        dots.Add<HorizontalGroup>(row => (row.Align, row.Spacing) = (Align.MiddleCentre, 16));
        var row = dots.Add<PageDots>();
        var arrowTop = (view.Rect.Height - side) / 2;
        var (back, next) = (
            RoundButton.Build(frame, "left", 0, arrowTop, true, side),
            RoundButton.Build(frame, "right", frame.Rect.Width - side, arrowTop, true, side)
        );
        var pager = view.Add<HorizontalScrollSnapEx2>(pager =>
        {
            pager.Pagination = row;
            pager.PrevButton = back;
            pager.NextButton = next;
            pager.StartingScreen = 1;
            pager.Wraps = true;
        });
        // MakePage returns a page without a parent, so it has to be attached here.
        foreach (var ink in Inks)
            MakePage(ink).SetParent(content);
        CountDots();

        Sign("Add a page", "+", 0, () =>
        {
            // The new page goes right after the current one, so the step to the next screen brings
            // it into view. Its colour follows the count: a sixth page takes the first ink again.
            pager.AddChild(MakePage(Inks[pager.PageCount % Inks.Length]), pager.CurrentPage + 1);
            pager.NextScreen();
        });
        Sign("Remove the page", "\u2212", frame.Rect.Width - 44, () =>
        {
            // The last page can't be removed. RemoveChild only takes the page out of the pager, so
            // it is destroyed here.
            if (pager.PageCount > 1)
                pager.RemoveChild(pager.CurrentPage)!.Destroy();
        });

        void Sign(string name, string words, float left, Action press)
        {
            var ground = Lay.Area(frame, name, left, frame.Rect.Height - 44, 44, 44, Theme.PaperShade, 22);
            Lay.Words(ground.Node, words, 0, 0, 44, 44, Theme.Label, Theme.Ink, align: TextAlign.Centre);
            ground.Node.Add<Button>(button => button.Target = ground).Clicked += () =>
            {
                // The action runs first, because CountDots reads the pages as they are afterwards.
                press();
                CountDots();
            };
        }

        // Makes the dots anew, one for each page in the content, so their number can't drift from
        // that of the pages. SetPage gets the current page plus one.
        void CountDots()
        {
            dots.DestroyChildren();
            row.Dots = [.. content.Children.Select(_ => Lay.Area(dots, "Dot", 0, 0, 20, 20, Theme.InkFaint, 10))];
            row.SetPage(pager.CurrentPage + 1);
        }
    }

    private static Node MakePage(Color color)
    {
        var page = new Node("Page");
        var sheet = Node.Filling("Sheet", page);
        // The margin is on the sheet rather than on the page, whose own size is left to the pager.
        sheet.Rect.Fill(8, 0, 8, 0);
        sheet.Add<Panel>(panel => (panel.Color, panel.Radius) = (color, Theme.RadiusMedium));
        return page;
    }

    private static void BuildCarousel(Node frame)
    {
        frame.Add<HitArea>();
        frame.Add<Mask>();
        var carousel = frame.Add<UICarousel<Card, Color>>(carousel =>
        {
            carousel.elementTemplate = Card.Make;
            carousel.orientation = LayoutAxis.Horizontal;
            (carousel.incLocator, carousel.decLocator) = (new Vector2(200, 0), new Vector2(-200, 0));
            (carousel.incRotation, carousel.decRotation, carousel.minAlpha) = (-6, 6, 0.5f);
        });
        // The colours have to be in before an index can be chosen. Each one reaches its card
        // through Card.SetData.
        carousel.Init(Inks);
        carousel.GotoIndex(2);
    }

    private static void BuildList(Node frame)
    {
        // Clicking a line adds another one with details below it. The next click removes it.
        var lines = Enumerable.Range(1, 1000).Select(static number => string.Create(CultureInfo.InvariantCulture, $"Line {number}")).ToList();
        var content = new Node("Content", frame);
        content.Rect.Attach(new Vector2(0, 1), new Vector2(0, 1), default, frame.Rect.Size);
        var pool = frame.Add<UIPool<Line>>(pool => pool.originalObject = Line.Make);
        var view = frame.Add<ScrollView>(scroll => scroll.Content = content);
        // Needs a value before the assignment below, because the Fill lambda in it leads to Press,
        // which uses this variable. Lines are clicked only later, when it holds the list.
        ScrollingList<Line> list = null!;
        list = frame.Add<ScrollingList<Line>>(list =>
        {
            (list.scrollRect, list.Pool, list.Spacing) = (view, pool, 8);
            list.GetSize = index => lines[index].Length == 6 ? 120 : 80;
            // Lines come from a pool, so both the text and the action of the former use are
            // replaced. The action keeps the index it was filled with, so a shown line must be
            // filled again after entries shift.
            list.Fill = (line, index) =>
            {
                line.Words.Value = lines[index];
                line.Pressed = () => Press(index);
            };
        });
        frame.Add<ShowAtStart>(start => start.Show = () => list.Refresh(lines.Count));

        // Clicking a details line removes it, and clicking the line above does the same. Any other
        // line gets details at the next index. The bounds check lets the last line get them at the
        // very end.
        void Press(int index)
        {
            if (lines[index] == More)
                Remove(index);
            else if (index + 1 < lines.Count && lines[index + 1] == More)
                Remove(index + 1);
            else
            {
                // The text goes in before the list is told, since GetSize and Fill look it up by
                // index.
                lines.Insert(index + 1, More);
                list.Insert(index + 1);
            }
        }

        void Remove(int index)
        {
            // As with inserting, the texts change first, so the list finds the right ones when it
            // asks.
            lines.RemoveAt(index);
            list.Remove(index);
        }
    }

    private static void BuildZoom(Node frame)
    {
        var content = new Node("Board", frame);
        content.Rect.Attach(new Vector2(0, 1), new Vector2(0, 1), default, frame.Rect.Size);
        // Eight cells and seven gaps make 8 * 76 + 7 * 6 = 650, which just fits the frame's 656.
        // The 40 cells fill five rows.
        content.Add<GridGroup>(grid => (grid.CellSize, grid.Spacing, grid.Columns) = (new Vector2(76), new Vector2(6), 8));
        for (var i = 0; i < 40; i++)
            Lay.Words(
                Lay.Area(content, "Cell", 0, 0, 76, 76, i % 3 == 0 ? Theme.PaperShade : Theme.Page, Theme.RadiusSmall).Node,
                $"{i % 9 + 1}",
                0,
                0,
                76,
                76,
                52,
                Theme.Ink,
                align: TextAlign.Centre
            );
        var zoom = frame.Add<ScrollRectPinchZoom>(zoom => zoom.Content = content);
        frame.Add<ShowAtStart>(start => start.Show = () => zoom.ZoomAt(frame.Centre, 1.5f));
    }

    private static void BuildChoice(Node frame)
    {
        const float width = 200;
        const float gap = 20;
        var options = new List<Button>();
        foreach (var words in new[] { "Easy", "Medium", "Hard" })
        {
            // The options start at 8, 228 and 448, as the number already in the list sets the
            // place.
            var option = PushButton.Build(frame, words, 8 + options.Count * (width + gap), 24, width, Theme.PaperShade);
            option.Tints = Tints.Default with { Chosen = Theme.Chosen };
            options.Add(option);
        }
        // The default repeats the words of one option, so the two must be changed together.
        frame.Add<RadioButtons>(choice => (choice.Options, choice.defaultValue) = (options, "Medium"));
    }

    private static void BuildLetters(Node frame)
    {
        var words = Lay.Words(frame, "GRIDWISE", 0, 0, frame.Rect.Width, 70, 64, Theme.Action, Face.Fraunces700, TextAlign.Centre);
        var zoom = words.Node.Add<ZoomInText>(zoom => (zoom.StartScale, zoom.StartAngle) = (new Vector2(3), 90));
        words.Node.Add<Repeater>(again =>
            again.Play = () =>
            {
                // Moves on to the next letter before each run and returns to the first after the
                // eighth.
                zoom.AnimateCharacterIndex = (zoom.AnimateCharacterIndex + 1) % words.Value.Length;
                zoom.StartAnimation();
            }
        );
        var tiles = Node.At("Tiles", frame, 0, 76, frame.Rect.Width, 96);
        // With nine columns, the 13 letters below leave four in the second row, which shows how a
        // short row is centred.
        tiles.Add<LettersLayoutGrid>(grid => (grid.Columns, grid.CellSize, grid.Spacing, grid.Align) = (9, new Vector2(44), new Vector2(6), Align.UpperCentre));
        foreach (var letter in "ASHORTLASTROW")
            Lay.Words(Lay.Area(tiles, "Tile", 0, 0, 44, 44, Theme.Done, 8).Node, $"{letter}", 0, 0, 44, 44, 32, Theme.Ink, align: TextAlign.Centre);
    }

    internal sealed class Card : UICarouselElement<Color>
    {
        public static Card Make(Node parent)
        {
            var node = new Node("Card", parent) { Rect = { SizeOffset = new Vector2(220, 320) } };
            node.Add<Panel>(panel => (panel.Radius, panel.Edge) = (Theme.RadiusMedium, 8));
            return node.Add<Card>();
        }

        public override void SetData(Color shown)
        {
            base.SetData(shown);
            // Relies on the panel that Make adds, so a card has to be created through Make.
            Get<Panel>()!.Color = shown;
        }
    }

    private sealed class Line : Component, IUIPoolObject
    {
        /// <summary>
        /// Does nothing until Fill sets it, so a line clicked before that is harmless.
        /// </summary>
        public Action Pressed { get; set; } = () => { };

        public Text Words { get; private set; } = null!;

        public static Line Make(Node parent)
        {
            var ground = Lay.Area(parent, "Line", 0, 0, 100, 80, Theme.PaperShade, Theme.RadiusSmall);
            var words = Node.Filling("Words", ground.Node)
                .Add<Text>(text =>
                {
                    text.Size = Theme.Label;
                    text.Color = Theme.Ink;
                    text.Align = TextAlign.Centre;
                    text.VerticalAlign = TextVerticalAlign.Middle;
                });
            var line = ground.Node.Add<Line>(line => line.Words = words);
            // The handler is added once per line and reads Pressed at the time of the click.
            // Reusing the line therefore swaps the action without adding up handlers.
            ground.Node.Add<Button>(button => button.Target = ground).Clicked += () => line.Pressed();
            return line;
        }
    }
}
