using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Gridwise.Engine;

/// <summary>Puts right how the window library deals with the two kinds of Linux desktop, X11 and Wayland. Does nothing on other systems.</summary>
internal static unsafe partial class LinuxDesktop
{
    /// <summary>Chooses the kind of window before the library connects, unless its own choice is good: Wayland on new desktops, and X11 on older ones,
    /// where only X11 can bring the window to the front and back to its place. The player's SDL_VIDEO_DRIVER always wins.</summary>
    public static void Choose()
    {
        if (!OperatingSystem.IsLinux())
            return;
        // With X11, a click that brings the window to the front would count or not, depending on how fast the window manager passes it on.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        // Without this folder, there is no Wayland, and its library would only print an error.
        if (Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") is null)
            Prefer("x11,wayland");
        // Without libdecor, GNOME shows Wayland windows without a title bar.
        else if (Environment.GetEnvironmentVariable("XDG_SESSION_TYPE") == "wayland" && BlursX11() && NativeLibrary.TryLoad("libdecor-0.so.0", out _))
            Prefer("wayland,x11");

        static void Prefer(string order) => SDL_SetHintWithPriority(SDL_HINT_VIDEO_DRIVER, order, SDL_HintPriority.SDL_HINT_DEFAULT);
    }

    /// <summary>Whether GNOME enlarges the pictures of X11 windows. It does so as soon as fractional scaling is switched on,
    /// and its settings then contain this word. Asking Wayland would delay every start.</summary>
    private static bool BlursX11()
    {
        nuint length;
        var settings = SDL_LoadFile(Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData), "dconf", "user"), &length);
        var found = new ReadOnlySpan<byte>((void*)settings, (int)length).IndexOf("scale-monitor-framebuffer"u8) >= 0;
        SDL_free(settings);
        return found;
    }

    /// <summary>Corrects what X11 reports about a new window before the library reads it.</summary>
    public static void Watch(SDL_Window* window)
    {
        var display = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        if (display == 0)
            return;
        _ = XQueryExtension(display, "RANDR", out _, out var firstEvent, out _);
        SDL_SetX11EventHook(&Correct, firstEvent + 1);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Correct(nint screenChange, nint report)
    {
        const int GenericEvent = 35;
        const int ButtonPress = 4;
        const int RightButton = 3;
        const int Emulated = 1 << 16;
        const int Disconnected = 1;

        // The numbers are the places of these fields in XGenericEventCookie, XIDeviceEvent and XRROutputChangeNotifyEvent on 64-bit systems.
        var (type, kind, press, connection) = (*(int*)report, *(int*)(report + 36), *(nint*)(report + 48), *(ushort*)(report + 74));
        if (type == GenericEvent && kind == ButtonPress)
        {
            // X11 reports a click twice: at once for the mouse, and for the pointer when the window manager has left it to the game.
            // Only the second report counts. The library ignores the first one if it is marked as emulated, unless it is a pen's.
            var (device, source, button) = (*(int*)(press + 48), *(int*)(press + 52), *(int*)(press + 56));
            if (device == source && button <= RightButton)
                *(int*)(press + 120) |= Emulated;
        }
        // In full screen, the library can crash if the only screen goes off, even for a moment, as when the computer sleeps.
        // It needn't know of that, as the window manager adapts the window. But it has to know of new screens, or full screen couldn't use them.
        return type != screenChange || connection != Disconnected || !IsFull();
    }

    private static bool IsFull()
    {
        using var windows = SDL_GetWindows();
        return windows is { Count: > 0 } && (SDL_GetWindowFlags(windows[0]) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
    }

    /// <summary>Maximises a window anew that was maximised before full screen. With Wayland, GNOME would leave it as high as the screen,
    /// and its title bar would push the lower edge out.</summary>
    public static void LeaveFullScreen(SDL_Window* window)
    {
        if (SDL_GetCurrentVideoDriver() != "wayland" || (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) == 0)
            return;
        SDL_RestoreWindow(window);
        SDL_SyncWindow(window);
        SDL_MaximizeWindow(window);
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int XQueryExtension(nint display, string name, out int request, out int firstEvent, out int firstError);
}
