namespace Gridwise.Engine;

/// <summary>The player's own browser. Without a window nothing is opened, only remembered.</summary>
public sealed class WebBrowser
{
    /// <summary>The page that was opened last, or empty.</summary>
    public string LastPage { get; private set; } = "";

    internal Func<string, bool>? Show { get; set; }

    /// <summary>The page of the web that an address leads to; null for any other, which might start a program.</summary>
    public static Uri? FindPage(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var page) && (page.Scheme == Uri.UriSchemeHttps || page.Scheme == Uri.UriSchemeHttp) ? page : null;

    /// <summary>Opens a page of the web; false for any other address, and where there is no browser.</summary>
    public bool Open(string address)
    {
        if (FindPage(address) is not { } page) return false;
        LastPage = page.AbsoluteUri;
        return Show?.Invoke(LastPage) ?? true;
    }

    /// <summary>Shows a folder of this computer as the system does.</summary>
    public void ShowFolder(string folder)
    {
        LastPage = new Uri(Path.GetFullPath(folder) + Path.DirectorySeparatorChar).AbsoluteUri;
        Show?.Invoke(LastPage);
    }
}
