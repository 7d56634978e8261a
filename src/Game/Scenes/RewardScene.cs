using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the screen with the reward for a solved puzzle: three panels that can be collapsed, and the button to collect the coins.</summary>
public static class RewardScene
{
    private const float FootTop = 1862;
    private const float FootHeight = 136;
    private const float CollectWidth = 920;

    private const float ColumnLeft = 1536;
    private const float ColumnWidth = 1104;
    private const float PanelWidth = 1440;
    private const float StackTop = 190;
    private const float StackHeight = 1660;
    private const float Gap = 16;
    private const float Inner = 40;
    private const float GainWidth = 442.6f;
    private const float GainHeight = 140;
    private const float MedalSide = 112;

    public static PuzzleCompleted Build(Node layer)
    {
        layer.Add<Canvas>();
        layer.Add<CanvasGroup>();
        var ground = Gradient.Down(Theme.DeepBlue, Color.Bytes(44, 66, 110));
        layer.Add<Panel>(desk => desk.Gradient = ground);
        var wide = WideSheet.Build(layer, Color.White);
        wide.Ground.Gradient = ground;
        var sheet = SheetLayer.Build("Reward's place", layer);
        var both = sheet.Node;
        var praise = Lay.Words(both, StringTable.Get("reward_praise"), 48, 34, 900, 100, 92, Theme.OnColour, Face.Fraunces700);
        var purse = PurseRow.Build(both, 48, 64, opens: false);
        var viewport = Node.At("Stack", both, 0, StackTop, World.Width, StackHeight);
        var stack = new Node("Panels", viewport);
        stack.Rect.Attach(new Vector2(0.5f, 1), new Vector2(0.5f, 1), default, new Vector2(PanelWidth, StackHeight));
        stack.Add<VerticalGroup>().Spacing = Gap;
        stack.Add<FitContent>().Height = Fit.Preferred;
        var scroll = viewport.Add<ScrollView>(view => view.Content = stack);
        var tracker = viewport.Add<cwScrollToEnsureVisible>(tracker => tracker.Spacing = 0);
        var flights = Node.Filling("Flying points", layer);

        var screen = new PuzzleCompleted
        {
            Praise = Lay.Words(both, "", 52, 130, 1000, 46, Theme.Label, Color.White.Fade(0.82f)),
            Guide = Lay.Words(both, "", 0, 0, 0, 0, Theme.Body, Theme.OnColour, Face.Figtree500, TextAlign.Centre),
            Scroll = scroll,
            panel_Rewards = Folding(stack, tracker, "Rewards"),
            panel_Progress = Folding(stack, tracker, "Progress"),
            panel_Achievements = Folding(stack, tracker, "Achievements"),
            skipReveal = Skip(layer),
            Suggestion = SuggestionCompletedScene.Build(layer),
        };
        (screen.Guide.Wrap, screen.Guide.LineHeight) = (true, 1.35f);
        FillRewards(screen, screen.panel_Rewards);
        FillProgress(screen, screen.panel_Progress, flights);
        FillAchievements(screen, screen.panel_Achievements);
        Collect(screen, both);
        Again(screen, both);
        layer.Add(screen);
        screen.continueButton.Clicked += screen.Clicked_CollectAndContine;
        screen.againButton.Clicked += screen.Clicked_WatchVideoToDouble;
        screen.skipReveal.Clicked += screen.Clicked_SkipReveal;
        sheet.LayoutChanged += Turned;
        if (WideSheet.IsShown)
            Turned();
        return screen;

        void Turned()
        {
            PlaceHead(praise, screen.Praise, purse.Rect);
            PlaceStack(screen, both);
            screen.Measure();
        }
    }

    private static void PlaceHead(Text praise, Text about, RectTransform purse)
    {
        var isWide = WideSheet.IsShown;
        praise.Size = isWide ? 84 : 92;
        praise.Rect.Place(isWide ? ColumnLeft : 48, isWide ? 40 : 34, isWide ? 640 : 900, isWide ? 90 : 100);
        about.Rect.Place(isWide ? ColumnLeft + 4 : 52, isWide ? 134 : 130, 1000, 46);
        purse.AnchoredPosition = new(-48, isWide ? -58 : -64);
    }

