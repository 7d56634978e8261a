/*
 * Builds a gallery scene of equal cards in two columns: a grid of letters for each value of
 * Corner, then a card of bars and a card of text. Build makes the nodes at once, but the text
 * stays empty until the ShowAtStart callback reads the settings through GameConfig.Instance. Frame
 * makes a card and hands back the area inside it, which callers fill with their own coordinates.
 * BuildBars adds a Repeater that moves one object and then has the bars measure again.
 */
using System.Numerics;
using System.Text;
using Gridwise.Ui.Spare;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows layout helpers: letters placed from each corner, bars that match other objects, and settings read from texts.</summary>
public static class ArrangementsScene
{
    private const float Left = 96;
    /// <summary>
    /// The card's width plus a gap of 32: 656 + 32 = 688. The rows use the same gap, as Row + 32.
    /// </summary>
    private const float Step = 688;
    private const float Side = 656;
    private const float Row = 420;

    public static Node Build()
    {
        var scene = Node.Filling("Arrangements");
        PageGround.Build(scene, Theme.Page);
        foreach (var corner in Enum.GetValues<Corner>())
        {
            // The corner's number gives the column by remainder and the row by division. Number 3
            // lands at left 96 + 688 = 784 and top 40 + 452 = 492. The two cards after the loop
            // use row 2, so corner numbers must stay below 4.
            var card = Frame(scene, $"From {corner}", Left + (int)corner % 2 * Step, 40 + (int)corner / 2 * (Row + 32));
            // Grids from a right corner fill downwards in 3 rows, so 12 letters make 4 columns.
            // The others fill across in 5 columns, which gives rows of 5, 5 and 2. The count left
            // at 0 is the one that follows from the number of letters.
            var columns = corner is Corner.UpperRight or Corner.LowerRight;
            card.Add<LettersLayoutGrid>(grid =>
            {
                grid.CellSize = new Vector2(80);
                grid.Spacing = new Vector2(8);
                grid.Align = Align.MiddleCentre;
                grid.StartCorner = corner;
                (grid.StartAxis, grid.Rows, grid.Columns) = columns ? (LayoutAxis.Vertical, 3, 0) : (LayoutAxis.Horizontal, 0, 5);
            });
            // Every tile is made at 0, 0 because the grid places it. The order in which tiles are
            // added is therefore the order of the letters.
            foreach (var letter in "MORNINGPAGES")
                Lay.Words(
                    Lay.Area(card, "Tile", 0, 0, 80, 80, Theme.LightBlue, Theme.RadiusSmall).Node,
                    $"{letter}",
                    0,
                    0,
                    80,
                    80,
                    52,
                    Theme.Ink,
                    align: TextAlign.Centre
                );
        }
        BuildBars(Frame(scene, "As long as it is from one to the other", Left, 40 + 2 * (Row + 32)));
        var words = Lay.Words(Frame(scene, "Settings", Left + Step, 40 + 2 * (Row + 32)), "", 0, 0, Side - 48, Row - 88, Theme.Label, Theme.Ink);
        (words.Wrap, words.ShrinkTo) = (true, 24);
        // Holds "Morning" alone. It is added before the callback below, which needs
        // GameConfig.Instance.
        scene.Add<GameConfig>(config => config.TextAsset = """{"Morning":{"hour":7,"greeting":"Good morning"}}""");
        scene.Add<ShowAtStart>(start =>
            start.Show = () =>
            {
                var morning = GameConfig.Instance.CreateGameConfigObject<Greeting>("Morning");
                // TextAsset has no "Evening" entry, so this call brings its own JSON.
                var evening = GameConfig.Instance.CreateGameConfigObject<Greeting>("Evening", """{"hour":19,"greeting":"Good evening"}""");
                var zip = ZipJson.DeserializeBytes(Encoding.ASCII.GetBytes("""{"length":10,"version":2,"md5":"abc"}"""));
                words.Value = $"{morning.Words}\n{evening.Words}\n{zip}";
            }
        );
        return scene;
    }

    private static Node Frame(Node scene, string title, float left, float top)
    {
        // The returned area leaves 24 at the left, right and bottom and 64 at the top for the
        // title: 64 + 332 + 24 = 420. Its size is 608 by 332.
        var card = Lay.Card(scene, title, left, top, Side, Row);
        Lay.Words(card.Node, title, 0, 8, Side, 48, Theme.Caption, Theme.InkSoft, align: TextAlign.Centre);
        return Node.At("Inside", card.Node, 24, 64, Side - 48, Row - 88);
    }

    /// <summary>Adds two objects, of which one moves, and bars that follow it.</summary>
    private static void BuildBars(Node frame)
    {
        var first = Lay.Area(frame, "First", 40, 40, 60, 60, Theme.Action, Theme.RadiusSmall).Node;
        var second = Lay.Area(frame, "Second", 300, 160, 60, 60, Theme.Chosen, Theme.RadiusSmall).Node;
        var across = Lay.Area(frame, "Across", 40, 8, 10, 16, Theme.Ink, 8).Node;
        var down = Lay.Area(frame, "Down", 8, 40, 16, 10, Theme.Ink, 8).Node;
        // Repeats the place given to Area, but measured from the upper left corner with y pointing
        // up, so 8 down becomes -8.
        across.Rect.Attach(new(0, 1), new(0, 1), new(40, -8), new(10, 16));
        down.Rect.Attach(new(0, 1), new(0, 1), new(8, -40), new(16, 10));
        var width = across.Add<AutoAdjustWidth>(bar => (bar.firstObject, bar.secondObject, bar.additional) = (first, second, 60));
        var height = down.Add<AutoAdjustHeight>(bar => (bar.firstObject, bar.secondObject, bar.additional) = (first, second, 60));
        frame.Add<Repeater>(again =>
            again.Play = () =>
            {
                // NextSingle stays below 1, so left runs from 120 to under 500 and top from 120 to
                // under 240. The object stays inside the 608 by 332 frame, and right of and below
                // the first, which ends at 100.
                second.Rect.Place(120 + 380 * World.Current.Random.NextSingle(), 120 + 120 * World.Current.Random.NextSingle(), 60, 60);
                // The bars are computed after the move, or they would still fit the old place.
                width.ComputeNextFrame();
                height.SafeArea_Changed(0);
            }
        );
    }

    /// <summary>
    /// The lower-case property names are the keys of the JSON. Words is empty until Init joins the
    /// values that were read: 7 and "Good morning" give "Good morning, from 7 on".
    /// </summary>
    private sealed class Greeting : GameConfigObject
    {
        public int hour { get; set; }
        public string greeting { get; set; } = "";

        public string Words { get; private set; } = "";

        public override void Init() => Words = $"{greeting}, from {hour} on";
    }
}
