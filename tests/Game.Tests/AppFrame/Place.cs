namespace Gridwise.Game.Tests.AppFrame;

/// <summary>The screens on which a player can be when something unexpected happens.</summary>
public enum Place
{
    Home,
    Page,
    Game,
    Reward,
    Popup,
}