    /// <summary>Places the panels. On the wide sheet, the solved puzzle stays in the square where it was played,
    /// and the others are in a column beside it.</summary>
    private static void PlaceStack(PuzzleCompleted screen, Node both)
    {
        var isWide = WideSheet.IsShown;
        var (stack, rewards) = (screen.Scroll.Content!, screen.panel_Rewards);
        var width = isWide ? ColumnWidth : PanelWidth;
        var inner = width - 2 * Inner;
        PlaceGuide(screen);
        stack.Rect.Width = width;
        rewards.Node.SetParent(isWide ? both : stack);
        if (isWide)
            rewards.Rect.Place(48, 48, PanelWidth, rewards.Rect.Height);
        else
            rewards.Node.ToBack();
        // Collapse it towards its header.
        rewards.Rect.Pivot = isWide ? new(0.5f, 1) : new(0.5f);
        if (isWide)
            rewards.Rect.Place(48, 48, PanelWidth, rewards.Rect.Height);
        screen.Party.Rect.Place(0, 0, PanelWidth, isWide ? PanelWidth : 840);
        screen.Paper.Rect.AnchoredPosition = new(PanelWidth / 2, isWide ? -770 : -508);
        var seal = isWide ? 250 : 184f;
        screen.Stamp.Rect.Size = new(seal);
        screen.Stamp.GetBelow<Icon>()!.Rect.Place(seal * 0.174f, seal * 0.174f, seal * 0.652f, seal * 0.652f);

        foreach (var panel in new[] { screen.panel_Progress, screen.panel_Achievements })
        {
            panel.Rect.Width = width;
            panel.expandButton.Rect.Place(width - 116, 0, 116, 112);
        }
        foreach (var line in new[] { screen.PointsTitle.Rect, screen.panel_Achievements.Brief!.Rect })
            line.Place(Inner, -line.OffsetMax.Y, width - 200, line.Height);
        screen.PointsTitle.ShrinkTo = isWide ? 34 : 0;
        PlaceLevelBar(screen.LevelBar, inner, isWide);
        var gain = isWide ? (inner - 2 * Gap) / 3 : GainWidth;
        Grid(screen.Gains[0].Node).CellSize = new(gain, GainHeight);
        foreach (var card in screen.Gains)
        {
            var left = isWide ? 146 : 152;
            var (points, room) = (card.MiniXPBar.XPValue!, gain - left - 22);
            points.Size = isWide ? 48 : 56;
            points.Rect.Place(left, isWide ? 6 : 8, room, 60);
            card.MiniXPBar.progressBar.Rect.Place(left, isWide ? 66 : 72, room, 10);
            // Long texts wrap to two lines there.
            card.Description.Rect.Place(left, isWide ? 80 : 88, isWide ? room + 14 : room, isWide ? 54 : 40);
            card.Description.Wrap = isWide;
        }
        var ladders = Grid(screen.Rows[0].Node);
        (ladders.Columns, ladders.CellSize) = (isWide ? 1 : 2, new(isWide ? inner : AchievementCard.Width, AchievementCard.Height));
        foreach (var row in screen.Rows)
        {
            AchievementCard.Stretch(row.Row, ladders.CellSize.X);
            row.Paid.Rect.Place(ladders.CellSize.X - 270, 14, 238, 40);
            var between = row.Row.ProgressBar.Rect;
            row.News.Rect.Place(between.OffsetMin.X + 64, 166, between.Width - 128, 36);
        }

        static GridGroup Grid(Node item) => item.Parent!.Get<GridGroup>()!;
    }

