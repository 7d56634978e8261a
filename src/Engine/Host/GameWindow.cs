using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Gridwise.Engine;

/// <summary>Runs a world in a window: shows its picture, passes on the player's input, and calls its frames until the window is closed.</summary>
public sealed unsafe class GameWindow : IDisposable
{
    private const int SmallestWidth = 240;
    private const int SmallestHeight = 320;

    /// <summary>After this many seconds without input or changes, frames only come at the resting interval; after a long rest, once per second.
    /// Any input ends the rest.</summary>
    private const double Rest = 1;
    private const double RestingFrame = 0.1;
    private const double LongRest = 20;

    /// <summary>The code of events that only report that work was posted for the next frame.</summary>
    private const int Work = 1;

    private readonly SDL_Window* window;
    private readonly (int, int)? size;
    private readonly string? icon;
    private readonly PosixSignalRegistration[] signals;
    private readonly WindowsDesktop? windows;
    private readonly GCHandle<GameWindow> self;
    private World world;
    private WindowPicture picture;
    private WindowInput input;
    private WindowPlace place;
    private readonly FramePacer beat = new();
    private readonly MemoryTrimmer leftovers = new();
    private bool focused;
    private bool minimised;
    private double liveliest;
    private long changes;

    public GameWindow(World world, WindowOptions options)
    {
        (this.world, size, icon) = (world, options.Size, options.Icon);
        if (!Prepare(options.Title))
            throw new NoWindowException($"No window can be opened: {SDL_GetError()}.");

        place = new WindowPlace(world.Preferences, options.Size);
        var (width, height) = place.FirstSize;
        window = SDL_CreateWindow(
            options.Title,
            width,
            height,
            SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN
        );
        if (window is null)
        {
            var problem = SDL_GetError();
            SDL_Quit();
            throw new NoWindowException($"No window can be opened: {problem}.");
        }
        LinuxDesktop.Watch(window);
        SDL_SetWindowMinimumSize(window, SmallestWidth, SmallestHeight);
        place.Restore(window);
        picture = new WindowPicture(world, window);
        input = new WindowInput(world, window, picture);
        Connect();
        if (OperatingSystem.IsWindows())
            windows = new WindowsDesktop(window, EndAtOnce);
        self = new(this);
        SDL_AddEventWatch(&Watch, GCHandle<GameWindow>.ToIntPtr(self));
        signals = [.. new[] { PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP }.Select(signal => PosixSignalRegistration.Create(signal, End))];
    }

    /// <summary>Raised when the system passes an address or a file to the game, as macOS does when the player clicks a link.</summary>
    public event Action<string>? Opened;

    /// <summary>Connects to the desktop. That takes a while, so call it early and create the world on another thread meanwhile; otherwise the constructor does
    /// it. False if there is no desktop.</summary>
    public static bool Prepare(string title)
    {
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8);
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        // A pen is a mouse. By default, it would also be a finger, and the two would interrupt each other.
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"u8);
        SDL_SetHint(SDL_HINT_FORCE_RAISEWINDOW, "1"u8);
        SDL_SetAppMetadata(title, null, title.ToLowerInvariant());
        LinuxDesktop.Choose();
        return SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    /// <summary>Brings the window to the front, even if it is minimised. Can be called on any thread.</summary>
    public static void ComeForward() => Push(SDL_EventType.SDL_EVENT_USER);

    /// <summary>Replaces a world that has ended with another one. The last picture stays visible until the first frame of the new one.</summary>
    /// <param name="next">Creates the new world. It should dispose the old one first if both need the same files.</param>
    public void ReplaceWorld(Func<World> next)
    {
        Disconnect();
        world = next();
        place = new WindowPlace(world.Preferences, size);
        picture = new WindowPicture(world, window);
        input = new WindowInput(world, window, picture);
        Connect();
    }

    private void Connect()
    {
        (liveliest, changes) = (0, 0);
        world.Clipboard.Read = static () => SDL_GetClipboardText() ?? "";
        world.Clipboard.Write = static text => SDL_SetClipboardText(text);
        world.Browser.Show = static page => SDL_OpenURL(page);
        world.Folders.Show = (first, chosen) => FolderDialog.Show(world, window, first, chosen);
        world.Window.Read = ReadSize;
        world.Window.Write = (width, height) => SDL_SetWindowSize(window, width, height);
        world.Drawing += picture.Update;
        world.WorkPosted = static () => Push(SDL_EventType.SDL_EVENT_USER, Work);
        world.Sound.Open();
        Fit();
    }

