namespace Gridwise.Hub;

/// <summary>The panel that the home screen opens with.</summary>
public enum HUBMode
{
    Default = 0,
    Summary = 1,
    Challenges = 2,
    Calendar = 3,
    Specials = 4,
}
