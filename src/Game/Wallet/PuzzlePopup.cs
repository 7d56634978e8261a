using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>What the popups before a puzzle share: its price in tokens on the first face, the difficulties with their coins on the second.</summary>
public abstract class PuzzlePopup : PopupHandler
{
    private const float EnoughHeight = 834, ShortHeight = 984, DifficultyHeight = 920;
    private const int MarksShown = 10;

    private int EasyCost, MediumCost;
    private bool chosen;

    /// <summary>The player has paid: the difficulties show.</summary>
    public bool Purchased { get; set; }

    /// <summary>How many tokens the player lacks.</summary>
    public int TokensRequired { get; set; }

    /// <summary>Whether the issue lets the player choose a difficulty.</summary>
    public bool AllowDifficulty { get; set; } = true;

    // Set by the scene.
    public Text Header { get; set; } = null!;
    public RawImage PuzzleImage { get; set; } = null!;
    public Text TokenCostAmount { get; set; } = null!;
    public Text PlayPrice { get; set; } = null!;
    public Node PlayPriceSign { get; set; } = null!;
    public Node NotEnoughTokens { get; set; } = null!;
    public Text AmountRequiredText { get; set; } = null!;

    /// <summary>Ten signs: as many whole ones as the player has of the price.</summary>
    public IReadOnlyList<Icon> TokenMarks { get; set; } = [];

    public Node Button_Play { get; set; } = null!;
    public Node Button_VisitStore { get; set; } = null!;
    public Node payOptions { get; set; } = null!;
    public Node difficultyOptions { get; set; } = null!;

    /// <summary>Lies over the difficulties when one costs more than the player has.</summary>
    public Tween outOfCoins { get; set; } = null!;
    public Text outOfCoinsRequiredText { get; set; } = null!;
    public Text outOfCoinsAmountText { get; set; } = null!;

    public DifficultyChoice Easy { get; set; } = null!;
    public DifficultyChoice Medium { get; set; } = null!;
    public DifficultyChoice Hard { get; set; } = null!;

    /// <summary>What the popup is called on its first face.</summary>
    protected abstract string TitleFor(Popup popup);

    /// <summary>Shows the tile's miniature, of which the texture holds the given part.</summary>
    public void SetupPuzzleImage(Texture? texture, Vector4 uv)
    {
        PuzzleImage.Node.Active = texture is not null;
        if (texture is null) return;
        PuzzleImage.Texture = texture;
        PuzzleImage.Uv = uv;
        PuzzleImage.Rect.Width = PuzzleImage.Rect.Height * uv.Z * texture.Width / (uv.W * texture.Height);
    }

    public override PopupButton? BackAnswer => PopupButton.No;

    public override void Setup(Popup popup)
    {
        chosen = false;
        outOfCoins.Set(false);
        outOfCoins.Node.Active = false;
        ReadPrices(popup.puzzleType);
        TokenCostAmount.Value = PlayPrice.Value = Numbers.Text(popup.cost);
        PlayPriceSign.Active = popup.cost > 0;
        if (popup.cost == 0) PlayPrice.Value = StringTable.Get("pop_play.free");
        var enough = TokensRequired <= 0;
        Button_Play.Active = enough;
        Button_VisitStore.Active = NotEnoughTokens.Active = !enough;
        AmountRequiredText.Value = StringTable.Count("pop_tokens_missing", TokensRequired);
        for (var mark = 0; mark < TokenMarks.Count; mark++)
        {
            TokenMarks[mark].Node.Active = popup.cost <= MarksShown && mark < popup.cost;
            TokenMarks[mark].Alpha = mark < popup.cost - TokensRequired ? 1 : 0.2f;
        }
        ShowDifficulties(Purchased);
    }

    public virtual void YesButtonPressed()
    {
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

    public void DifficultyEasyPressed() => Choose(PuzzleDifficulty.Easy, EasyCost);

    public void DifficultyMediumPressed() => Choose(PuzzleDifficulty.Medium, MediumCost);

    public void DifficultyHardPressed() => Choose(PuzzleDifficulty.Hard, 0);

    /// <summary>Notes the choice in the ledger.</summary>
    protected virtual void Book(PuzzleDifficulty difficulty, int cost) => Transactions.Spent_SpeedPlaySelected(cost, popup.puzzleType, popup.puzzleID);

    private void Choose(PuzzleDifficulty difficulty, int cost)
    {
        // A double click pays once: the second half of it still finds the popup on its way out.
        if (chosen) return;
        if (!GameSaveManager.spend_Coins(cost))
        {
            outOfCoinsRequiredText.Value = StringTable.Count("pop_more_coins", cost - GameSaveManager.Coins);
            outOfCoinsAmountText.Value = StringTable.Count("pop_cost_coins", cost);
            outOfCoins.Node.Active = true;
            outOfCoins.Open();
            Sfx.Play("NotEnoughVC");
            return;
        }
        chosen = true;
        if (cost > 0) Analytics.Record_SpendCurrency(difficulty == PuzzleDifficulty.Easy ? "PUZZLE-DIFF-EASY" : "PUZZLE-DIFF-MEDIUM", cost, 0);
        Book(difficulty, cost);
        GameSaveManager.UsedDifficulty(popup.puzzleType, difficulty);
        // What was paid for is the player's at once, also if the game ends before the popup has gone.
        PuzzleDataManager.instance?.SavePuzzleUnlocked(popup.puzzleType, popup.puzzleID, difficulty);
        Close(difficulty switch { PuzzleDifficulty.Easy => PopupButton.Easy, PuzzleDifficulty.Medium => PopupButton.Medium, _ => PopupButton.Hard }, cost);
    }

    /// <summary>The first Easy and the first Medium of each kind are free.</summary>
    private void ReadPrices(PuzzleType type)
    {
        var kind = PuzzleKinds.CountsAs(type);
        EasyCost = Price(PuzzleDifficulty.Easy, "DIFF_EASY", "playmode_cost_superquick");
        MediumCost = Price(PuzzleDifficulty.Medium, "DIFF_MEDIUM", "playmode_cost_quick");
        Easy.ShowPrice(EasyCost);
        Medium.ShowPrice(MediumCost);
        Hard.ShowPrice(0);
        // The easiest that costs nothing: a newcomer begins gently.
        Easy.Recommend(EasyCost == 0);
        Medium.Recommend(EasyCost > 0 && MediumCost == 0);
        Hard.Recommend(EasyCost > 0 && MediumCost > 0);

        int Price(PuzzleDifficulty difficulty, string key, string named)
        {
            if (!GameSaveManager.HasUsedDifficulty(type, difficulty)) return 0;
            return GameConfigData.GetCurrencyPuzzleType(GameConfigData.Instance.GetJson(named), kind, out var coins, out _) && coins is { } price
                ? price
                : PuzzleDataManager.instance?.GetConfigInt(kind, key) ?? 0;
        }
    }

    private void ShowDifficulties(bool difficulties)
    {
        Purchased = difficulties;
        payOptions.Active = !difficulties;
        difficultyOptions.Active = difficulties;
        Header.Value = difficulties ? StringTable.Get("pop_difficulty_title") : TitleFor(popup);
        Rect.Height = difficulties ? DifficultyHeight : TokensRequired > 0 ? ShortHeight : EnoughHeight;
        Rect.Y = -(Theme.HeaderHeight + (World.Height - Theme.HeaderHeight) / 2);
    }
}
