namespace Gridwise.Games.Framework;

/// <summary>The screen that shows one page of the magazine.</summary>
public sealed class DailyPageScreen : Component
{
    private static readonly WorldLocal<bool> FourByFour = new(() => true);

    /// <summary>Which of a page's two grids is in use: 4 x 4, or 3 x 5 on narrow windows.</summary>
    public static bool GridIs4by4 { get => FourByFour.Value; set => FourByFour.Value = value; }
}
