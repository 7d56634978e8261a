namespace Gridwise.Ads;

/// <summary>Tells other companies where a player came from. This game tells nobody.</summary>
public static class AF
{
    public static void TrackRichEvent(string name, IReadOnlyDictionary<string, string>? parameters = null) { }
}
