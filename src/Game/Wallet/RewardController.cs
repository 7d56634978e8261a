using System.Collections;
using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>Animates coins and tokens that fly to the balances and back. It doesn't change the balances themselves.</summary>
public sealed class RewardController : Component
{
    private const int MostFlying = 20;
    private const int ManyFlying = 5;
    private const float DropTime = 1.5f;
    private const float DropDepth = 1000;
    private const float Sway = 75;

    private static readonly LiveComponent<RewardController> Live = new();

    private readonly Stack<AutoFlyAmount> coinImages = [];
    private readonly Stack<AutoFlyAmount> tokenImages = [];
    private readonly List<Action> completedHandlers = [];

    // Use separate random numbers, as this is only decoration and must not affect those of the game.
    private readonly Random random = new(3);
    private int flying;
    private (long Frame, Node? Coins, Node? Tokens) goals = (-1, null, null);

    public static RewardController? comp => Live.Value;

    // Set by the scene: the signs that can fly, and the canvas, which is disabled while none does.
    public IReadOnlyList<AutoFlyAmount> Coins { get; set; } = [];
    public IReadOnlyList<AutoFlyAmount> Tokens { get; set; } = [];
    public required Canvas Overlay { get; init; }

    /// <summary>Calls back once everything has landed, or at once if nothing is flying.</summary>
    public static void OnCompleted(Action completed)
    {
        if (comp is { flying: > 0 } live)
            live.completedHandlers.Add(completed);
        else
            completed();
    }

    public static void AddCoinReward(Node from, int amount) => comp?.Reward(true, from, amount);

    public static void AddTokenReward(Node from, int amount) => comp?.Reward(false, from, amount);

    /// <summary>Animates the contents of a bonus card. A boost has none that could fly.</summary>
    public static void AddCardReward(Node from, string card)
    {
        var (coins, tokens) = BonusCard.Read(card) is { } read ? (read.Coins, read.Tokens) : (0, 0);
        AddCoinReward(from, coins);
        AddTokenReward(from, tokens);
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        GameSaveManager.Moved.Listen(this, Show);
        Overlay.Enabled = false;
        foreach (var sign in Coins)
            Prepare(sign, true);
        foreach (var sign in Tokens)
            Prepare(sign, false);
    }

    private void Show(PurseMove move)
    {
        if (move.From is { } from)
        {
            AddCoinReward(from, move.Coins);
            AddTokenReward(from, move.Tokens);
            return;
        }
        Payment(true, move.Coins);
        Payment(false, move.Tokens);
    }

    /// <summary>The sign of the balance that is visible now.</summary>
    private static Node? Balance(bool coin) => coin ? CurrencyPanel.instance?.coinLocation : CurrencyPanel.instance?.tokenLocation;

    /// <summary>Where the signs in the air fly to. Searches once in each frame for all of them.</summary>
    private Node? Goal(bool coin)
    {
        if (goals.Frame != Clock.Frame)
            goals = (Clock.Frame, Balance(true), Balance(false));
        return coin ? goals.Coins : goals.Tokens;
    }

    private Stack<AutoFlyAmount> Pool(bool coin) => coin ? coinImages : tokenImages;

    private void Prepare(AutoFlyAmount sign, bool coin)
    {
        sign.Stop();
        sign.FlightCompleted += _ =>
        {
            CurrencyPanel.instance?.Landed(coin);
            PutBack(sign, coin);
        };
        Pool(coin).Push(sign);
    }

    private void Reward(bool coin, Node from, int amount)
    {
        if (amount < 1)
            return;
        var count = Math.Min(amount, MostFlying);
        Sfx.Play((coin ? "CoinReward" : "TokenReward") + (count > ManyFlying ? "Long" : "Short"));
        if (Balance(coin) is null)
            return;
        for (; count > 0 && TakeOut(coin) is { } sign; count--)
        {
            var bend = random.Next(2) == 1 ? new Vector2(Within(500) + 500, Within(300) - 650) : new Vector2(Within(500) - 900, Within(300) - 450);
            sign.Rect.WorldPosition = from.Centre + new Vector2(Within(150), Within(80));
            sign.Fly(() => Goal(coin), 1, 0.5f + random.NextSingle() / 2, Rect.ToCanvas(bend));
        }
    }

    private void Payment(bool coin, int amount)
    {
        if (amount < 1)
            return;
        Sfx.Play(coin ? "CoinRewardShort" : "TokenRewardShort");
        if (Balance(coin) is { } from && TakeOut(coin) is { } sign)
            Run(Drop(sign, coin, from.Centre));
    }

    /// <summary>Lets one sign drop from the balance and fade, whatever the price.</summary>
    private IEnumerator Drop(AutoFlyAmount sign, bool coin, Vector2 from)
    {
        var icon = sign.Get<Icon>()!;
        sign.Rect.Scale = Vector2.One;
        sign.Node.Active = true;
        yield return Animations.Steps(DropTime, share =>
        {
            icon.Alpha = 1 - share;
            sign.Rect.WorldPosition = from + new Vector2(Sway * MathF.Sin(share * MathF.Tau), -DropDepth * share);
        });
        icon.Alpha = 1;
        sign.Node.Active = false;
        PutBack(sign, coin);
    }

    private AutoFlyAmount? TakeOut(bool coin)
    {
        if (!Pool(coin).TryPop(out var sign))
            return null;
        flying++;
        Overlay.Enabled = true;
        return sign;
    }

    private void PutBack(AutoFlyAmount sign, bool coin)
    {
        Pool(coin).Push(sign);
        if (--flying > 0)
            return;
        Overlay.Enabled = false;
        // Clear the list first, as a handler may start new flights and wait for them.
        var completed = completedHandlers.ToArray();
        completedHandlers.Clear();
        foreach (var handler in completed)
            World.Guard("After a reward has landed", handler);
    }

    private float Within(float reach) => (random.NextSingle() * 2 - 1) * reach;
}
