/*
 * Fills the reward screen from a PuzzleReward that is already booked, then leads the player on
 * from it. Configure stores the reward, lets a Show method fill each part, and calls Measure last,
 * because the panel heights depend on counts that ShowGains and ShowAchievements leave in fields.
 * Clicked_CollectAndContine runs once for each Configure: it collects the money, starts the flying
 * signs and calls Leave, which goes through event updates and a followed suggestion to the next
 * screen. EventTile must be set before Configure, as ShowPiece and Measure read it, and OnDisabled
 * takes it away again.
 */
using System.Numerics;
using Gridwise.Press.Pictures;

namespace Gridwise.Wallet;

/// <summary>The screen with the reward for a solved puzzle. The reward is saved before the screen opens, and is paid once, whatever happens here.</summary>
public sealed partial class PuzzleCompleted : Component
{
    /// <summary>
    /// The limit for the whole paper, with margins and caption. WidestPicture limits the picture
    /// alone, so the paper can be 40 wider than that.
    /// </summary>
    private const float PaperHeight = 616;
    private const float WidestPicture = 860;
    private const float PaperMargin = 20;
    private const float CaptionMargin = 12;
    private const float CaptionLine = 62;
    private const float WidePaperHeight = 920;
    private const float WidestOnWide = 1120;
    private const float RewardsClosed = 225;

    /// <summary>The additional height of the collapsed panel for an event's piece, which stays visible there.</summary>
    private const float PieceHeight = 80;
    private const float RewardsOpened = 840;
    private const float RewardsOnWide = 1440;
    private const float ProgressClosed = 210;
    private const float ProgressOpened = 378;
    /// <summary>
    /// Added to ProgressOpened for each further row of three gains, see Measure.
    /// </summary>
    private const float GainsLine = 156;
    private const float AchievementsClosed = 193;
    private const float AchievementsOpened = 394;
    /// <summary>
    /// Added to AchievementsOpened for each further row. A row holds two achievements, or one on
    /// the wide sheet.
    /// </summary>
    private const float AchievementsLine = 278;

    /// <summary>
    /// Null until the first Configure, which is why Measure checks it. The Show methods rely on it
    /// being set.
    /// </summary>
    private PuzzleReward? reward;
    private PuzzleType measuredAs;
    /// <summary>
    /// The sum of the points listed by ShowGains; stays 0 for a puzzle that was paid before.
    /// </summary>
    private int earnedPoints;
    private int gainsShown;
    private int awardsShown;
    /// <summary>
    /// Blocks a second collection of the same reward. Configure clears it for the next one.
    /// </summary>
    private bool collected;
    /// <summary>
    /// Remembers across the callback from the event updates which way ShowSuggestion has to go on.
    /// </summary>
    private bool showedEvent;

    // Set by the scene.
    public required Text Praise { get; init; }

    /// <summary>Tells new players what to do next.</summary>
    public required Text Guide { get; init; }
    public required ScrollView Scroll { get; init; }
    public required PuzzleComplete_Panel panel_Rewards { get; init; }
    public required PuzzleComplete_Panel panel_Progress { get; init; }
    public required PuzzleComplete_Panel panel_Achievements { get; init; }
    public Panel RewardsGround { get; set; } = null!;
    public Icon KindSign { get; set; } = null!;
    public Text Title { get; set; } = null!;
    public Node PuzzleGains { get; set; } = null!;
    public Node PuzzleCoinsSign { get; set; } = null!;
    public Text PuzzleCoinsAmount { get; set; } = null!;
    public Node PuzzleTokensSign { get; set; } = null!;
    public Text PuzzleTokensAmount { get; set; } = null!;
    public Node DoubleRewards { get; set; } = null!;
    public SolvedCelebration Party { get; set; } = null!;
    public Node Paper { get; set; } = null!;
    public RawImage Picture { get; set; } = null!;
    public Text Caption { get; set; } = null!;
    public Node Stamp { get; set; } = null!;
    public Text PointsTitle { get; set; } = null!;
    public BrightnessBar LevelBar { get; set; } = null!;
    /// <summary>
    /// ShowGains fills these from the front and doesn't check the length. A dated puzzle can need
    /// five: puzzle, day, week, month and year.
    /// </summary>
    public IReadOnlyList<AnimateCompletedXP> Gains { get; set; } = [];
    public IReadOnlyList<PuzComplete_AnimateAchievement> Rows { get; set; } = [];
    public Text AchievementsBrief { get; set; } = null!;
    public AmountsRow AchievementsBring { get; set; } = null!;
    public Button continueButton { get; set; } = null!;
    public Text continueLabel { get; set; } = null!;
    public Text CoinsTotal { get; set; } = null!;
    public Text TokensTotal { get; set; } = null!;
    /// <summary>
    /// The coins start their flight from the centre of this sign, see RewardController.Reward.
    /// </summary>
    public Node CoinsTotalSign { get; set; } = null!;
    public Node TokensTotalSign { get; set; } = null!;