    /// <summary>Places the Collect button. It moves aside for the offer to repeat the reward.</summary>
    public static void PlaceCollect(PuzzleCompleted screen, float aside)
    {
        const float again = 500;
        const float wideAgain = 420;
        const float wideTop = 1352;
        if (WideSheet.IsShown)
        {
            var room = (wideAgain + Gap) * aside;
            screen.continueButton.Rect.Place(ColumnLeft + room, wideTop, ColumnWidth - room, FootHeight);
            Lay.Scaled(screen.againButton.Rect, ColumnLeft, wideTop + FootHeight * (1 - wideAgain / again) / 2, again, FootHeight, wideAgain / again);
        }
        else
        {
            var top = FootTop + World.Current.Longer;
            screen.continueButton.Rect.Place(float.Lerp(308, 568, aside), top, CollectWidth, FootHeight);
            Lay.Scaled(screen.againButton.Rect, 48, top, again, FootHeight, 1);
        }
        screen.continueButton.Node.Children[0].Rect.Fill();
    }

    /// <summary>Places two lines of text between the panels and the button. The panels shrink to make space.</summary>
    public static void PlaceGuide(PuzzleCompleted screen)
    {
        const float guide = 130;
        const float wideTop = 204;
        const float wideHeight = 1136;
        var isWide = WideSheet.IsShown;
        var (left, top, width, height) = isWide
            ? (ColumnLeft, wideTop, ColumnWidth, wideHeight)
            : (0, StackTop, World.Width, StackHeight + World.Current.Longer);
        screen.Guide.Rect.Place(left, top + height - guide, width, guide);
        screen.Scroll.Rect.Place(left, top, width, screen.Guide.Value.Length > 0 ? height - guide : height);
    }

    /// <summary>Builds a panel with the button that collapses it. Add content that is only visible in the open panel to "Inside".</summary>
    private static PuzzleComplete_Panel Folding(Node stack, cwScrollToEnsureVisible tracker, string name)
    {
        var sheet = Lay.Area(stack, name, 0, 0, PanelWidth, 200, Theme.RewardBlue, Theme.RadiusLarge);
        sheet.Node.Add<Mask>().Radius = Theme.RadiusLarge;
        var inside = Node.At("Inside", sheet.Node, 0, 0, PanelWidth, 840);
        var fold = Node.At("Fold", sheet.Node, PanelWidth - 116, 0, 116, 112);
        fold.Add<HitArea>();
        var sign = Lay.Glyph(fold, "up", 28, 28, 56, Color.White.Fade(0.8f));
        var panel = sheet.Node.Add(
            new PuzzleComplete_Panel
            {
                openClosedAnimator = sheet.Node.Add<Tween>(tween => (tween.Duration, tween.Curve) = (Theme.ScreenTime, Curve.Linear)),
                Group = sheet.Node.Add<CanvasGroup>(),
                Inside = inside.Add<CanvasGroup>(),
                expandButton = fold.Add<Button>(),
                expandIcon = sign,
                Tracker = tracker,
            }
        );
        panel.expandButton.Clicked += panel.Clicked_ShrinkExpand;
        return panel;
    }

