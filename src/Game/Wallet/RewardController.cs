using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>Coins and tokens that fly to the purse and out of it. It changes no balance.</summary>
public sealed class RewardController : Component
{
    private const int MostFlying = 20, ManyFlying = 5;

    private static readonly WorldLocal<RewardController?> Live = new();

    private readonly List<FlyingSign> coinImages = [], tokenImages = [], flying = [];
    private readonly List<Action> completedHandlers = [];
    // What flies is decoration: it must not move the game's own random numbers.
    private readonly Random random = new(3);

    public static RewardController? comp => Live.Value is { Destroyed: false } live ? live : null;

    /// <summary>The signs it may send out; set by the scene.</summary>
    public IReadOnlyList<FlyingSign> Signs { get; set; } = [];

    /// <summary>Switches the drawing off while nothing flies; set by the scene.</summary>
    public Canvas Overlay { get; set; } = null!;

    /// <summary>Runs once everything that flies has landed; at once when nothing does.</summary>
    public static void OnCompleted(Action completed)
    {
        if (comp is { flying.Count: > 0 } live) live.completedHandlers.Add(completed);
        else completed();
    }

    public static void AddCoinReward(Node from, int amount) => comp?.Reward(true, from, CurrencyPanel.instance?.coinLocation, amount);

    public static void AddTokenReward(Node from, int amount) => comp?.Reward(false, from, CurrencyPanel.instance?.tokenLocation, amount);

    /// <summary>What a bonus card brings; a boost brings nothing that could fly.</summary>
    public static void AddCardReward(Node from, string card)
    {
        var (coins, tokens) = BonusCard.Read(card) is { } read ? (read.Coins, read.Tokens) : (0, 0);
        AddCoinReward(from, coins);
        AddTokenReward(from, tokens);
    }

    public static void AddCoinPayment(int amount) => comp?.Payment(true, CurrencyPanel.instance?.coinLocation, amount);

    public static void AddTokenPayment(int amount) => comp?.Payment(false, CurrencyPanel.instance?.tokenLocation, amount);

    protected override void OnCreated()
    {
        Live.Value = this;
        Overlay.Enabled = false;
        foreach (var sign in Signs) PoolOf(sign).Add(sign);
    }

    protected override void OnDestroyed()
    {
        if (Live.Value == this) Live.Value = null;
    }

    protected override void OnFrame()
    {
        if (flying.Count == 0) return;
        var seconds = Clock.SmoothFrameTime;
        for (var i = flying.Count - 1; i >= 0; i--)
        {
            var sign = flying[i];
            if (!sign.Move(seconds)) continue;
            flying.RemoveAt(i);
            PoolOf(sign).Add(sign);
            if (!sign.Paid) CurrencyPanel.instance?.Landed(sign.Coin);
        }
        if (flying.Count > 0) return;
        Overlay.Enabled = false;
        // What runs now may send out more, and wait for that.
        var completed = completedHandlers.ToArray();
        completedHandlers.Clear();
        foreach (var handler in completed) World.Guard("After a reward has landed", handler);
    }

    private List<FlyingSign> PoolOf(FlyingSign sign) => sign.Coin ? coinImages : tokenImages;

    private void Reward(bool coin, Node from, Node? to, int amount)
    {
        if (amount < 1) return;
        var count = Math.Min(amount, MostFlying);
        Sfx.Play((coin ? "CoinReward" : "TokenReward") + (count > ManyFlying ? "Long" : "Short"));
        if (to is null) return;
        var start = Place(from);
        for (; count > 0 && TakeOut(coin) is { } sign; count--)
        {
            var bend = random.Next(2) == 1
                ? new Vector2(Within(500) + 500, Within(300) - 650)
                : new Vector2(Within(500) - 900, Within(300) - 450);
            sign.Fly(start + new Vector2(Within(150), Within(80)), bend, to, 0.5f + random.NextSingle() / 2);
        }
    }

    /// <summary>One sign drops out of the purse, whatever the price.</summary>
    private void Payment(bool coin, Node? from, int amount)
    {
        if (amount < 1) return;
        Sfx.Play(coin ? "CoinRewardShort" : "TokenRewardShort");
        if (from is not null && TakeOut(coin) is { } sign) sign.Drop(Place(from));
    }

    private FlyingSign? TakeOut(bool coin)
    {
        var pool = coin ? coinImages : tokenImages;
        if (pool.Count == 0) return null;
        var sign = pool[^1];
        pool.RemoveAt(pool.Count - 1);
        flying.Add(sign);
        Overlay.Enabled = true;
        return sign;
    }

    private Vector2 Place(Node node) => Rect.FromCanvas(node.Centre);

    private float Within(float reach) => (random.NextSingle() * 2 - 1) * reach;
}