    /// <summary>The piece of an event that the puzzle won, or null.</summary>
    public EventTileBase? EventTile { get; set; }

    /// <summary>Shown at the end, if the puzzle was a suggestion.</summary>
    public required SuggestionCompleted Suggestion { get; init; }

    /// <summary>Covers the screen during the animations, so that a click anywhere skips them.</summary>
    public required Button skipReveal { get; init; }

    /// <summary>Fills the screen before it becomes visible.</summary>
    public void Configure(PuzzleReward booked, int subType, Texture? thumbnail, string title)
    {
        // Has to come first, as all parts below read the reward from the field.
        reward = booked;
        measuredAs = PuzzleKinds.MeasuredAs(reward.Type, subType);
        collected = repeated = showedEvent = false;
        // A puzzle that was paid before has no points to show, so its rewards panel is open from
        // the start.
        var startShowingPuzzle = !reward.Paid;
        AppsFlyerAssistant.RecordPuzzlesCompleted();
        // Guard each part, so that an error in one doesn't affect the others.
        World.Guard("Reward: head", ShowHead);
        World.Guard("Reward: picture", () => ShowPicture(thumbnail, title));
        World.Guard("Reward: piece", ShowPiece);
        World.Guard("Reward: points", ShowGains);
        World.Guard("Reward: achievements", ShowAchievements);
        World.Guard("Reward: total", ShowTotal);
        // Must follow the parts: it needs the caption, the number of gains and the number of
        // achievements. It lays out the picture a second time, with the same result.
        Measure();
        panel_Rewards.Set(startShowingPuzzle, startShowingPuzzle ? 1 : 0.25f);
        panel_Progress.Set(false, 0.65f);
        panel_Achievements.Set(false, 0.25f);
        Scroll.NormalisedY = 1;
        PrepareReveal(startShowingPuzzle);
    }

    /// <summary>Lets the coins and tokens fly to the balances. What comes next doesn't wait for them.</summary>
    public void Clicked_CollectAndContine()
    {
        // A second call would collect, animate and record the reward again.
        if (collected)
            return;
        collected = true;
        EndReveal();
        foreach (var row in Rows)
            if (row.Node.Active)
                row.StopAnimation();
        // The amounts that fly and are recorded are those that Collect returns, not those on the
        // labels. RewardController starts nothing for an amount below 1.
        var (coins, tokens) = Money.Collect(CreditTime.WithPuzzle);
        RewardController.AddCoinReward(CoinsTotalSign, coins);
        RewardController.AddTokenReward(TokensTotalSign, tokens);
        // Tokens come before coins here, unlike in the lines above. Achievements that don't pay
        // are left out.
        Analytics.Record_PuzzleRewardCollected(
            measuredAs,
            reward!.ID,
            tokens,
            coins,
            [.. reward.Achievements.Where(static award => award.Pays).Select(static award => award.Description)]
        );
        continueButton.Interactable = againButton.Interactable = false;
        againFade.Close();
        if (ScreenTransitions.instance?.playerProgressPanel is { } progress)
        {
            progress.UpdateStats();
            progress.UpdateXP(true);
        }
        Leave();
    }

    /// <summary>
    /// Clears what belongs to one puzzle. Without a texture, a later Measure skips the picture, and
    /// without the tile the next reward gets the normal panel height, unless a new tile is set
    /// first.
    /// </summary>
    protected override void OnDisabled()
    {
        EndReveal();
        Picture.Texture = null;
        EventTile?.RemoveFromScene(true);
        EventTile = null;
    }

