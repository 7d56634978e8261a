namespace Gridwise.Scenes;

/// <summary>Builds the parts of the tutorial: its messages, the arrow that points to panels, and the popup about unlocking the home screen.</summary>
public static class TutorialScene
{
    public static Tutorial Build(Node scene)
    {
        var layer = Node.Filling("Tutorial", scene);
        return layer.Add<Tutorial>(tutorial =>
        {
            tutorial.db_CompletePuzzlesPopup = Goal(layer, tutorial);
            var cover = Node.At("Tour", layer, 0, Theme.HeaderHeight, World.Width, World.Height - Theme.HeaderHeight);
            cover.Add<HitArea>();
            tutorial.hub_Cover = cover.Add<Button>(button => button.TakesFocus = false);
            tutorial.hub_Cover.Clicked += tutorial.Hasten;
            cover.Active = false;
            var tour = SheetLayer.Build("On home", layer);
            tutorial.hub_Arrow = RoundButton.Build(tour.Node, "down", 0, 0, false, color: Theme.Chosen);
            (tutorial.hub_Arrow.Node.Name, tutorial.hub_Arrow.AnswersEnter) = ("Tour arrow", true);
            tutorial.hub_Arrow.Clicked += tutorial.OpenPanel;
            tutorial.hub_Arrow.Node.Active = false;
            var pages = SheetLayer.Build("On pages and games", layer);
            pages.LayoutChanged += tutorial.PlaceBubble;
            tutorial.dp_ToolTip = ToolTipScene.Build(pages.Node);
            tutorial.helpers_ToolTip = ToolTipScene.Build(pages.Node);
            tutorial.helpers_ToolTip.Node.Add<CanvasGroup>().BlocksHits = false;
            tutorial.hub_ToolTipClick = ToolTipScene.Build(tour.Node);
            // A click on the explanation reaches the cover, and continues the tour as well.
            tutorial.hub_ToolTipClick.Node.Add<CanvasGroup>().BlocksHits = false;
            tutorial.hub_ToolTip = ToolTipScene.Build(tour.Node);
            tutorial.hub_Leave = Leave(tutorial.hub_ToolTip, tutorial);
            tour.LayoutChanged += tutorial.PlaceTour;
            tutorial.PlaceTour();
            foreach (var bubble in layer.GetAllBelow<ToolTipPopup>())
                bubble.Hidden += Tutorial.ToolTipHidden;
        });
    }

    /// <summary>Adds the button that ends the tour, to the left of the one that continues it.</summary>
    private static Button Leave(ToolTipPopup bubble, Tutorial tutorial)
    {
        const float width = 380;
        const float height = 88;
        var button = PushButton.Build(bubble.MessageBox, StringTable.Get("tutorial_leave"), 0, 0, width, Theme.PaperShade, height: height);
        button.Rect.Attach(new(0.5f, 0), new(0.5f, 0), new(-220, 36), new(width, height));
        button.Clicked += tutorial.StopTutorial;
        return button;
    }

    private static Tween Goal(Node layer, Tutorial tutorial)
    {
        const float width = 920;
        const float height = 640;
        var dim = Node.Filling("Goal", layer);
        Lay.Dim(dim).Node.Add<CloseOnClickOutside>(beside => beside.Leave = tutorial.Clicked_FivePuzzleToCompleteMessage);
        var sheet = Lay.Card(WidePlace.Layer(dim), "Sheet", (World.Width - width) / 2, 640, width, height, Theme.RadiusLarge);
        sheet.Node.Add(WidePlace.InMiddle(640 + height / 2));
        (sheet.Shadow, sheet.ShadowBlur) = (Theme.PopupShadow, 90);
        Lay.Glyph(sheet.Node, "flag", (width - 96) / 2, 48, 96, Theme.Action);
        Lay.Words(sheet.Node, StringTable.Get("tutorial_goal.title"), 56, 160, width - 112, 84, 68, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        var words = Lay.Words(
            sheet.Node,
            StringTable.Get("tutorial_goal"),
            76,
            256,
            width - 152,
            200,
            Theme.Body,
            Theme.InkSoft,
            Face.Figtree500,
            TextAlign.Centre
        );
        (words.Wrap, words.LineHeight) = (true, 1.35f);
        var button = PushButton.Build(sheet.Node, StringTable.Get("tutorial_goal.button"), 56, height - 56 - PushButton.Height, width - 112, Theme.Action);
        button.AnswersEnter = true;
        button.Clicked += tutorial.Clicked_FivePuzzleToCompleteMessage;
        var motion = dim.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha) = (Theme.Fade, 0));
        motion.CloseDone += () => dim.Active = false;
        return motion;
    }
}
