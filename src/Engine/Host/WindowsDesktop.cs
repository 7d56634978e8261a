using System.Runtime.InteropServices;
using System.Runtime.Versioning;
using SDL;
using static SDL.SDL3;

namespace Gridwise.Engine;

/// <summary>Listens to messages of Windows that the window library doesn't pass on.</summary>
[SupportedOSPlatform("windows")]
internal sealed unsafe partial class WindowsDesktop : IDisposable
{
    private const int WindowProcedure = -4;
    private const uint EndSession = 0x16;

    private readonly nint window;
    private readonly nint library;

    /// <summary>Windows calls it, so it must not be collected.</summary>
    private readonly Procedure procedure;

    /// <param name="end">Called when the player logs off or shuts the computer down. Windows may end the program as soon as this returns.</param>
    public WindowsDesktop(SDL_Window* window, Action end)
    {
        this.window = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0);
        procedure = (sender, message, detail, more) =>
        {
            if (message == EndSession && detail != 0)
                end();
            return CallWindowProc(library, sender, message, detail, more);
        };
        library = SetWindowLong(this.window, WindowProcedure, Marshal.GetFunctionPointerForDelegate(procedure));
    }

    private delegate nint Procedure(nint sender, uint message, nint detail, nint more);

    public void Dispose() => SetWindowLong(window, WindowProcedure, library);

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowLong(nint window, int which, nint value);

    [LibraryImport("user32", EntryPoint = "CallWindowProcW")]
    private static partial nint CallWindowProc(nint procedure, nint window, uint message, nint detail, nint more);
}
