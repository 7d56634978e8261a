namespace Gridwise.Wallet;

/// <summary>A row that shows how far the player is on one ladder of achievements.</summary>
public sealed partial class Achievement : Component
{
    /// <summary>The ladders that count no kind of puzzle. The numbers stand in saves.</summary>
    public enum CustomTypes
    {
        Undefined = 0,
        DailyPages = 1,
        Issues = 2,
        SpecialIssues = 3,
        SpecialPage = 4,
        Total = 14,
    }
}
