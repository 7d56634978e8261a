using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>The base of the popups before a puzzle. The first page asks for the price in tokens, the second for a difficulty and its price in coins.</summary>
public abstract class PuzzlePopup : PopupHandler
{
    private const string Explained = "TOKENS_EXPLAINED";
    private const string LevelsExplained = "LEVELS_EXPLAINED";
    private const float EnoughHeight = 834;
    private const float ExplainedHeight = 944;
    private const float ShortHeight = 984;
    private const float ShowHeight = 974;
    private const float ShortShowHeight = 1144;
    private const float DifficultyHeight = 920;
    private const float LevelsExplainedHeight = 1064;
    private const float WidestPicture = 640;
    private const float TallestPicture = 400;
    private const int MarksShown = 10;

    private int EasyCost;
    private int MediumCost;
    private bool chosen;

    /// <summary>Whether the price is paid, and the difficulties are shown.</summary>
    public bool Purchased { get; set; }

    /// <summary>The number of tokens that the player lacks.</summary>
    public int TokensRequired { get; set; }

    /// <summary>Whether the issue lets the player choose a difficulty.</summary>
    public bool AllowDifficulty { get; set; } = true;

    /// <summary>Whether the player can watch an advert instead of paying.</summary>
    public bool Sponsored => SponsoredBy is not null;

    /// <summary>The format of that advert.</summary>
    public AdFormat? SponsoredBy { get; set; }

    // Set by the scene.
    public Text Header { get; set; } = null!;
    public RawImage PuzzleImage { get; set; } = null!;
    public Text TokenCostAmount { get; set; } = null!;
    public Text PlayPrice { get; set; } = null!;
    public Node PlayPriceSign { get; set; } = null!;
    public Node NotEnoughTokens { get; set; } = null!;
    public Text AmountRequiredText { get; set; } = null!;

    /// <summary>Explains what tokens are, until the player has paid with some.</summary>
    public Node AboutTokens { get; set; } = null!;

    /// <summary>Up to ten signs for the price. Those that the player can pay are opaque.</summary>
    public IReadOnlyList<Icon> TokenMarks { get; set; } = [];

    public Node Button_Play { get; set; } = null!;
    public Panel PlayGround { get; set; } = null!;
    public IReadOnlyList<Text> PlayWords { get; set; } = [];
    public Node Button_Sponsored { get; set; } = null!;
    public Node Button_VisitStore { get; set; } = null!;

    /// <summary>The same button below the offer of an advert.</summary>
    public Node Button_VisitStore_Below { get; set; } = null!;

    /// <summary>Lets the player watch an advert for the missing tokens.</summary>
    public StoreItem Watch { get; set; } = null!;
    public Node payOptions { get; set; } = null!;
    public Node difficultyOptions { get; set; } = null!;

    /// <summary>Covers the difficulties if the player can't pay for one.</summary>
    public Tween outOfCoins { get; set; } = null!;
    public Text outOfCoinsRequiredText { get; set; } = null!;
    public Text outOfCoinsAmountText { get; set; } = null!;

    /// <summary>Explains why the easier levels cost coins, the first time that they do.</summary>
    public Node AboutLevels { get; set; } = null!;

    public DifficultyChoice Easy { get; set; } = null!;
    public DifficultyChoice Medium { get; set; } = null!;
    public DifficultyChoice Hard { get; set; } = null!;

    /// <summary>Whether the player can watch an advert instead of paying for an easier level.</summary>
    protected virtual bool LendsDifficulty => false;

    /// <summary>The title of the first page.</summary>
    protected abstract string TitleFor(Popup popup);

    /// <summary>The place for an event's badge, and an outline in the event's colour.</summary>
    public Node eventIcon { get; set; } = null!;
    public Shape eventOutline { get; set; } = null!;

    /// <summary>Shows the event's piece that the puzzle wins, or none.</summary>
    public void ShowingEvent(PieceEvent? held, EventPiece? piece)
    {
        eventIcon.DestroyChildren();
        eventIcon.Active = eventOutline.Node.Active = held is not null;
        if (held is not null)
            Node.At("Badge", eventIcon, 0, 0, EventBadge.Side, EventBadge.Side).Add<EventBadge>().Show(held, piece!, 1);
    }

    /// <summary>Shows the tile's miniature, which covers a part of the texture.</summary>
    public void SetupPuzzleImage(Texture? texture, Vector4 uv)
    {
        PuzzleImage.Node.Active = texture is not null;
        if (texture is null)
            return;
        PuzzleImage.Texture = texture;
        PuzzleImage.Uv = uv;
        // Fit the card to the picture, and leave space for the price beside a wide one.
        var (width, height) = (uv.Z * texture.Width, uv.W * texture.Height);
        var size = Math.Min(WidestPicture / width, TallestPicture / height);
        (PuzzleImage.Node.Parent!.Rect.Width, PuzzleImage.Node.Parent.Rect.Height) = (width * size, height * size);
    }

    public override PopupButton? BackAnswer => PopupButton.No;

    public override bool AsksForPrice => true;

    public override (float Side, float Foot) StaysLight => Tutorial.StaysLight;

