using System.Runtime.InteropServices;

namespace Gridwise.Bench;

/// <summary>Reads pixels of an X screen and sends clicks, like a user.</summary>
internal sealed partial class XScreen
{
    private const string X = "libX11.so.6";
    private const string Test = "libXtst.so.6";

    private const int WholePixels = 2;

    private readonly nint display = XOpenDisplay(null) is var opened and not 0
        ? opened
        : throw new InvalidOperationException("There is no X screen to click on.");
    private readonly nuint root;

    public unsafe XScreen()
    {
        root = XDefaultRootWindow(display);
        // Ignore errors, as a window may be closed while it is being read.
        _ = XSetErrorHandler(&Ignore);
    }

    /// <summary>The window with this title, or 0.</summary>
    public nuint Find(string title) => Find(title, root);

    /// <summary>The visible colour at a point of a window.</summary>
    public nuint ColorAt(nuint window, int x, int y)
    {
        _ = XTranslateCoordinates(display, window, root, x, y, out var left, out var top, out _);
        var image = XGetImage(display, root, left, top, 1, 1, nuint.MaxValue, WholePixels);
        var color = XGetPixel(image, 0, 0);
        _ = XDestroyImage(image);
        return color;
    }

    public void Click(nuint window, int x, int y)
    {
        _ = XWarpPointer(display, 0, window, 0, 0, 0, 0, x, y);
        _ = XTestFakeButtonEvent(display, 1, 1, 0);
        _ = XTestFakeButtonEvent(display, 1, 0, 0);
        _ = XFlush(display);
    }

    /// <summary>Searches all levels, as window managers put windows into frames.</summary>
    private unsafe nuint Find(string title, nuint above)
    {
        if (XQueryTree(display, above, out _, out _, out var children, out var count) == 0)
            return 0;
        nuint found = 0;
        for (var i = 0; i < count && found == 0; i++)
        {
            if (XFetchName(display, children[i], out var name) != 0 && Marshal.PtrToStringUTF8(name) == title)
                found = children[i];
            if (name != 0)
                _ = XFree(name);
            if (found == 0)
                found = Find(title, children[i]);
        }
        if (children != null)
            _ = XFree((nint)children);
        return found;
    }

    [UnmanagedCallersOnly]
    private static int Ignore(nint display, nint error) => 0;

    [LibraryImport(X)]
    private static unsafe partial nint XSetErrorHandler(delegate* unmanaged<nint, nint, int> handler);

    [LibraryImport(X, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport(X)]
    private static partial nuint XDefaultRootWindow(nint display);

    [LibraryImport(X)]
    private static unsafe partial int XQueryTree(nint display, nuint window, out nuint root, out nuint parent, out nuint* children, out uint count);

    [LibraryImport(X)]
    private static partial int XFetchName(nint display, nuint window, out nint name);

    [LibraryImport(X)]
    private static partial int XFree(nint data);

    [LibraryImport(X)]
    private static partial int XTranslateCoordinates(nint display, nuint from, nuint to, int x, int y, out int left, out int top, out nuint child);

    [LibraryImport(X)]
    private static partial nint XGetImage(nint display, nuint window, int x, int y, uint width, uint height, nuint planes, int format);

    [LibraryImport(X)]
    private static partial nuint XGetPixel(nint image, int x, int y);

    [LibraryImport(X)]
    private static partial int XDestroyImage(nint image);

    [LibraryImport(X)]
    private static partial int XWarpPointer(nint display, nuint from, nuint to, int fromX, int fromY, uint width, uint height, int x, int y);

    [LibraryImport(Test)]
    private static partial int XTestFakeButtonEvent(nint display, uint button, int down, nuint delay);

    [LibraryImport(X)]
    private static partial int XFlush(nint display);
}
