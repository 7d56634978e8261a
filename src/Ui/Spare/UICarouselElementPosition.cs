namespace Gridwise.Ui.Spare;

/// <summary>The role that one of a carousel's four cards has at the moment.</summary>
public enum UICarouselElementPosition
{
    Front = 0,

    /// <summary>Shows the next item.</summary>
    Upper = 1,

    /// <summary>Shows the previous item.</summary>
    Lower = 2,

    /// <summary>Appears from behind while the player drags.</summary>
    Back = 3,
}