    public override void Setup(Popup popup)
    {
        chosen = false;
        outOfCoins.Set(false);
        outOfCoins.Node.Active = false;
        TokenCostAmount.Value = PlayPrice.Value = Numbers.Grouped(popup.cost);
        PlayPriceSign.Active = popup.cost > 0;
        if (popup.cost == 0)
            PlayPrice.Value = StringTable.Get("pop_play.free");
        ShowWays();
        ShowDifficulties(Purchased);
    }

    public virtual void YesButtonPressed()
    {
        if (AboutTokens.Active)
            GameSaveManager.instance?.ShownMessage(Explained);
        if (TokensRequired > 0)
            Close(PopupButton.ShowStore_Tokens);
        else if (!AllowDifficulty)
            Close(PopupButton.Yes);
        else
        {
            PopupController.Instance?.SendPopupMessage(PopupButton.Yes);
            ShowDifficulties(true);
        }
    }

    public void NoButtonPressed()
    {
        if (outOfCoins.IsOpen)
            DontVisitStorePressed();
        else
            Close(PopupButton.No);
    }

    /// <summary>Shows an advert that pays tokens. As soon as the player has enough, the puzzle is unlocked with them.</summary>
    public void WatchPressed()
    {
        if (VideoAds.FreeTokens is not (> 0 and var tokens))
            return;
        VideoAds.Instance!.ShowVideo(Prize.Tokens("Top up Token", tokens), end =>
        {
            if (end == ShowEnd.Left)
                return;
            VideoAds.Pay(0, tokens);
            popup.toppedUp = TokensRequired == 0;
            if (end == ShowEnd.Seen && TokensRequired == 0)
                YesButtonPressed();
        });
    }

    /// <summary>Shows an advert that unlocks the puzzle.</summary>
    public void SponsoredPressed() => VideoAds.Instance?.ShowForPuzzle(SponsoredBy ?? AdFormat.Rewarded, popup.puzzleType, end =>
        {
            if (end == ShowEnd.Left)
                Close(PopupButton.FreeVideoFailed);
            else if (!AllowDifficulty)
                Close(PopupButton.Continue);
            else
            {
                PopupController.Instance?.SendPopupMessage(PopupButton.Continue);
                ShowDifficulties(true);
            }
        });

    public void VisitStorePressed() => Close(PopupButton.ShowStore_Tokens);

    public void VisitStoreCoinsPressed() => Close(PopupButton.ShowStore_Coins);

    public void DontVisitStorePressed()
    {
        Sfx.Play("ButtonBack");
        outOfCoins.Close();
    }

    public void InstructionsButtonPressed()
    {
        Sfx.Play("SelectPuzzle");
        GetHelp.ShowInPuzzle(popup.puzzleType, popup.puzzleSubType);
    }

    public void DifficultyEasyPressed() => Choose(PuzzleDifficulty.Easy, EasyCost, Easy.ForShow);

    public void DifficultyMediumPressed() => Choose(PuzzleDifficulty.Medium, MediumCost, Medium.ForShow);

    public void DifficultyHardPressed() => Choose(PuzzleDifficulty.Hard, 0, false);

    /// <summary>Pays for a difficulty. Called for free ones, too. False if the player has too few coins.</summary>
    protected virtual bool Book(PuzzleDifficulty difficulty, int cost) => Transactions.Spent_SpeedPlaySelected(cost, popup.puzzleType, popup.puzzleID);

    protected override void OnCreated() => GameSaveManager.PurseChanged.Listen(this, _ =>
        {
            if (TokensRequired > 0 && !Purchased && popup.IsOpen)
                CountTokens();
        });

    /// <summary>Counts the missing tokens again. While the popup is open, the player can get free ones, or some for an advert.</summary>
    private void CountTokens()
    {
        TokensRequired = Math.Max(0, popup.cost - GameSaveManager.Tokens);
        ShowWays();
        ShowDifficulties(false);
    }

    private void Choose(PuzzleDifficulty difficulty, int cost, bool forShow)
    {
        // Ignore the second half of a double click.
        if (chosen)
            return;
        if (forShow)
        {
            VideoAds.Instance?.ShowVideoForDifficulty(difficulty, end =>
            {
                if (end != ShowEnd.Left && Book(difficulty, 0))
                    Take(difficulty, 0, end == ShowEnd.Seen);
            });
            return;
        }
        if (!Book(difficulty, cost))
        {
            outOfCoinsRequiredText.Value = StringTable.Count("pop_more_coins", cost - GameSaveManager.Coins);
            outOfCoinsAmountText.Value = StringTable.Count("pop_cost_coins", cost);
            outOfCoins.Node.Active = true;
            outOfCoins.Open();
            Sfx.Play("NotEnoughVC");
            return;
        }
        Take(difficulty, cost, true);
    }