    private static void FillRewards(PuzzleCompleted screen, PuzzleComplete_Panel panel)
    {
        var (head, inside) = (panel.Node, panel.Inside.Node);
        screen.RewardsGround = head.Get<Panel>()!;
        screen.Party = Node.At("Party", inside, 0, 0, PanelWidth, 840).Add<SolvedCelebration>(party => party.TakesHits = false);
        var paper = Lay.Area(inside, "Paper", 412, 200, 616, 616, Theme.Paper);
        paper.Shadow = Color.Bytes(16, 26, 56).Fade(0.42f);
        paper.ShadowBlur = 60;
        paper.ShadowOffset = new Vector2(0, -30);
        paper.TakesHits = false;
        screen.Paper = paper.Node;
        var picture = Node.Filling("Picture", paper.Node);
        screen.Picture = picture.Add<RawImage>(image => image.TakesHits = false);
        screen.Caption = Lay.Words(paper.Node, "", 0, 0, 10, 60, 46, Theme.Ink, Face.PatrickHand, TextAlign.Centre);
        screen.Caption.ShrinkTo = 28;
        screen.Caption.Rect.AnchorMin = default;
        screen.Caption.Rect.AnchorMax = new Vector2(1, 0);
        (screen.Caption.Rect.OffsetMin, screen.Caption.Rect.OffsetMax) = (new Vector2(24, 8), new Vector2(-24, 70));
        var stamp = new Node("Seal", paper.Node);
        stamp.Rect.Attach(new Vector2(1, 0), new Vector2(0.5f), new Vector2(76, 84), new Vector2(184));
        stamp.Add<Rosette>().TakesHits = false;
        Lay.Glyph(stamp, "tick", 32, 32, 120, Theme.OnGold);
        screen.Stamp = stamp;

        Lay.Area(head, "Disc", Inner, 36, 132, 132, Theme.Paper, 66).TakesHits = false;
        screen.KindSign = Lay.Glyph(head, "", Inner + 22, 58, 88, Theme.DeepBlue);
        screen.Title = Lay.Words(head, "", 200, 30, 620, 148, 64, Theme.OnColour, Face.Fraunces700);
        (screen.Title.LineHeight, screen.Title.ShrinkTo) = (1, 44);
        screen.DoubleRewards = Lay.Words(head, StringTable.Get("reward_doubled"), 960, 150, 400, 44, Theme.Label, Theme.OnColour, align: TextAlign.Right).Node;
        screen.PuzzleGains = Row(head, "Gains", 824, 44, 500, 112, 16);
        (screen.PuzzleCoinsSign, screen.PuzzleCoinsAmount) = Gain("coin");
        (screen.PuzzleTokensSign, screen.PuzzleTokensAmount) = Gain("token");
        screen.PuzzleCoinsAmount.ShrinkTo = screen.PuzzleTokensAmount.ShrinkTo = 40;
        foreach (var part in new[] { screen.Title.Node, screen.PuzzleGains })
            part.ToFront();
        panel.expandButton.Node.ToFront();

        (Node, Text) Gain(string sign) =>
            (Lay.RowGlyph(screen.PuzzleGains, sign, 88).Node, Lay.Words(screen.PuzzleGains, "", 0, 0, 10, 112, 76, Theme.OnColour, Face.Figtree700));
    }

    private static void FillProgress(PuzzleCompleted screen, PuzzleComplete_Panel panel, Node flights)
    {
        screen.PointsTitle = Lay.Words(panel.Node, "", Inner, 26, 1240, 60, Theme.Heading, Theme.OnColour, Face.Fraunces700);
        screen.LevelBar = LevelBar(panel.Node);
        var grid = Node.At("Gains", panel.Inside.Node, Inner, 210, 1360, 2 * GainHeight + Gap);
        grid.Add<GridGroup>(group => (group.CellSize, group.Spacing, group.Columns) = (new Vector2(GainWidth, GainHeight), new Vector2(Gap), 3));
        screen.Gains = [.. Enumerable.Range(0, 5).Select(_ => Gain(grid, flights, screen.LevelBar.animateLevelUp!.Node))];
    }

    /// <summary>Builds the level bar below the points.</summary>
    public static BrightnessBar LevelBar(Node panel)
    {
        var row = Lay.Area(panel, "Level bar", Inner, 98, 1360, 96, Theme.OnColourDark, Theme.RadiusMedium).Node;
        var bar = Node.At("Bar", row, 122, 30, 690, 36).Add<ProgressBar>(bar => bar.Color = Theme.TrackOnColour);
        var next = Lay.Words(row, "", 830, 0, 498, 96, 32, Theme.OnColour, align: TextAlign.Right);
        next.ShrinkTo = 26;
        var medal = LevelMedal.Build(row, 10, 4, 88);
        return row.Add(
            new BrightnessBar
            {
                progressBar = bar,
                PointsToNextLevel = next,
                animateLevelUp = medal,
                LevelNumber = medal.levelText,
            }
        );
    }

