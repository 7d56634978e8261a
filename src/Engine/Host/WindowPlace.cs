using System.Globalization;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Gridwise.Engine;

/// <summary>Saves and restores the window's position and size.</summary>
internal sealed unsafe class WindowPlace
{
    private const string Key = "Window.Place";

    /// <summary>The default window size of older versions.</summary>
    private const int Width = 810;
    private const int Height = 1080;

    /// <summary>The aspect ratio of a window that shows a whole wide sheet, and the sheet's height in canvas units.</summary>
    private const float Wide = 7 / 4f;
    private const float WideHeight = 1536;

    /// <summary>Estimates, as fractions of the screen's height, for a window's title bar and its borders.</summary>
    private const float TitleBar = 0.05f;
    private const float Borders = 0.01f;

    private readonly Preferences preferences;
    private readonly (int Width, int Height)? asked;
    private readonly SKRectI first;
    private SKRectI last;
    private bool wasMaximised;

    public WindowPlace(Preferences preferences, (int Width, int Height)? asked)
    {
        (this.preferences, this.asked) = (preferences, asked);
        var screens = asked is null ? Screens() : [];
        if (asked is null)
            (last, IsMaximised, IsFull) = Read(preferences.GetString(Key));
        first = last.Width > 0 ? Whole(last, screens) : default;
        FirstSize = asked ?? (first.Width > 0 ? (first.Width, first.Height) : BestSize(screens[0]));
    }

    /// <summary>The initial size: the one asked for, or else the last one, or else one that suits the screen.</summary>
    public (int Width, int Height) FirstSize { get; }

    private bool IsMaximised { get; }

    private bool IsFull { get; }

    /// <summary>Puts a new window where the last one was.</summary>
    public void Restore(SDL_Window* window)
    {
        if (first.Width > 0)
            SDL_SetWindowPosition(window, first.Left, first.Top);
        // If the window opens maximised, this is the size that it returns to.
        Note(window);
        if (IsMaximised)
            SDL_MaximizeWindow(window);
        if (IsFull)
            SDL_SetWindowFullscreen(window, true);
    }

    /// <summary>Records the window's place, and whether it is maximised.</summary>
    public void Note(SDL_Window* window)
    {
        int left;
        int top;
        int width;
        int height;
        if (SDL_GetWindowPosition(window, &left, &top) && SDL_GetWindowSize(window, &width, &height))
            Note(SDL_GetWindowFlags(window), SKRectI.Create(left, top, width, height));
    }

    /// <summary>Leaves out the position and size of a window that is maximised, minimised or in full screen, as it returns to the recorded ones afterwards.</summary>
    internal void Note(SDL_WindowFlags flags, SKRectI now)
    {
        // A minimised window doesn't say whether it will be maximised again.
        if ((flags & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0)
            return;
        wasMaximised = (flags & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0;
        if (!wasMaximised && (flags & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) == 0)
            last = now;
    }

    public void Remember(SDL_Window* window)
    {
        if (asked is not null)
            return;
        Note(window);
        preferences.SetString(Key, Write((SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0));
    }

    internal string Write(bool isFull) =>
        FormattableString.Invariant($"{last.Left} {last.Top} {last.Width} {last.Height} {(wasMaximised ? 1 : 0)} {(isFull ? 1 : 0)}");

    /// <summary>The best window size for this screen: that of a page or of a wide sheet, whichever can be shown larger.</summary>
    internal static (int Width, int Height) BestSize(SKRectI screen)
    {
        var room = Room(screen);
        var (width, height) = ((float)room.Width, (float)room.Height);
        var wideHeight = Math.Min(height, width / Wide);
        if (wideHeight / WideHeight > Math.Min(width / World.Width, height / World.Height))
            return ((int)(wideHeight * Wide), (int)wideHeight);
        width = Math.Min(width, height * World.Width / World.Height);
        return ((int)width, (int)Math.Min(height, width * World.Longest / World.Width));
    }

    /// <summary>Moves and shrinks a window to fit on one screen, unless the screens together already show all of it.</summary>
    internal static SKRectI Whole(SKRectI window, IReadOnlyList<SKRectI> screens)
    {
        var seen = screens.Select(screen => Area(SKRectI.Intersect(screen, window))).ToArray();
        if (seen.Sum() >= Area(window))
            return window;
        var room = Room(screens[Array.IndexOf(seen, seen.Max())]);
        var (width, height) = (Math.Min(window.Width, room.Width), Math.Min(window.Height, room.Height));
        return SKRectI.Create(Math.Clamp(window.Left, room.Left, room.Right - width), Math.Clamp(window.Top, room.Top, room.Bottom - height), width, height);
    }

    /// <summary>Parses the saved place. Older versions wrote five numbers; if these have the old default size, the player never resized the window,
    /// so they are ignored.</summary>
    internal static (SKRectI Place, bool IsMaximised, bool IsFull) Read(string text)
    {
        var numbers = new List<int>();
        foreach (var part in text.Split(' '))
        {
            if (!int.TryParse(part, CultureInfo.InvariantCulture, out var number))
                return default;
            numbers.Add(number);
        }
        if (numbers is not [var left, var top, >= 100 and <= 16384 and var width, >= 100 and <= 16384 and var height, var maximised, ..])
            return default;
        var isFirst = numbers.Count == 5 && Math.Abs(width * Height - height * Width) <= Width + Height;
        return (isFirst ? default : SKRectI.Create(left, top, width, height), maximised == 1, numbers is [.., _, 1] and { Count: 6 });
    }

    /// <summary>The part of a screen that remains for a window's content, without title bar and borders.</summary>
    private static SKRectI Room(SKRectI screen)
    {
        var (bar, border) = ((int)(screen.Height * TitleBar), (int)(screen.Height * Borders));
        return new(screen.Left + border, screen.Top + bar, screen.Right - border, screen.Bottom - border);
    }

    private static long Area(SKRectI area) => (long)Math.Max(0, area.Width) * Math.Max(0, area.Height);

    /// <summary>The usable area of each screen, the primary one first.</summary>
    private static List<SKRectI> Screens()
    {
        var found = new List<SKRectI>();
        using var screens = SDL_GetDisplays();
        for (var i = 0; i < (screens?.Count ?? 0); i++)
        {
            SDL_Rect room;
            if (SDL_GetDisplayUsableBounds(screens![i], &room) && room is { w: > 0, h: > 0 })
                found.Add(SKRectI.Create(room.x, room.y, room.w, room.h));
        }
        return found.Count > 0 ? found : [SKRectI.Create(0, 0, 1280, 800)];
    }
}