    /// <summary>Saves the chosen difficulty.</summary>
    /// <param name="plays">Whether the game opens now.</param>
    private void Take(PuzzleDifficulty difficulty, int cost, bool plays)
    {
        chosen = true;
        if (cost > 0)
            Analytics.Record_SpendCurrency(difficulty == PuzzleDifficulty.Easy ? "PUZZLE-DIFF-EASY" : "PUZZLE-DIFF-MEDIUM", cost, 0);
        GameSaveManager.UsedDifficulty(popup.puzzleType, difficulty);
        if (AboutLevels.Active)
            GameSaveManager.instance?.ShownMessage(LevelsExplained);
        // Save at once that the puzzle is unlocked, in case the game is closed before the popup is.
        PuzzleDataManager.instance?.SavePuzzleUnlocked(popup.puzzleType, popup.puzzleID, difficulty);
        if (plays)
            Close(
                difficulty switch
                {
                    PuzzleDifficulty.Easy => PopupButton.Easy,
                    PuzzleDifficulty.Medium => PopupButton.Medium,
                    _ => PopupButton.Hard,
                },
                cost
            );
    }

    /// <summary>Reads the prices of the difficulties. For each kind of puzzle, the first use of Easy and of Medium is free.</summary>
    private void ReadPrices(PuzzleType type)
    {
        EasyCost = Price(PuzzleDifficulty.Easy);
        MediumCost = Price(PuzzleDifficulty.Medium);
        Easy.ShowPrice(EasyCost, IsLent(EasyCost));
        Medium.ShowPrice(MediumCost, IsLent(MediumCost));
        Hard.ShowPrice(0, false);
        AboutLevels.Active = EasyCost + MediumCost > 0 && !GameSaveManager.HasShownMessage(LevelsExplained);
        var usual = Usual(type);
        Easy.Recommend(usual == PuzzleDifficulty.Easy);
        Medium.Recommend(usual == PuzzleDifficulty.Medium);
        Hard.Recommend(usual == PuzzleDifficulty.Hard);

        bool IsLent(int cost) => !GameSaveManager.canUse_Coins(cost) && LendsDifficulty;

        int Price(PuzzleDifficulty difficulty) => GameSaveManager.HasUsedDifficulty(type, difficulty) ? Prices.Start(type, difficulty) : 0;
    }

    /// <summary>The difficulty to recommend: the last one chosen, or the next harder one that is free, so that pressing Enter never costs coins.</summary>
    private PuzzleDifficulty Usual(PuzzleType type) =>
        GameSaveManager.LastDifficulty(type) switch
        {
            <= PuzzleDifficulty.Easy when EasyCost == 0 => PuzzleDifficulty.Easy,
            <= PuzzleDifficulty.Medium when MediumCost == 0 => PuzzleDifficulty.Medium,
            _ => PuzzleDifficulty.Hard,
        };

    private bool OffersShow => Sponsored || Watch.IsOffered;

    /// <summary>Shows the ways to get the puzzle: pay for it, watch an advert, or get more tokens.</summary>
    private void ShowWays()
    {
        var missing = TokensRequired > 0;
        Button_Sponsored.Active = Sponsored;
        Watch.Configure(missing && !Sponsored ? VideoAds.FreeTokens : 0);
        Watch.Title.Value = StringTable.Get(VideoAds.TokenReward >= TokensRequired ? "pop_show.play" : "pop_show");
        (Button_Play.Active, Button_VisitStore.Active, Button_VisitStore_Below.Active) = (!missing, missing && !OffersShow, missing && OffersShow);
        PlayGround.Color = OffersShow ? Theme.ActionPale : Theme.Action;
        foreach (var words in PlayWords)
            words.Color = OffersShow ? Theme.OnActionPale : Theme.OnColour;
        NotEnoughTokens.Active = missing;
        AboutTokens.Active = !missing && !OffersShow && popup.cost > 0 && !GameSaveManager.HasShownMessage(Explained);
        AmountRequiredText.Value = StringTable.Count("pop_more_tokens", TokensRequired);
        for (var mark = 0; mark < TokenMarks.Count; mark++)
        {
            TokenMarks[mark].Node.Active = popup.cost <= MarksShown && mark < popup.cost;
            TokenMarks[mark].Alpha = mark < popup.cost - TokensRequired ? 1 : 0.2f;
        }
    }

    private void ShowDifficulties(bool difficulties)
    {
        ReadPrices(popup.puzzleType);
        Purchased = difficulties;
        payOptions.Active = !difficulties;
        difficultyOptions.Active = difficulties;
        Header.Value = difficulties ? StringTable.Get("pop_difficulty_title") : TitleFor(popup);
        Rect.Height = (difficulties, TokensRequired > 0, OffersShow) switch
        {
            (true, _, _) => AboutLevels.Active ? LevelsExplainedHeight : DifficultyHeight,
            (_, true, true) => ShortShowHeight,
            (_, true, _) => ShortHeight,
            (_, _, true) => ShowHeight,
            _ => AboutTokens.Active ? ExplainedHeight : EnoughHeight,
        };
        Rect.Y = -(Theme.HeaderHeight + (World.Height - Theme.HeaderHeight) / 2);
        // Move the keyboard focus to the recommended difficulty.
        if (difficulties && new[] { Easy, Medium, Hard }.FirstOrDefault(static choice => choice.Button.AnswersEnter) is { } usual)
            World.Focus.LeadTo(usual.Node, asks: true);
    }
}
