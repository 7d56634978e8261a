namespace Gridwise.PlayerServices;

/// <summary>One of the publisher's other games, as its list shows it here.</summary>
/// <param name="Icon">The name of a file beside the list, which changes with its version.</param>
/// <param name="Page">Where the browser leads.</param>
/// <param name="IsNew">The publisher wants it to be noticed.</param>
public sealed record OtherGame(string Title, string Info, string Extra, string Icon, int IconVersion, Uri Page, bool IsNew)
{
    /// <summary>Its name in the publisher's list.</summary>
    public required string Id { get; init; }

    /// <summary>The program on this computer; null where it isn't installed.</summary>
    public string? Program { get; init; }

    /// <summary>Its icon, once that is here.</summary>
    public Texture? Picture { get; init; }
}
