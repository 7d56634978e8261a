namespace Gridwise.Game.Tests.AppFrame;

/// <summary>Where a player can be when something happens that nobody asked for.</summary>
public enum Place
{
    Home,
    Page,
    Game,
    Reward,
    Popup,
}
