namespace Gridwise.PlayerServices;

/// <summary>One of the publisher's other games.</summary>
/// <param name="Icon">The icon's file name in the feed. A new version of the icon keeps the name.</param>
/// <param name="Page">The web page that opens in the browser.</param>
/// <param name="IsNew">Whether the publisher wants it highlighted.</param>
public sealed record OtherGame(string Title, string Info, string Extra, string Icon, int IconVersion, Uri Page, bool IsNew)
{
    /// <summary>Its id in the publisher's list.</summary>
    public required string Id { get; init; }

    /// <summary>The path of the installed program; null if it isn't installed.</summary>
    public string? Program { get; init; }

    /// <summary>The icon, once it has been loaded.</summary>
    public Texture? Picture { get; init; }
}
