/*
 * Shows the balances and the ledger, and turns each button into a difference that goes to
 * adjust_Currency. The typed card, the amount and the prepared ledger lines are fields, so one
 * instance has to serve all draws.
 */
using ImGuiNET;

namespace Gridwise.AppFrame;

/// <summary>The developer panel's page on the wallet. It can change the balances, so that prices can be tested without earning coins first.</summary>
internal sealed class PursePage
{
    /// <summary>
    /// Both are balances to arrive at, not amounts to add.
    /// </summary>
    private const int LoadsOfCoins = 9_999_999;
    private const int LoadsOfTokens = 9_999;

    private string card = "DR.15";
    private int amount = 100;
    private IReadOnlyList<string> ledger = [];
    private List<string> told = [];

    public void Draw()
    {
        if (GameSaveManager.instance is null)
        {
            CP.Text("There is no save yet.");
            return;
        }
        ImGui.InputText("Bonus card", ref card, 30);
        // Only a text that BonusCard can read enables the button, so no other reaches
        // StoreGiftcardReward.
        ImGui.BeginDisabled(BonusCard.Read(card) is null);
        if (ImGui.Button("Give the card"))
        {
            GameSaveManager.rewards.StoreGiftcardReward(card);
            ScreenTransitions.instance?.screen_HUB?.challenges.UpdateBonusCards(false);
        }
        ImGui.EndDisabled();
        ImGui.InputInt("Amount", ref amount);
        // The field accepts negative numbers. Raising them to 0 keeps Increase from taking and
        // Decrease from giving.
        amount = Math.Max(0, amount);
        DrawCurrency("coins", GameSaveManager.Coins, LoadsOfCoins, static change => GameSaveManager.adjust_Currency(change, 0, 0, 0));
        DrawCurrency("tokens", GameSaveManager.Tokens, LoadsOfTokens, static change => GameSaveManager.adjust_Currency(0, change, 0, 0));
        DrawLedger();
    }

    /// <summary>Lists the ledger, latest entries first.</summary>
    private void DrawLedger()
    {
        // The lines are parsed again only when the list's content differs from the one last shown,
        // not at each draw. The var pattern matches whatever it gets and merely names the list.
        if (Transactions.local_transaction_list is var now && !now.SequenceEqual(ledger))
            (ledger, told) = (now, [.. now.Reverse().Select(static line => new Transactions.transaction_to_process(line).ToString())]);
        CP.Text("Ledger");
        CP.Rows(told.Count, row => ImGui.TextUnformatted(told[row]));
    }

    private void DrawCurrency(string name, int balance, int loads, Action<int> change)
    {
        CP.Text($"{balance} {name}");
        // With a balance of 250 and an amount of 100, Zero passes -250, Set -150, Increase 100 and
        // Decrease -100.
        Offer($"Loads of {name}", loads - balance);
        Offer($"Zero {name}", -balance);
        Offer($"Set##{name}", amount - balance);
        Offer($"Increase##{name}", amount);
        Offer($"Decrease##{name}", -amount);
        ImGui.NewLine();

        void Offer(string words, int difference)
        {
            if (ImGui.Button(words))
                change(difference);
            ImGui.SameLine();
        }
    }
}
