using System.Diagnostics;

namespace Gridwise.Engine;

/// <summary>Opens pages in the player's web browser. Without a window, the address is only remembered.</summary>
public sealed class WebBrowser
{
    private long opened;

    /// <summary>The last page that was opened, or empty.</summary>
    public string LastPage { get; private set; } = "";

    internal Func<string, bool>? Show { get; set; }

    /// <summary>Parses a web address; null for any other kind of address, as that could start a program.</summary>
    public static Uri? FindPage(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var page) && (page.Scheme == Uri.UriSchemeHttps || page.Scheme == Uri.UriSchemeHttp) ? page : null;

    /// <summary>Opens a web page; false if it isn't a web address or there is no browser.</summary>
    public bool Open(string address)
    {
        if (FindPage(address) is not { } page)
            return false;
        // Many people double-click everything, but need the page only once.
        if (LastPage == page.AbsoluteUri && Stopwatch.GetElapsedTime(opened).TotalSeconds < InputState.SlowDoubleClick)
            return true;
        (LastPage, opened) = (page.AbsoluteUri, Stopwatch.GetTimestamp());
        return Show?.Invoke(LastPage) ?? true;
    }

    /// <summary>Opens a folder in the system's file manager.</summary>
    public void ShowFolder(string folder)
    {
        LastPage = new Uri(Path.GetFullPath(folder) + Path.DirectorySeparatorChar).AbsoluteUri;
        Show?.Invoke(LastPage);
    }
}