    /// <param name="level">The result of <see cref="LevelBar"/>.</param>
    /// <param name="inner">The width inside the panel's edges.</param>
    /// <param name="isWide">Whether the panel is in the column of the wide sheet.</param>
    public static void PlaceLevelBar(BrightnessBar level, float inner, bool isWide)
    {
        level.Rect.Place(Inner, 98, inner, 96);
        level.progressBar.Rect.Place(122, 30, isWide ? 420 : 690, 36);
        level.PointsToNextLevel!.Rect.Place(isWide ? 562 : 830, 0, isWide ? 430 : 498, 96);
    }

    private static AnimateCompletedXP Gain(Node grid, Node flights, Node goal)
    {
        var card = Lay.Area(grid, "Gain", 0, 0, GainWidth, GainHeight, Theme.OnColourDark, Theme.RadiusMedium).Node;
        var pictures = Node.At("Pictures", card, 22, 14, MedalSide, MedalSide);
        var seal = Node.Filling("Seal", pictures);
        Lay.Area(seal, "Disc", 8, 8, MedalSide - 16, MedalSide - 16, Theme.Veil, MedalSide / 2);
        var medal = Node.Filling("Medal", seal).Add<Rosette>();
        var flying = Lay.Words(flights, "", 0, 0, 260, 70, 64, Theme.GoldOnColour, Face.Figtree700, TextAlign.Centre);
        flying.Node.Active = false;
        var gain = card.Add(
            new AnimateCompletedXP
            {
                Group = card.Add<CanvasGroup>(),
                Medal = medal,
                CategoryIcon = Lay.Glyph(seal, "", 28, 28, 56),
                hubDay = Node.Filling("Day", pictures).Add<HUBDay>(day => day.TakesHits = false),
                specialIssue = Node.At("Cover", pictures, 16, 0, 80, 112.5f).Add<HUBSpecialIssue>(cover => cover.TakesHits = false),
                MonthlyImage = Node.At("Month", pictures, 8, 4, MedalSide - 16, MedalSide - 8).Add<MonthLeaf>(leaf => leaf.TakesHits = false),
                MiniXPBar = card.Add(
                    new BrightnessBar
                    {
                        XPValue = Lay.Words(card, "", 0, 0, 0, 0, 56, Theme.GoldOnColour, Face.Figtree700),
                        progressBar = Node.At("Bar", card, 0, 0, 0, 0).Add<ProgressBar>(bar => (bar.Color, bar.TakesHits) = (Theme.TrackOnColour, false)),
                    }
                ),
                Description = Lay.Words(card, "", 152, 84, 268, 40, Theme.Label, Theme.OnColour),
                FlyingText = flying.Node.Add<AutoFlyAmount>(flight => flight.Enabled = false),
                Goal = goal,
            }
        );
        gain.Description.ShrinkTo = 24;
        return gain;
    }

    private static void FillAchievements(PuzzleCompleted screen, PuzzleComplete_Panel panel)
    {
        Lay.Words(panel.Node, StringTable.Get("ladder_title"), Inner, 26, 900, 60, Theme.Heading, Theme.OnColour, Face.Fraunces700);
        var brief = Row(panel.Node, "Brief", Inner, 106, 1240, 50, 32, Align.MiddleLeft);
        screen.AchievementsBrief = Lay.Words(brief, "", 0, 0, 10, 50, Theme.Body, Theme.OnColour);
        screen.AchievementsBring = Amounts(Row(brief, "Bring", 0, 0, 10, 50, 8, Align.MiddleLeft), 44, Theme.Body);
        panel.Brief = brief.Add<CanvasGroup>();
        var grid = Node.At("Ladders", panel.Inside.Node, Inner, 100, 1360, 2 * AchievementCard.Height + Gap);
        grid.Add<GridGroup>(group =>
            (group.CellSize, group.Spacing, group.Columns) = (new Vector2(AchievementCard.Width, AchievementCard.Height), new Vector2(20, Gap), 2)
        );
        screen.Rows = [.. Enumerable.Range(0, 3).Select(_ => Ladder(grid))];
    }

