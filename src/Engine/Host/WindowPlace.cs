using SDL;
using static SDL.SDL3;

namespace Gridwise.Engine;

/// <summary>Where the window stands and how large it is, kept from one day to the next.</summary>
internal sealed unsafe class WindowPlace(Preferences preferences, (int Width, int Height)? asked)
{
    private const string Key = "Window.Place";
    private const int Width = 810, Height = 1080;

    private readonly int[]? kept = asked is null ? Read(preferences.GetString(Key)) : null;
    private SDL_Rect last;

    /// <summary>The size asked for, or the last one, or one that shows a whole page on this screen.</summary>
    public (int Width, int Height) FirstSize
    {
        get
        {
            if (asked is { } size) return size;
            if (kept is [_, _, var width, var height, _]) return (width, height);
            SDL_Rect room;
            var screen = SDL_GetPrimaryDisplay();
            var scale = Math.Max(1, SDL_GetDisplayContentScale(screen));
            // A title bar needs some of the height.
            if (SDL_GetDisplayUsableBounds(screen, &room)) scale = Math.Min(scale, Math.Min((float)room.w / Width, room.h * 0.94f / Height));
            return ((int)(Width * scale), (int)(Height * scale));
        }
    }

    /// <summary>Puts a new window where the last one was, if a screen is still there.</summary>
    public void Restore(SDL_Window* window)
    {
        if (kept is not [var left, var top, var width, var height, var maximised]) return;
        var area = new SDL_Rect { x = left, y = top, w = width, h = height };
        if (IsReachable(area)) SDL_SetWindowPosition(window, left, top);
        if (maximised == 1) SDL_MaximizeWindow(window);
    }

    /// <summary>Notes where the window is while it is neither maximised nor minimised, as it comes back to that.</summary>
    public void Note(SDL_Window* window)
    {
        if ((SDL_GetWindowFlags(window) & (SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_FULLSCREEN)) != 0) return;
        int left, top, width, height;
        if (SDL_GetWindowPosition(window, &left, &top) && SDL_GetWindowSize(window, &width, &height))
            last = new SDL_Rect { x = left, y = top, w = width, h = height };
    }

    public void Remember(SDL_Window* window)
    {
        if (asked is not null) return;
        Note(window);
        var maximised = (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0 ? 1 : 0;
        if (last.w > 0) preferences.SetString(Key, FormattableString.Invariant($"{last.x} {last.y} {last.w} {last.h} {maximised}"));
    }

    /// <summary>Whether the strip by which a window is moved lies on a screen.</summary>
    private static bool IsReachable(SDL_Rect window)
    {
        var handle = new SDL_Point { x = window.x + window.w / 2, y = window.y + 8 };
        using var screens = SDL_GetDisplays();
        if (screens is null) return false;
        for (var i = 0; i < screens.Count; i++)
        {
            SDL_Rect room;
            if (SDL_GetDisplayUsableBounds(screens[i], &room)
                && handle.x >= room.x && handle.x < room.x + room.w && handle.y >= room.y && handle.y < room.y + room.h) return true;
        }
        return false;
    }

    private static int[]? Read(string text)
    {
        var numbers = new List<int>();
        foreach (var part in text.Split(' '))
        {
            if (!int.TryParse(part, out var number)) return null;
            numbers.Add(number);
        }
        return numbers is [_, _, >= 100 and <= 16384, >= 100 and <= 16384, _] ? [.. numbers] : null;
    }
}
