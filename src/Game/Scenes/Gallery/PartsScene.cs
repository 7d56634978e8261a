namespace Gridwise.Scenes.Gallery;

/// <summary>Shows the shared parts side by side.</summary>
public static class PartsScene
{
    public static Node Build()
    {
        var scene = Node.Filling("Parts");
        PageGround.Build(scene, Theme.Page);
        var header = HeaderScene.Build(scene, Header.BarMode.HUB);
        header.secondLine!.Value = "Mon, Mar 08, 2027";
        scene.Add<Repeater>(again => again.Play = header.FlashDate);
        PushButton.Build(scene, "Play", 60, 260, 198, Theme.Action);
        PushButton.Build(scene, "Chosen", 288, 260, 264, Theme.Chosen);
        PushButton.Build(scene, "Collect", 582, 260, 257, Theme.Collect);
        PushButton.Build(scene, "Not now", 869, 260, 286, Theme.PaperShade);
        PushButton.Build(scene, "Off", 1185, 260, 181, Theme.Action).Interactable = false;
        foreach (var (sign, left) in new[] { ("easy", 60), ("medium", 180), ("hard", 300) })
            Lay.Glyph(scene, sign, left, 410, 90);
        Lay.Words(scene, "1 2 3 4 5 6 7 8 9", 420, 410, 560, 112, 90, Theme.Ink, Face.PatrickHand);
        Lay.Words(scene, "A new page every morning", 60, 550, 1000, 78, Theme.Title, Theme.Ink, Face.Fraunces700);
        RoundButton.Build(scene, "home", 60, 680, true);
        Lay.Card(scene, "Card", 60, 860, 500, 300);
        var games = Node.At("Games", scene, 0, 1240, World.Width, Theme.HeaderHeight);
        HeaderScene.Build(games, Header.BarMode.Game).SetTitle("Sudoku", 17, PuzzleDifficulty.Medium);
        var page = HeaderScene.Build(Node.At("Page", scene, 0, 1480, World.Width, Theme.HeaderHeight), Header.BarMode.DailyPage);
        page.SetDate("A new special issue");
        scene.Add<ShowAtStart>(start => start.Show = page.issuesIcon!.ShowMessageAlert);
        return scene;
    }
}
