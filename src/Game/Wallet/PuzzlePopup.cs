using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>What the popups before a puzzle share: its price in tokens on the first face, the difficulties with their coins on the second.</summary>
public abstract class PuzzlePopup : PopupHandler
{
    private const string Explained = "TOKENS_EXPLAINED", LevelsExplained = "LEVELS_EXPLAINED";
    private const float EnoughHeight = 834, ExplainedHeight = 944, ShortHeight = 984, ShowHeight = 974, ShortShowHeight = 1144, DifficultyHeight = 920, LevelsExplainedHeight = 1064;
    private const float WidestPicture = 640, TallestPicture = 400;
    private const int MarksShown = 10;

    /// <summary>Seconds in which nobody has read the price of a difficulty yet.</summary>
    private const double Unread = 0.6;

    private int EasyCost, MediumCost;
    private bool chosen;
    private double readFrom;

    /// <summary>The player has paid: the difficulties show.</summary>
    public bool Purchased { get; set; }

    /// <summary>How many tokens the player lacks.</summary>
    public int TokensRequired { get; set; }

    /// <summary>Whether the issue lets the player choose a difficulty.</summary>
    public bool AllowDifficulty { get; set; } = true;

    /// <summary>A show can open the puzzle in place of its price.</summary>
    public bool Sponsored => SponsoredBy is not null;

    /// <summary>The kind of show.</summary>
    public AdFormat? SponsoredBy { get; set; }

    // Set by the scene.
    public Text Header { get; set; } = null!;
    public RawImage PuzzleImage { get; set; } = null!;
    public Text TokenCostAmount { get; set; } = null!;
    public Text PlayPrice { get; set; } = null!;
    public Node PlayPriceSign { get; set; } = null!;
    public Node NotEnoughTokens { get; set; } = null!;
    public Text AmountRequiredText { get; set; } = null!;

    /// <summary>Says what tokens are until the player has paid with some.</summary>
    public Node AboutTokens { get; set; } = null!;

    /// <summary>Ten signs: as many whole ones as the player has of the price.</summary>
    public IReadOnlyList<Icon> TokenMarks { get; set; } = [];

    public Node Button_Play { get; set; } = null!;
    public Panel PlayGround { get; set; } = null!;
    public IReadOnlyList<Text> PlayWords { get; set; } = [];
    public Node Button_Sponsored { get; set; } = null!;
    public Node Button_VisitStore { get; set; } = null!;

    /// <summary>The same, below the offer of a show.</summary>
    public Node Button_VisitStore_Below { get; set; } = null!;

    /// <summary>Brings missing tokens for a show.</summary>
    public StoreItem Watch { get; set; } = null!;
    public Node payOptions { get; set; } = null!;
    public Node difficultyOptions { get; set; } = null!;

    /// <summary>Lies over the difficulties when one costs more than the player has.</summary>
    public Tween outOfCoins { get; set; } = null!;
    public Text outOfCoinsRequiredText { get; set; } = null!;
    public Text outOfCoinsAmountText { get; set; } = null!;

    /// <summary>Says what the easier ones cost coins for, the first time that they do.</summary>
    public Node AboutLevels { get; set; } = null!;

    public DifficultyChoice Easy { get; set; } = null!;
    public DifficultyChoice Medium { get; set; } = null!;
    public DifficultyChoice Hard { get; set; } = null!;

    /// <summary>Whether a show can start the puzzle easier now.</summary>
    protected virtual bool LendsDifficulty => false;

    /// <summary>What the popup is called on its first face.</summary>
    protected abstract string TitleFor(Popup popup);

    /// <summary>The place of an event's badge, and a line round the popup in its colour.</summary>
    public Node eventIcon { get; set; } = null!;
    public Shape eventOutline { get; set; } = null!;

    /// <summary>The puzzle wins a piece of an event; null for none.</summary>
    public void ShowingEvent(PieceEvent? held, EventPiece? piece)
    {
        eventIcon.DestroyChildren();
        eventIcon.Active = eventOutline.Node.Active = held is not null;
        if (held is not null) Node.At("Badge", eventIcon, 0, 0, EventBadge.Side, EventBadge.Side).Add<EventBadge>().Show(held, piece!, 1);
    }

    /// <summary>Shows the tile's miniature, of which the texture holds the given part.</summary>
    public void SetupPuzzleImage(Texture? texture, Vector4 uv)
    {
        PuzzleImage.Node.Active = texture is not null;
        if (texture is null) return;
        PuzzleImage.Texture = texture;
        PuzzleImage.Uv = uv;
        // Its card has the picture's form; a wide one leaves room beside it for the price.
        var (width, height) = (uv.Z * texture.Width, uv.W * texture.Height);
        var size = Math.Min(WidestPicture / width, TallestPicture / height);
        (PuzzleImage.Node.Parent!.Rect.Width, PuzzleImage.Node.Parent.Rect.Height) = (width * size, height * size);
    }

    public override PopupButton? BackAnswer => PopupButton.No;

    public override bool AsksForPrice => true;

    public override void Setup(Popup popup)
    {
        chosen = false;
        outOfCoins.Set(false);
        outOfCoins.Node.Active = false;
        TokenCostAmount.Value = PlayPrice.Value = Numbers.Text(popup.cost);
        PlayPriceSign.Active = popup.cost > 0;
        if (popup.cost == 0) PlayPrice.Value = StringTable.Get("pop_play.free");
        ShowWays();
        ShowDifficulties(Purchased);
    }

