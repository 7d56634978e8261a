namespace Gridwise.Adverts;

/// <summary>How an advert ended.</summary>
public enum ShowEnd
{
    /// <summary>The player has closed it early. There is no reward.</summary>
    Left,

    /// <summary>It was shown to the end. The player gets the reward.</summary>
    Seen,

    /// <summary>The player has opened what it advertises, and gets the reward, too.</summary>
    Followed,
}
