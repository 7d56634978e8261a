using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>What the popups before a puzzle share: its price in tokens on the first face, the difficulties with their coins on the second.</summary>
public abstract class PuzzlePopup : PopupHandler
{
    private const string Explained = "TOKENS_EXPLAINED";
    private const float EnoughHeight = 834, ExplainedHeight = 944, ShortHeight = 984, ShowHeight = 974, ShortShowHeight = 1144, DifficultyHeight = 920;
    private const float WidestPicture = 640, TallestPicture = 400;
    private const int MarksShown = 10;

    private int EasyCost, MediumCost;
    private bool chosen;

    /// <summary>The player has paid: the difficulties show.</summary>
    public bool Purchased { get; set; }

    /// <summary>How many tokens the player lacks.</summary>
    public int TokensRequired { get; set; }

    /// <summary>Whether the issue lets the player choose a difficulty.</summary>
    public bool AllowDifficulty { get; set; } = true;

    /// <summary>A show can open the puzzle in place of its price.</summary>
    public bool Sponsored { get; set; }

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

    public DifficultyChoice Easy { get; set; } = null!;
    public DifficultyChoice Medium { get; set; } = null!;
    public DifficultyChoice Hard { get; set; } = null!;

    /// <summary>Whether a show can start the puzzle easier now.</summary>
    protected virtual bool LendsDifficulty => false;

    /// <summary>What the popup is called on its first face.</summary>
    protected abstract string TitleFor(Popup popup);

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
    public void SponsoredPressed() => VideoAds.Instance?.ShowVideo(Prize.Puzzle(popup.puzzleType), end =>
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

    /// <summary>Notes the choice in the ledger.</summary>
    protected virtual void Book(PuzzleDifficulty difficulty, int cost) => Transactions.Spent_SpeedPlaySelected(cost, popup.puzzleType, popup.puzzleID);

    private void Choose(PuzzleDifficulty difficulty, int cost, bool forShow)
    {
        // A double click pays once: the second half of it still finds the popup on its way out.
        if (chosen) return;
        if (forShow)
        {
            VideoAds.Instance?.ShowVideoForDifficulty(difficulty, end =>
            {
                if (end != ShowEnd.Left) Take(difficulty, 0, end == ShowEnd.Seen);
            });
            return;
        }
        if (!GameSaveManager.spend_Coins(cost))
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
        Book(difficulty, cost);
        GameSaveManager.UsedDifficulty(popup.puzzleType, difficulty);
        // What was paid for is the player's at once, also if the game ends before the popup has gone.
        PuzzleDataManager.instance?.SavePuzzleUnlocked(popup.puzzleType, popup.puzzleID, difficulty);
        if (plays) Close(difficulty switch { PuzzleDifficulty.Easy => PopupButton.Easy, PuzzleDifficulty.Medium => PopupButton.Medium, _ => PopupButton.Hard }, cost);
    }

    /// <summary>The first Easy and the first Medium of each kind are free.</summary>
    private void ReadPrices(PuzzleType type)
    {
        var kind = PuzzleKinds.CountsAs(type);
        EasyCost = Price(PuzzleDifficulty.Easy, "DIFF_EASY", "playmode_cost_superquick");
        MediumCost = Price(PuzzleDifficulty.Medium, "DIFF_MEDIUM", "playmode_cost_quick");
        Easy.ShowPrice(EasyCost, IsLent(EasyCost));
        Medium.ShowPrice(MediumCost, IsLent(MediumCost));
        Hard.ShowPrice(0, false);
        // The easiest that costs nothing: a newcomer begins gently.
        Easy.Recommend(EasyCost == 0);
        Medium.Recommend(EasyCost > 0 && MediumCost == 0);
        Hard.Recommend(EasyCost > 0 && MediumCost > 0);

        bool IsLent(int cost) => !GameSaveManager.canUse_Coins(cost) && LendsDifficulty;

        int Price(PuzzleDifficulty difficulty, string key, string named)
        {
            if (!GameSaveManager.HasUsedDifficulty(type, difficulty)) return 0;
            return GameConfigData.GetCurrencyPuzzleType(GameConfigData.Instance.GetJson(named), kind, out var coins, out _) && coins is { } price
                ? price
                : PuzzleDataManager.instance?.GetConfigInt(kind, key) ?? 0;
        }
    }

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
        payOptions.Active = !difficulties;
        difficultyOptions.Active = difficulties;
        Header.Value = difficulties ? StringTable.Get("pop_difficulty_title") : TitleFor(popup);
        Rect.Height = (difficulties, TokensRequired > 0, OffersShow) switch
        {
            (true, _, _) => DifficultyHeight,
            (_, true, true) => ShortShowHeight,
            (_, true, _) => ShortHeight,
            (_, _, true) => ShowHeight,
            _ => AboutTokens.Active ? ExplainedHeight : EnoughHeight,
        };
        Rect.Y = -(Theme.HeaderHeight + (World.Height - Theme.HeaderHeight) / 2);
    }
}