    public virtual void YesButtonPressed()
    {
        if (AboutTokens.Active) GameSaveManager.instance?.ShownMessage(Explained);
        if (TokensRequired > 0) Close(PopupButton.ShowStore_Tokens);
        else if (!AllowDifficulty) Close(PopupButton.Yes);
        else
        {
            PopupController.Instance?.SendPopupMessage(PopupButton.Yes);
            ShowDifficulties(true);
        }
    }

    public void NoButtonPressed()
    {
        if (outOfCoins.IsOpen) DontVisitStorePressed();
        else Close(PopupButton.No);
    }

    /// <summary>A show brings tokens; once there are enough, the puzzle is paid with them.</summary>
    public void WatchPressed()
    {
        if (VideoAds.FreeTokens is not (> 0 and var tokens)) return;
        VideoAds.Instance!.ShowVideo(Prize.Tokens("Top up Token", tokens), end =>
        {
            if (end == ShowEnd.Left) return;
            VideoAds.Pay(0, tokens);
            TokensRequired = Math.Max(0, popup.cost - GameSaveManager.Tokens);
            ShowWays();
            ShowDifficulties(false);
            popup.toppedUp = TokensRequired == 0;
            if (end == ShowEnd.Seen && TokensRequired == 0) YesButtonPressed();
        });
    }

    /// <summary>A show opens the puzzle.</summary>
    public void SponsoredPressed() => VideoAds.Instance?.ShowForPuzzle(SponsoredBy ?? AdFormat.Rewarded, popup.puzzleType, end =>
    {
        if (end == ShowEnd.Left) Close(PopupButton.FreeVideoFailed);
        else if (!AllowDifficulty) Close(PopupButton.Continue);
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

    /// <summary>Pays for the choice, also where that is nothing; false when the purse holds too little.</summary>
    protected virtual bool Book(PuzzleDifficulty difficulty, int cost) => Transactions.Spent_SpeedPlaySelected(cost, popup.puzzleType, popup.puzzleID);

    private void Choose(PuzzleDifficulty difficulty, int cost, bool forShow)
    {
        // A double click pays once: the second half of it still finds the popup on its way out.
        if (chosen || cost > 0 && GameSaveManager.canUse_Coins(cost) && World.Clock.Now < readFrom) return;
        if (forShow)
        {
            VideoAds.Instance?.ShowVideoForDifficulty(difficulty, end =>
            {
                if (end != ShowEnd.Left && Book(difficulty, 0)) Take(difficulty, 0, end == ShowEnd.Seen);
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

    /// <summary>The difficulty is the player's.</summary>
    /// <param name="plays">He goes on into the puzzle now.</param>
    private void Take(PuzzleDifficulty difficulty, int cost, bool plays)
    {
        chosen = true;
        if (cost > 0) Analytics.Record_SpendCurrency(difficulty == PuzzleDifficulty.Easy ? "PUZZLE-DIFF-EASY" : "PUZZLE-DIFF-MEDIUM", cost, 0);
        GameSaveManager.UsedDifficulty(popup.puzzleType, difficulty);
        if (AboutLevels.Active) GameSaveManager.instance?.ShownMessage(LevelsExplained);
        // What was paid for is the player's at once, also if the game ends before the popup has gone.
        PuzzleDataManager.instance?.SavePuzzleUnlocked(popup.puzzleType, popup.puzzleID, difficulty);
        if (plays) Close(difficulty switch { PuzzleDifficulty.Easy => PopupButton.Easy, PuzzleDifficulty.Medium => PopupButton.Medium, _ => PopupButton.Hard }, cost);
    }

    /// <summary>The first Easy and the first Medium of each kind are free.</summary>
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

    /// <summary>What the player chose last, or the next harder one that costs nothing: no coins go by a careless Enter.</summary>
    private PuzzleDifficulty Usual(PuzzleType type) => GameSaveManager.LastDifficulty(type) switch
    {
        <= PuzzleDifficulty.Easy when EasyCost == 0 => PuzzleDifficulty.Easy,
        <= PuzzleDifficulty.Medium when MediumCost == 0 => PuzzleDifficulty.Medium,
        _ => PuzzleDifficulty.Hard,
    };

    private bool OffersShow => Sponsored || Watch.IsOffered;

    /// <summary>How the player can come to the puzzle: it is paid for, or there is a show for it, or more tokens are elsewhere.</summary>
    private void ShowWays()
    {
        var missing = TokensRequired > 0;
        Button_Sponsored.Active = Sponsored;
        Watch.Configure(missing && !Sponsored ? VideoAds.FreeTokens : 0);
        Watch.Title.Value = StringTable.Get(VideoAds.TokenReward >= TokensRequired ? "pop_show.play" : "pop_show");
        (Button_Play.Active, Button_VisitStore.Active, Button_VisitStore_Below.Active) = (!missing, missing && !OffersShow, missing && OffersShow);
        PlayGround.Color = OffersShow ? Theme.ActionPale : Theme.Action;
        foreach (var words in PlayWords) words.Color = OffersShow ? Theme.OnActionPale : Theme.OnColour;
        NotEnoughTokens.Active = missing;
        AboutTokens.Active = !missing && !OffersShow && popup.cost > 0 && !GameSaveManager.HasShownMessage(Explained);
        AmountRequiredText.Value = StringTable.Count("pop_tokens_missing", TokensRequired);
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
        readFrom = World.Clock.Now + Unread;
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
        // The arrows go on from the usual one.
        if (difficulties && new[] { Easy, Medium, Hard }.FirstOrDefault(static choice => choice.Button.AnswersEnter) is { } usual) World.Focus.LeadTo(usual.Node, asks: true);
    }
}
