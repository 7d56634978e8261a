using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>The balances of coins and tokens in a header. Each header has its own; <see cref="CurrencyPanel"/> updates them all.</summary>
public sealed class Purse : Component
{
    private const float BumpTime = 0.28f;
    private const float BumpSize = 0.35f;

    private static readonly WorldLocal<List<Purse>> Open = new(() => []);

    private float coinBump;
    private float tokenBump;

    /// <summary>All active ones, visible or not.</summary>
    public static IReadOnlyList<Purse> All => Open.Value;

    // Set by the scene. Games only show coins.
    public MonetaryValue Coins { get; set; } = null!;
    public MonetaryValue? Tokens { get; set; }
    public FreeTokenProgress? Countdown { get; set; }

    /// <summary>Shown after coins or tokens have arrived from another computer.</summary>
    public Node CloudSign { get; set; } = null!;

    /// <summary>Where coins and tokens fly to, and from.</summary>
    public Node CoinSign { get; set; } = null!;
    public Node? TokenSign { get; set; }

    /// <summary>Enlarges a sign for a moment after something has landed there.</summary>
    public void Bump(bool coin)
    {
        if (coin)
            coinBump = BumpTime;
        else
            tokenBump = BumpTime;
    }

    protected override void OnEnabled()
    {
        Open.Value.Add(this);
        CloudSign.Active = false;
        Coins.ChangeValue(false, GameSaveManager.Coins);
        Tokens?.ChangeValue(false, GameSaveManager.Tokens);
    }

    protected override void OnDisabled() => Open.Value.Remove(this);

    protected override void OnFrame()
    {
        Swell(ref coinBump, CoinSign);
        Swell(ref tokenBump, TokenSign);
    }

    private static void Swell(ref float left, Node? sign)
    {
        if (left <= 0 || sign is null)
            return;
        left = Math.Max(0, left - Clock.SmoothFrameTime);
        sign.Rect.Scale = new Vector2(1 + BumpSize * MathF.Sin(left / BumpTime * MathF.PI));
    }
}
