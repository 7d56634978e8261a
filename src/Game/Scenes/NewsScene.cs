namespace Gridwise.Scenes;

/// <summary>Builds the popup with this version's news. These are written like a help page, in which each title begins a new page.</summary>
public static class NewsScene
{
    private const float Height = 1180;
    private const float Foot = 290;
    private const float Dot = 24;

    public static Popup_NewVersion Build(Node layer)
    {
        var panel = PopupFrame.Build<Popup_NewVersion>(layer, "News", Height, HelpScene.Width);
        var window = Node.At("Pages", panel.Node, 0, 0, HelpScene.Width, Height - Foot);
        window.Add<Mask>().Radius = Theme.RadiusLarge;
        var texts = new List<List<HelpText.Block>>();
        foreach (var block in HelpPages.Read("News") ?? [])
        {
            if (block.Kind == HelpText.Kind.Title || texts.Count == 0)
                texts.Add([]);
            texts[^1].Add(block);
        }
        panel.Pages =
        [
            .. texts.Select(text =>
            {
                var page = Node.At("Page", window, 0, 0, HelpScene.Width, Height - Foot);
                HelpScene.Print(page, text);
                return page;
            }),
        ];
        var dots = Node.At("Dots", panel.Node, 0, Height - Foot + 40, HelpScene.Width, Dot);
        dots.Add<HorizontalGroup>(group => (group.Align, group.Spacing) = (Align.MiddleCentre, 20));
        panel.Dots = dots.Add<PageDots>(all => all.Dots = [.. texts.Select(_ => Lay.Area(dots, "Dot", 0, 0, Dot, Dot, Theme.InkFaint, Dot / 2))]);
        var buttons = PopupFrame.Buttons(
            panel,
            (StringTable.Get("button_previous"), Theme.PaperShade, panel.Clicked_Previous),
            (StringTable.Get("button_next"), Theme.Action, panel.Clicked_Next)
        );
        (panel.Button_Previous, panel.Button_Next, panel.ButtonText_Next) = (buttons[0], buttons[1], buttons[1].Node.GetBelow<Text>()!);
        Reward(panel);
        return panel;
    }

    private static void Reward(Popup_NewVersion panel)
    {
        const float width = 560;
        const float height = 104;
        const float sign = 56;
        var button = PushButton.Build(
            panel.Node,
            StringTable.Get("button_collect"),
            (HelpScene.Width - width) / 2,
            Height - Foot - height - 8,
            width,
            Theme.Collect,
            height: height
        );
        button.Clicked += panel.GiveReward;
        var row = button.Node.Find("Row")!;
        panel.rewardContainer = button.Node;
        (panel.Coins, panel.coinRT) = Amount("coin");
        (panel.Tokens, panel.tokenRT) = Amount("token");

        (Text, Node) Amount(string name) => (Lay.Words(row, "", 0, 0, 10, 60, 44, Theme.OnColour, Face.Figtree700), Lay.RowGlyph(row, name, sign).Node);
    }
}
