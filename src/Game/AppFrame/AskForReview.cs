namespace Gridwise.AppFrame;

/// <summary>Asks the player, now and then, whether the game pleases.</summary>
public static class AskForReview
{
    public static bool CanShow() => false;

    public static void Showing() { }

    public static void DoReview() { }

    public static void Declined() { }
}