    private void Leave()
    {
        skipReveal.Node.Active = false;
        // Set before ShowUpdates gets its callback, since ShowSuggestion reads it. Without a
        // PuzzleEvents instance the pattern is false, and the suggestion follows directly.
        showedEvent = PuzzleEvents.Instance is { AnyEventsNeedUpdating: true };
        if (showedEvent)
            PuzzleEvents.Instance!.ShowUpdates(ShowSuggestion);
        else
            ShowSuggestion();
    }

    private void ShowSuggestion()
    {
        // Task is set for a repeated puzzle too, so a suggestion is completed even if the puzzle
        // pays nothing.
        if (reward?.Task is { } task)
            Suggestion.Show(task, task.FindNext());
        // If an event was shown, continue to the special issues.
        else
            GoOn(showedEvent ? Tasks.Task_SlotType.slotMax : Tasks.Task_SlotType.slotUnknown);
    }

    private static void GoOn(Tasks.Task_SlotType slot) => ScreenTransitions.instance?.HidePuzzleComplete_AndDecideWhatsNext(slot);

    /// <summary>
    /// The task must have an issue: the exclamation mark satisfies the compiler, but checks
    /// nothing.
    /// </summary>
    private static void GoTo(Tasks.Task task) =>
        ScreenTransitions.instance?.HidePuzzleComplete_GotoSuggestion(task.issue!, task.pageNumber, task.puzzleType, task.puzzleID);

    private void ShowHead()
    {
        // The page is null for a puzzle that doesn't lie on one, hence the checks below.
        var (type, special, page) = (reward!.Type, reward.IsSpecial, reward.Page);
        KindSign.Picture = PuzzleDataManager.GetPuzzleIcon(type);
        Title.Value = StringTable.Get("reward_title", PuzzleDataManager.GetPuzzleName(type));
        Title.Color = special ? Theme.OnGreen : Theme.OnColour;
        RewardsGround.Color = special ? Theme.Green : Theme.RewardBlue;
        DoubleRewards.Active = reward.Doubled;
        Guide.Value = Tutorial.PuzzleCompleted();
        RewardScene.PlaceGuide(this);
        // These are the amounts before a boost, while ShowTotal has it included. With 50 coins, a
        // running boost and no achievements, this reads +50 beside the sign for double rewards,
        // and the total is 100.
        ShowGain(PuzzleCoinsSign, PuzzleCoinsAmount, reward.Coins);
        ShowGain(PuzzleTokensSign, PuzzleTokensAmount, reward.Tokens);
        // An issue without a date is named by its title and page number, a dated page by its day.
        // Anything else leaves the praise empty.
        var name =
            reward.Issue is { HasDate: false } issue ? StringTable.Get("reward_page", issue.GetDisplayTitle(), page?.PageNumber ?? 0)
            : page is { Date: > 0 } ? StringTable.Date(Statistics.ConvertCompressedDate(page.Date), "dddd, MMMM d")
            : "";
        Praise.Value = Text.Escape(reward.CompletesPage ? StringTable.Get("reward_page.complete", name) : name);
    }

    private void ShowGain(Node sign, Text amount, int gained)
    {
        // A gain of 0 hides both the sign and the amount, as for a puzzle that was paid before.
        sign.Active = amount.Node.Active = gained > 0;
        amount.Value = $"+{BrightnessBar.xpToString(gained)}";
        amount.Color = reward!.IsSpecial ? Theme.OnGreen : Theme.GoldOnColour;
    }

    private void ShowPicture(Texture? texture, string title)
    {
        Paper.Active = texture is not null;
        Picture.Texture = texture;
        // Chosen before the check for a texture, so the decoration also fits a puzzle without a
        // picture. Empty letters make SolvedCelebration leave out its white cells, unless its Cell
        // is set.
        Party.Letters = PuzzleDataManager.GetPuzzleCategory(reward!.Type) switch
        {
            PuzzleCategory.Logic => "73951284",
            PuzzleCategory.Word => "GRIDWISE",
            _ => "",
        };
        if (texture is null)
            return;
        // Assigned and not appended, so nothing remains of the previous puzzle. The line break
        // added for an answer counts as a second line in LayPicture, so the caption must be
        // complete before that call.
        Caption.Value = Text.Escape(title);
        // The title of a picture is a riddle, so its answer is below it.
        if (PictureStock.AnswerTo(title) is { } answer)
            Caption.Value += $"\n{char.ToUpperInvariant(answer[0])}{answer[1..]}";
        LayPicture(texture);
    }

