/*
 * Registers three scenes of the page with other games, which differ only in how many of the
 * examples they take. Add builds the page at once and fills it when the scene starts. For each
 * example, Draw turns a glyph on a coloured ground into a texture, which goes to the page with the
 * game's texts.
 */
namespace Gridwise.Scenes.Gallery;

/// <summary>Shows the page with the publisher's other games, once with a single game and once with eight. Their names and icons are examples.</summary>
public static class MoreGamesGallery
{
    /// <summary>
    /// The icon is the glyph to draw and also serves as the game's Id, so it should be unique.
    /// </summary>
    private static readonly (string Title, string Icon, Color Ground)[] Examples =
    [
        ("Foxolet", "fox", Color.Bytes(46, 106, 66)),
        ("Mossaby", "mushroom", Color.Bytes(250, 214, 206)),
        ("Tarnbee", "sailboat", Color.Bytes(178, 226, 240)),
        ("Owlerby", "owl", Color.Bytes(190, 202, 238)),
        ("Pricklow", "cactus", Color.Bytes(255, 224, 150)),
        ("Dunlark", "rocket", Color.Bytes(40, 56, 110)),
        ("Cuppelo", "coffee", Color.Bytes(232, 206, 184)),
        ("Whiskerton's Garden of Words", "cat", Color.Bytes(250, 214, 206)),
    ];

    public static void Register()
    {
        // Seven leaves out the last example, the one with the long title.
        Add("Other games", 7);
        Add("Other games.One", 1);
        Add("Other games.Many", Examples.Length);
    }

    private static void Add(string name, int count) => SceneList.Add(name, () =>
        {
            var scene = Node.Filling(name);
            var drawings = Node.Filling("Drawings", scene);
            var page = MoreGamesScene.Build(Node.Filling("Page", scene));
            // The place in the list picks the special cases: the second game gets true as its last
            // argument, and only the third has a Program. The scene with one game therefore shows
            // neither.
            scene.Add<ShowAtStart>(start =>
                start.Show = () =>
                    page.Show(
                        StringTable.Get("games_title"),
                        [
                            .. Examples
                                .Take(count)
                                .Select(
                                    (game, place) =>
                                        new OtherGame(
                                            game.Title,
                                            "Lead the fox home, word by word.",
                                            "A new path every day",
                                            "",
                                            0,
                                            new Uri("https://example.org"),
                                            place == 1
                                        )
                                        {
                                            Id = game.Icon,
                                            Program = place == 2 ? game.Icon : null,
                                            Picture = Draw(drawings, game.Icon, game.Ground),
                                        }
                                ),
                        ]
                    )
            );
            return scene;
        });

    /// <summary>
    /// Lays out the icon as nodes below the parent and draws them into a new square texture. The
    /// edge of 64 leaves 464 - 128 = 336 for the glyph, which must be added before the drawing to
    /// be part of it.
    /// </summary>
    private static Texture Draw(Node parent, string sign, Color color)
    {
        const int side = 464;
        const int edge = 64;
        var ground = Lay.Area(parent, sign, 0, 0, side, side, color);
        Lay.Glyph(ground.Node, sign, edge, edge, side - 2 * edge);
        var picture = new Texture(side, side);
        picture.Draw(ground.Node, 1);
        return picture;
    }
}
