using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>The coins and tokens in a header. Each header has one; the currency panel tells them all what to show.</summary>
public sealed class Purse : Component
{
    private const float BumpTime = 0.28f, BumpSize = 0.35f;

    private static readonly WorldLocal<List<Purse>> Open = new(() => []);

    private float coinBump, tokenBump;

    /// <summary>The purses that are awake, seen or not.</summary>
    public static IReadOnlyList<Purse> All => Open.Value;

    // Set by the scene; a game shows coins alone.
    public MonetaryValue Coins { get; set; } = null!;
    public MonetaryValue? Tokens { get; set; }
    public FreeTokenProgress? Countdown { get; set; }

    /// <summary>Shows while another computer's coins and tokens come in.</summary>
    public Node CloudSign { get; set; } = null!;

    /// <summary>Where flying coins and tokens land and start.</summary>
    public Node CoinSign { get; set; } = null!;
    public Node? TokenSign { get; set; }

    /// <summary>The sign swells for a moment, since something has fallen in.</summary>
    public void Bump(bool coin)
    {
        if (coin) coinBump = BumpTime;
        else tokenBump = BumpTime;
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
        if (left <= 0 || sign is null) return;
        left = Math.Max(0, left - Clock.SmoothFrameTime);
        sign.Rect.Scale = new Vector2(1 + BumpSize * MathF.Sin(left / BumpTime * MathF.PI));
    }
}