    /// <summary>Shows the event's piece below the amounts, where the open panel has space beside the picture.</summary>
    private void ShowPiece()
    {
        // Moves the sign for double rewards 180 to the left to make room for the piece, and back
        // again when there is none.
        DoubleRewards.Rect.X = EventTile is null ? 1160 : 980;
        if (EventTile is not { } tile)
            return;
        tile.Node.SetParent(panel_Rewards.Node);
        tile.Node.Active = true;
        tile.Rect.Attach(Vector2.One, new Vector2(0.5f), new Vector2(-190, -228), tile.Rect.Size);
        (tile.Rect.Scale, tile.Rect.Rotation) = (new Vector2(1.1f), -6);
    }

    /// <summary>
    /// Scales the picture, up or down, to the largest size that keeps its proportions within both
    /// limits, then wraps the paper around it. A square texture of 1000 with a caption of one line
    /// has 12 + 62 = 74 below it, which leaves 616 - 20 - 74 = 522 for the height. The factor is
    /// the smaller of 0.522 and 0.86, so the picture becomes 522 x 522 and the paper 562 x 616. A
    /// second line takes another 62 from the picture.
    /// </summary>
    private void LayPicture(Texture texture)
    {
        var (height, widest) = WideSheet.IsShown ? (WidePaperHeight, WidestOnWide) : (PaperHeight, WidestPicture);
        var size = new Vector2(texture.Width, texture.Height);
        var below = Caption.Value.Length == 0 ? PaperMargin : CaptionMargin + CaptionLine * Caption.Value.Split('\n').Length;
        Caption.Rect.OffsetMax = Caption.Rect.OffsetMax with { Y = below - 4 };
        size *= Math.Min((height - PaperMargin - below) / size.Y, widest / size.X);
        Paper.Rect.Size = size + new Vector2(2 * PaperMargin, PaperMargin + below);
        Picture.Rect.Fill(PaperMargin, PaperMargin, PaperMargin, below);
    }

    /// <summary>Sets the collapsed and open heights of the panels for the current sheet.</summary>
    public void Measure()
    {
        if (reward is null)
            return;
        // The limits for the picture depend on the sheet as well, so it is laid out anew here.
        if (Picture.Texture is { } texture)
            LayPicture(texture);
        panel_Rewards.SetHeights(RewardsClosed + (EventTile is null ? 0 : PieceHeight), WideSheet.IsShown ? RewardsOnWide : RewardsOpened);
        // The division is one of integers and gives the number of further rows: up to three gains
        // keep 378, four to six give 378 + 156 = 534.
        panel_Progress.SetHeights(ProgressClosed, ProgressOpened + Math.Max(0, gainsShown - 1) / 3 * GainsLine);
        // Three achievements need two further rows on the wide sheet, 394 + 2 * 278 = 950, but one
        // otherwise, 672. With none, the value is negative or 0, and Math.Max below keeps the base
        // height.
        var lines = WideSheet.IsShown ? awardsShown - 1 : (awardsShown - 1) / 2;
        panel_Achievements.SetHeights(AchievementsClosed, AchievementsOpened + Math.Max(0, lines) * AchievementsLine);
        PlaceCollect(aside);
    }

