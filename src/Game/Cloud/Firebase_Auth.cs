namespace Gridwise.Cloud;

/// <summary>The player's cloud account. Nobody is signed in here.</summary>
public static class Firebase_Auth
{
    public static bool SignedIn => false;

    public static bool AnonymousAccount => false;

    public static string Provider => "";
}
