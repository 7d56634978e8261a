namespace Gridwise.Adverts;

/// <summary>How a show ended.</summary>
public enum ShowEnd
{
    /// <summary>The player has left it: nothing has happened.</summary>
    Left,

    /// <summary>It ran to its end, and pays.</summary>
    Seen,

    /// <summary>The player goes where it leads. It pays too.</summary>
    Followed,
}