    /// <summary>Shows everything that was completed with this puzzle, each with its points.</summary>
    private void ShowGains()
    {
        earnedPoints = 0;
        // Hide all first, since Add reuses the entries from the front and the rest would keep what
        // an earlier puzzle put there.
        foreach (var gain in Gains)
            gain.Node.Active = false;
        panel_Progress.Node.Active = reward!.Paid;
        if (!reward.Paid)
            return;
        var shown = 0;
        var (type, id, special, page) = (reward.Type, reward.ID, reward.IsSpecial, reward.Page);
        // Comparing with true also covers a missing page. Then the icon of the kind stands in for
        // the place on the page.
        if (page?.ContainsPuzzle(type, id) == true)
            Add(gain => gain.ShowPuzzle(page, type, id), "reward_for.puzzle", Statistics.xpReward_Puzzle);
        else
            Add(gain => gain.ShowSign(PuzzleDataManager.GetPuzzleIcon(type)), "reward_for.puzzle", Statistics.xpReward_Puzzle);
        // CompletesPage comes from the achievements in the reward, so a page that was booked
        // earlier isn't listed again.
        if (reward.CompletesPage && page is not null)
        {
            if (special)
                Add(gain => gain.ShowPage(page), "reward_for.page", Statistics.xpReward_SpecialPage);
            else
            {
                var day = Statistics.ConvertCompressedDate(page.Date);
                Add(gain => gain.ShowPage(page), "reward_for.day", Statistics.xpReward_Day);
                // A week can be completed only by completing one of its days, so it is checked in
                // here, and just for dated pages. The year depends on the month below in the same
                // way.
                if (GameSaveManager.Stats.HasWeekBeenCompleted(day, out var week))
                    Add(static gain => gain.ShowSign("calendar"), "reward_for.week", Statistics.xpReward_Week, week);
            }
        }
        if (reward.CompletesIssue && reward.Issue is { } issue)
        {
            if (special)
                Add(gain => gain.ShowIssue(issue), "reward_for.special", Statistics.xpReward_SpecialIssue);
            else
            {
                Add(gain => gain.ShowMonth(issue.Date), "reward_for.month", Statistics.xpReward_Month);
                if (GameSaveManager.Stats.Has12MonthsBeenCompleted())
                    Add(static gain => gain.ShowSign("star"), "reward_for.year", Statistics.xpReward_MonthsX12);
            }
        }
        // From here on earnedPoints must be final, so each Add has to come before this.
        PointsTitle.Value = StringTable.Get("reward_points", BrightnessBar.Named(earnedPoints));
        gainsShown = shown;
        LevelBar.ShowPreviousXP(earnedPoints, false);

        // Fills the next free entry, first with its picture and then with caption and points, and
        // keeps the count and the sum in step. The values in about go into the text of the
        // caption.
        void Add(Action<AnimateCompletedXP> show, string caption, int points, params ReadOnlySpan<object> about)
        {
            show(Gains[shown]);
            Gains[shown++].Setup(StringTable.Get(caption, about.ToArray()), points);
            earnedPoints += points;
        }
    }

    private void ShowAchievements()
    {
        var awards = reward!.Achievements;
        panel_Achievements.Node.Active = awards.Count > 0;
        // Goes over the rows and not the awards, so that rows left from an earlier puzzle are
        // hidden. The reward holds at most three awards: for the kind, the page and the issue.
        for (var i = 0; i < Rows.Count; i++)
        {
            if (i < awards.Count)
                Rows[i].Setup(awards[i]);
            else
                Rows[i].Node.Active = false;
        }
        awardsShown = awards.Count;
        var (achieved, updated) = (awards.Count(static award => award.IsNew), awards.Count(static award => !award.IsNew));
        var name = PuzzleDataManager.GetPuzzleName(reward.Type);
        // The order matters: the texts for exactly one must come before the patterns with a
        // discard, which would match as well. Two new and none updated take the third text, two
        // new and one updated the last.
        AchievementsBrief.Value = (achieved, updated) switch
        {
            (1, 0) => StringTable.Get("reward_ladder.achieved", name),
            (0, 1) => StringTable.Get("reward_ladder.updated", name),
            (_, 0) => StringTable.Get("reward_ladders.achieved", achieved),
            (0, _) => StringTable.Get("reward_ladders.updated", updated),
            _ => StringTable.Get("reward_ladders", achieved, updated),
        };
        // Without the boost, like the amounts in the head. Awards that the ledger had paid before
        // count as 0 here, although they still have a row.
        AchievementsBring.Show(awards.Sum(static award => award.Coins), awards.Sum(static award => award.Tokens));
    }

    private void ShowTotal()
    {
        // The boost applies to the puzzle and its achievements together: 50 coins for the puzzle
        // and 100 for an achievement give 300 if doubled.
        var (coins, tokens) = (reward!.TotalCoins, reward.TotalTokens);
        continueLabel.Value = StringTable.Get(coins + tokens > 0 ? "button_collect" : "button_continue");
        ShowAmounts(coins, tokens);
        CoinsTotal.Node.Active = CoinsTotalSign.Active = coins > 0;
        TokensTotal.Node.Active = TokensTotalSign.Active = tokens > 0;
    }

    /// <summary>
    /// Changes just the texts. Whether the amounts are visible is decided in ShowTotal from the
    /// full sums.
    /// </summary>
    private void ShowAmounts(int coins, int tokens)
    {
        CoinsTotal.Value = BrightnessBar.xpToString(coins);
        TokensTotal.Value = BrightnessBar.xpToString(tokens);
    }
}
