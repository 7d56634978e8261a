using System.Numerics;

namespace Gridwise.Puzzles.Letters;

/// <summary>Pays a few coins for each word that is found. They are the player's at once, and fly from the board one word after another.</summary>
public sealed class WordCoins : Component
{
    /// <summary>Words whose coins fly now, or wait for that.</summary>
    private readonly Queue<(Vector2 From, int Coins, Action? Celebrate)> flights = [];

    /// <param name="priceKind">The kind whose reward holds.</param>
    /// <param name="word">Its place among the words of the puzzle.</param>
    /// <param name="from">Where on the canvas the coins come from.</param>
    /// <param name="celebrate">Runs when they set off.</param>
    /// <param name="again">The puzzle was solved before, and its words pay anew.</param>
    public void Pay(PuzzleType priceKind, PuzzleType type, int id, int word, Vector2 from, Action? celebrate = null, bool again = false)
    {
        var coins = Prices.FoundWord(priceKind);
        GameSaveManager.rewards.AdjustReward_Coins(ref coins);
        if (coins > 0 && !Transactions.Awarded_PuzzleReward(coins, 0, type, id, word, again)) coins = 0;
        flights.Enqueue((from, coins, celebrate));
        if (flights.Count == 1) Fly();
    }

    /// <summary>Another puzzle has come: what still waits, waits no more.</summary>
    public void Forget() => flights.Clear();

    private void Fly()
    {
        if (!flights.TryPeek(out var next)) return;
        next.Celebrate?.Invoke();
        Rect.WorldPosition = next.From;
        GameSaveManager.Moved.Tell(new(next.Coins, 0, Node));
        Moment.Now.AfterLanding(() =>
        {
            flights.TryDequeue(out _);
            Fly();
        });
    }
}