    private static AmountsRow Amounts(Node row, float side, float size)
    {
        return row.Add(
            new AmountsRow
            {
                CoinSign = Lay.RowGlyph(row, "coin", side).Node,
                Coins = Amount(),
                TokenSign = Lay.RowGlyph(row, "token", side).Node,
                Tokens = Amount(),
            }
        );

        Text Amount() => Lay.Words(row, "", 0, 0, 10, row.Rect.Height, size, Theme.GoldOnColour, Face.Figtree700);
    }

    private static PuzComplete_AnimateAchievement Ladder(Node grid)
    {
        var row = AchievementCard.Build(grid);
        var tick = Lay.Area(row.Node, "New", 133, 133, 66, 66, Theme.Collect, 33);
        (tick.Border, tick.BorderWidth, tick.TakesHits) = (Theme.Paper, 6, false);
        Lay.Glyph(tick.Node, "tick", 13, 13, 40, Theme.OnColour);
        var reward = row.Node.Add(
            new PuzComplete_AnimateAchievement
            {
                Row = row,
                Tick = tick.Node.Add<CanvasGroup>(),
                Paid = Amounts(Row(row.Node, "Paid", 400, 14, 238, 40, 6), 34, 30),
                News = Lay.Words(row.Node, "", 0, 0, 0, 0, 30, Theme.GoldOnColour, Face.Figtree700, TextAlign.Centre),
            }
        );
        reward.News.ShrinkTo = 24;
        row.nextLevel.Node.ToFront();
        return reward;
    }

    private static void Collect(PuzzleCompleted screen, Node layer)
    {
        const float side = 80;
        var block = Lay.Area(layer, "Collect", 308, FootTop, CollectWidth, FootHeight, Theme.Collect, Theme.RadiusLarge);
        (block.Edge, block.EdgeColor) = (8, Theme.ButtonEdge);
        var row = Row(block.Node, "Row", 0, 0, 920, 136, 20, Align.MiddleCentre);
        screen.continueLabel = Amount();
        screen.CoinsTotalSign = Lay.RowGlyph(row, "coin", side).Node;
        screen.CoinsTotal = Amount();
        screen.TokensTotalSign = Lay.RowGlyph(row, "token", side).Node;
        screen.TokensTotal = Amount();
        screen.continueButton = block.Node.Add<Button>(button => button.AnswersEnter = true);
        block.Node.Add<EyeCatcher>().Angle = 0.9f;

        Text Amount() => Lay.Words(row, "", 0, 0, 10, 136, 60, Theme.OnColour, Face.Figtree700);
    }

    private static void Again(PuzzleCompleted screen, Node layer)
    {
        var block = Lay.Area(layer, "Again", 48, FootTop, 500, FootHeight, Theme.Paper, Theme.RadiusLarge);
        (block.Edge, block.EdgeColor) = (8, Theme.ButtonEdge);
        Lay.Glyph(block.Node, "video", 28, 32, 72, Theme.Action);
        screen.AgainWords = Lay.Words(block.Node, "", 122, 20, 360, 52, 44, Theme.Ink, Face.Figtree700);
        screen.AgainWords.ShrinkTo = 24;
        screen.AgainHow = Lay.Words(block.Node, "", 122, 72, 360, 40, 32, Theme.InkSoft);
        screen.againButton = block.Node.Add<Button>();
        block.Node.Add<EyeCatcher>();
        screen.againFade = block.Node.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha) = (Theme.Fade, 0));
        screen.againFade.CloseDone += () => block.Node.Active = false;
    }

    private static Button Skip(Node layer)
    {
        var cover = Node.Beyond("Skip", layer);
        cover.Add<HitArea>();
        return cover.Add<Button>(button => (button.Tints, button.AnswersEnter) = (Tints.None, true));
    }

    private static Node Row(Node parent, string name, float left, float top, float width, float height, float spacing, Align align = Align.MiddleRight)
    {
        var row = Node.At(name, parent, left, top, width, height);
        row.Add<HorizontalGroup>(group => (group.Align, group.GivesWidth, group.Spacing) = (align, true, spacing));
        return row;
    }
}