    /// <summary>Runs the game until the player closes the window or the game asks to end. Then closes the world, which saves everything.
    /// If the game starts again afterwards, the window stays open.</summary>
    public void Run()
    {
        world.Frame(0);
        // Elsewhere, the program itself has one in all sizes, which is sharper.
        if (icon is not null && OperatingSystem.IsLinux())
            picture.SetIcon(icon);
        Show();
        beat.Begin(world.Clock.TargetFrameRate);
        while (!world.QuitRequested)
        {
            TakeEvents();
            if (minimised)
                continue;
            Fit();
            var rested = beat.Rests;
            world.Frame(beat.Begin(world.Clock.TargetFrameRate), rested);
            FitTextInput();
            if (!Rests())
            {
                // Updates that come once per second seldom start a movement. Checking that at once, with a second frame, saves the computer another wake-up.
                if (rested && world.Sleeps)
                    beat.Hurry();
                continue;
            }
            if (world.Sleeps)
            {
                leftovers.FreeUnused();
                beat.RestToNextSecond();
            }
            else
                beat.Rest(RestingFrame);
        }
        place.Remember(window);
        // Hide the window first, as the last save may have to wait for another program.
        if (!world.BeginsAnew)
            SDL_HideWindow(window);
        world.Close();
    }

    public void Dispose()
    {
        foreach (var signal in signals)
            signal.Dispose();
        if (OperatingSystem.IsWindows())
            windows?.Dispose();
        SDL_RemoveEventWatch(&Watch, GCHandle<GameWindow>.ToIntPtr(self));
        self.Dispose();
        Disconnect();
        SDL_DestroyWindow(window);
        SDL_Quit();
    }

    private void Disconnect()
    {
        world.Sound.Close();
        world.Drawing -= picture.Update;
        world.WorkPosted = null;
        world.Clipboard.Read = null;
        world.Clipboard.Write = null;
        world.Browser.Show = null;
        world.Folders.Show = null;
        world.Window.Read = null;
        world.Window.Write = null;
        picture.Dispose();
    }

    internal void Show() => SDL_ShowWindow(window);

    private bool Rests()
    {
        if (picture.HasChanged || world.Changes != changes)
            liveliest = world.Clock.UnscaledNow;
        changes = world.Changes;
        world.Sleeps = world.Clock.UnscaledNow > liveliest + LongRest;
        return !world.KeepsFrameRate && world.Clock.UnscaledNow > liveliest + Rest;
    }

    /// <summary>Processes all pending events without waiting for more.</summary>
    internal void TakeWaiting()
    {
        SDL_Event happening;
        while (SDL_PollEvent(&happening))
            Take(happening);
    }

    /// <summary>Waits until the next frame is due, and processes events meanwhile. If the window is minimised, waits until an event arrives.</summary>
    private void TakeEvents()
    {
        SDL_Event happening;
        if (minimised)
        {
            if (SDL_WaitEvent(&happening))
                Take(happening);
        }
        else
        {
            for (var left = beat.Left; left > 0; left = beat.Left)
            {
                if (left < 0.001)
                    SDL_DelayNS((ulong)(left * 1e9));
                else if (SDL_WaitEventTimeout(&happening, (int)(left * 1000) + (beat.Rests ? 1 : 0)))
                    Take(happening);
            }
        }
        TakeWaiting();
    }

    /// <summary>Lets the game go on while the player moves the window or changes its size. On Windows and Macs, waiting for events only ends afterwards.
    /// Meanwhile, the library asks for new pictures, and marks that with a 1.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Watch(nint self, SDL_Event* happening)
    {
        if (*happening is { Type: SDL_EventType.SDL_EVENT_WINDOW_EXPOSED, window.data1: 1 })
            GCHandle<GameWindow>.FromIntPtr(self).Target.DrawMeanwhile();
        return true;
    }

    /// <summary>Runs a frame if one is due, while this window is still waiting for events.</summary>
    private void DrawMeanwhile()
    {
        world.Clock.Sleep(beat.Wake(world.Clock.TargetFrameRate));
        if (beat.Left > 0 || world.QuitRequested)
            return;
        Fit();
        world.Frame(beat.Begin(world.Clock.TargetFrameRate));
    }

    /// <summary>Saves everything without leaving <see cref="Run"/> first, for which there may be no time.</summary>
    private void EndAtOnce()
    {
        place.Remember(window);
        world.Close();
        // Installers can also ask for this, and wait for the game to end. If it is minimised, it needs an event for that.
        Push(SDL_EventType.SDL_EVENT_QUIT);
    }

