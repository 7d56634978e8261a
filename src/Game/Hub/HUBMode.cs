namespace Gridwise.Hub;

/// <summary>What the home screen opens on.</summary>
public enum HUBMode
{
    Default = 0,
    Summary = 1,
    Challenges = 2,
    Calendar = 3,
    Specials = 4,
}
