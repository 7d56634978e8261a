namespace Gridwise.Player.Pages;

/// <summary>Columns by rows of a page.</summary>
public enum PageShape
{
    /// <summary>For tall, narrow windows.</summary>
    ThreeByFive,

    FourByFour,

    /// <summary>For the wide sheet.</summary>
    FiveByThree,
}