    private void Take(in SDL_Event happening)
    {
        world.Clock.Sleep(beat.Wake(world.Clock.TargetFrameRate));
        if (happening is { Type: SDL_EventType.SDL_EVENT_USER, user.code: Work })
            return;
        liveliest = world.Clock.UnscaledNow;
        world.Sleeps = false;
        switch (happening.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                world.Quit();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                SetFocused(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                SetFocused(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                SetFocused(false);
                SetMinimised(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
                SetMinimised(false);
                if (happening.Type == SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED)
                    place.Note(window);
                break;
            case SDL_EventType.SDL_EVENT_USER:
                if (minimised)
                    SDL_RestoreWindow(window);
                // On Windows, a maximised window also gets its smaller size back.
                var shrinks = OperatingSystem.IsWindows() && (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0;
                SDL_RaiseWindow(window);
                if (shrinks)
                    SDL_MaximizeWindow(window);
                break;
            case SDL_EventType.SDL_EVENT_DROP_FILE or SDL_EventType.SDL_EVENT_DROP_TEXT:
                if (Marshal.PtrToStringUTF8((nint)happening.drop.data) is { } address)
                    Opened?.Invoke(address);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                picture.SendAll();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                picture.Invalidate();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOVED or SDL_EventType.SDL_EVENT_WINDOW_RESIZED:
                place.Note(window);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                LinuxDesktop.LeaveFullScreen(window);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when AsksForFullScreen(happening.key):
                if (!happening.key.repeat)
                    SDL_SetWindowFullscreen(window, (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) == 0);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when AsksToEnd(happening.key):
                world.Quit();
                break;
            default:
                input.Take(happening);
                break;
        }
    }

    /// <summary>Whether a key press toggles full screen: F11 or Alt+Enter.</summary>
    private static bool AsksForFullScreen(in SDL_KeyboardEvent pressed) =>
        pressed.key == SDL_Keycode.SDLK_F11
        || pressed.key is SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER && (pressed.mod & SDL_Keymod.SDL_KMOD_ALT) != 0;

    /// <summary>Whether a key press closes the window: Ctrl+Q. With Alt, it types a character on some keyboards.</summary>
    private static bool AsksToEnd(in SDL_KeyboardEvent pressed) =>
        pressed.key == SDL_Keycode.SDLK_Q
        && (pressed.mod & SDL_Keymod.SDL_KMOD_CTRL) != 0
        && (pressed.mod & (SDL_Keymod.SDL_KMOD_ALT | SDL_Keymod.SDL_KMOD_MODE)) == 0;

    private void Fit()
    {
        int width;
        int height;
        if (SDL_GetWindowSizeInPixels(window, &width, &height))
            world.FitInto(width, height);
    }

    /// <summary>Lets the system compose text only for fields. Otherwise, an input method, as for Chinese or Japanese, would keep the digits and letters
    /// that are meant for a board.</summary>
    private void FitTextInput()
    {
        var wanted = world.Focus.TakesText || world.Developer.Visible;
        if (wanted == SDL_TextInputActive(window))
            return;
        if (!wanted)
        {
            SDL_StopTextInput(window);
            return;
        }
        // By default, a screen keyboard would begin passwords with a capital letter, and correct addresses.
        var kind = SDL_CreateProperties();
        SDL_SetNumberProperty(kind, SDL_PROP_TEXTINPUT_CAPITALIZATION_NUMBER, (long)SDL_Capitalization.SDL_CAPITALIZE_NONE);
        SDL_SetBooleanProperty(kind, SDL_PROP_TEXTINPUT_AUTOCORRECT_BOOLEAN, false);
        SDL_StartTextInputWithProperties(window, kind);
        SDL_DestroyProperties(kind);
    }

    private (int, int) ReadSize()
    {
        int width;
        int height;
        SDL_GetWindowSize(window, &width, &height);
        return (width, height);
    }

    private void SetFocused(bool now)
    {
        if (focused == now)
            return;
        focused = now;
        if (!now)
            world.Input.ReleaseAll();
        // The player may have travelled, and .NET only reads the computer's time zone once.
        else
            TimeZoneInfo.ClearCachedData();
        world.NotifyFocus(now);
    }

    private void SetMinimised(bool now)
    {
        if (minimised == now)
            return;
        minimised = now;
        world.NotifyPause(now);
    }

    /// <summary>Handles a signal to terminate by closing the game normally, like the window's close button.</summary>
    private static void End(PosixSignalContext signal)
    {
        signal.Cancel = true;
        Push(SDL_EventType.SDL_EVENT_QUIT);
    }

    private static void Push(SDL_EventType type, int code = 0)
    {
        var happening = new SDL_Event { user = { type = (uint)type, code = code } };
        // SDL_PushEvent would wait for a frame in Watch, which may itself wait for this thread.
        _ = SDL_PeepEvents(&happening, 1, SDL_EventAction.SDL_ADDEVENT, 0, 0);
    }
}
