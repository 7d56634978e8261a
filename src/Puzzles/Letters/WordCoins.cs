using System.Numerics;

namespace Gridwise.Puzzles.Letters;

/// <summary>Pays some coins for each word that the player finds. They are credited immediately, and then fly from the board, one word after another.</summary>
public sealed class WordCoins : Component
{
    /// <summary>The words whose coins are flying or still have to.</summary>
    private readonly Queue<(Vector2 From, int Coins, Action? Celebrate)> flights = [];

    /// <param name="priceKind">The kind of puzzle that determines the reward.</param>
    /// <param name="word">The word's index in the puzzle.</param>
    /// <param name="from">The point of the canvas where the coins start.</param>
    /// <param name="celebrate">Called when the coins start to fly.</param>
    /// <param name="again">Whether the puzzle was solved before, and its words are rewarded again.</param>
    public void Pay(PuzzleType priceKind, PuzzleType type, int id, int word, Vector2 from, Action? celebrate = null, bool again = false)
    {
        var coins = Prices.FoundWord(priceKind);
        GameSaveManager.rewards.AdjustReward_Coins(ref coins);
        if (coins > 0 && !Transactions.Awarded_PuzzleReward(coins, 0, type, id, word, again))
            coins = 0;
        flights.Enqueue((from, coins, celebrate));
        if (flights.Count == 1)
            Fly();
    }

    /// <summary>Discards the remaining animations, as another puzzle was opened.</summary>
    public void Forget() => flights.Clear();

    private void Fly()
    {
        if (!flights.TryPeek(out var next))
            return;
        next.Celebrate?.Invoke();
        Rect.WorldPosition = next.From;
        GameSaveManager.Moved.Raise(new(next.Coins, 0, Node));
        PlayerActivity.Current.AfterLanding(() =>
        {
            flights.TryDequeue(out _);
            Fly();
        });
    }
}
