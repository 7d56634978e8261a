namespace Gridwise.Player.Pages;

/// <summary>The number of columns and rows on a page.</summary>
public enum PageShape
{
    /// <summary>For tall, narrow windows.</summary>
    ThreeByFive,

    FourByFour,

    /// <summary>For the wide sheet.</summary>
    FiveByThree,
}
