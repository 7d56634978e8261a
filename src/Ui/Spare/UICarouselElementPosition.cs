namespace Gridwise.Ui.Spare;

/// <summary>The part that one of a carousel's four elements plays now.</summary>
public enum UICarouselElementPosition
{
    Front = 0,
    /// <summary>Shows what comes next.</summary>
    Upper = 1,
    /// <summary>Shows what came before.</summary>
    Lower = 2,
    /// <summary>Comes out from behind while the player drags.</summary>
    Back = 3,
}
