using System.ComponentModel;
using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Gridwise.Platform.Desktop;

/// <summary>Notifications on Windows. Each one has its own icon in the notification area, which can still be clicked after the notification has
/// faded.</summary>
/// <param name="alarm">Starts the closed game at given times; null if that isn't wanted.</param>
/// <param name="warn">Called with error messages, from any thread.</param>
[SupportedOSPlatform("windows")]
public sealed unsafe partial class TrayNotifications(TaskSchedulerAlarm? alarm, Action<string> warn) : INotifications
{
    private const uint Close = 0x10;
    private const uint LeftButtonUp = 0x202;
    private const uint NotePressed = 0x405;
    private const uint FromTray = 0x8000;
    private const int WindowProcedure = -4;
    private const int ProgramIcon = 32512;
    private const int ShuttingDown = 0x2000;

    /// <summary>The operations on an icon, and flags for the fields in use.</summary>
    private const uint Add = 0;
    private const uint Modify = 1;
    private const uint Delete = 2;
    private const uint HasMessage = 1;
    private const uint HasIcon = 2;
    private const uint HasTip = 4;
    private const uint HasNote = 16;
    private const uint WithOwnLargeIcon = 4 | 32;

    /// <summary>Whether the taskbar exists. It doesn't until the desktop has started.</summary>
    public Task<bool> Available() => Task.FromResult(FindWindow("Shell_TrayWnd", null) != 0);

    public Task<bool> Show(string title, string text, CancellationToken end) =>
        Task.Factory.StartNew(() => ShowUntil(title, text, end), CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);

    /// <summary>Does nothing while Windows shuts down, as it then starts no other programs, and would show an error.</summary>
    public void Schedule(IReadOnlyList<DateTime> times)
    {
        if (GetSystemMetrics(ShuttingDown) == 0)
            alarm?.Set(times, warn);
    }

    /// <summary>Creates an invisible window that receives the icon's messages, and runs its message loop on this thread.</summary>
    private bool ShowUntil(string title, string text, CancellationToken end)
    {
        var window = CreateWindow(0, "STATIC", "Gridwise", 0, 0, 0, 0, 0, 0, 0, 0, 0);
        SetWindowLong(window, WindowProcedure, (nint)(delegate* unmanaged<nint, uint, nint, nint, nint>)&HandleMessage);
        var icon = LoadIcon(GetModuleHandle(null), ProgramIcon);
        var entry = new TrayIcon
        {
            Size = (uint)sizeof(TrayIcon),
            Window = window,
            Fields = HasMessage | HasIcon | HasTip,
            Message = FromTray,
            Icon = icon != 0 ? icon : LoadIcon(0, ProgramIcon),
            NoteStyle = WithOwnLargeIcon,
        };
        entry.NoteIcon = entry.Icon;
        Write(title, new Span<char>(entry.Tip, TrayIcon.TipLength));
        Write(title, new Span<char>(entry.NoteTitle, TrayIcon.TitleLength));
        Write(text, new Span<char>(entry.Note, TrayIcon.NoteLength));
        try
        {
            if (!ChangeTray(Add, &entry))
            {
                warn($"Windows shows no reminders: {new Win32Exception().Message}");
                return false;
            }
            entry.Fields = HasNote;
            ChangeTray(Modify, &entry);
            using var closing = end.Register(() => PostMessage(window, Close, 0, 0));
            Message message;
            while (GetMessage(&message, 0, 0, 0) > 0)
                DispatchMessage(&message);
            return message.Detail != 0;
        }
        finally
        {
            ChangeTray(Delete, &entry);
            DestroyWindow(window);
        }
    }

    /// <summary>The window procedure. Ends the message loop with 1 if the notification was clicked, with 0 if it was closed.</summary>
    [UnmanagedCallersOnly]
    private static nint HandleMessage(nint window, uint message, nint detail, nint more)
    {
        if (message == Close)
            PostQuitMessage(0);
        else if (message == FromTray && more is (nint)NotePressed or (nint)LeftButtonUp)
            PostQuitMessage(1);
        else
            return DefWindowProc(window, message, detail, more);
        return 0;
    }

    /// <summary>Copies a text into a fixed buffer. Longer texts are cut off, and the last character stays zero.</summary>
    private static void Write(string text, Span<char> place) => text.AsSpan(0, Math.Min(text.Length, place.Length - 1)).CopyTo(place);

    /// <summary>The Windows structure NOTIFYICONDATAW.</summary>
    [StructLayout(LayoutKind.Sequential, CharSet = CharSet.Unicode)]
    private struct TrayIcon
    {
        public const int TipLength = 128;
        public const int NoteLength = 256;
        public const int TitleLength = 64;

        public uint Size;
        public nint Window;
        public uint Number;
        public uint Fields;
        public uint Message;
        public nint Icon;
        public fixed char Tip[TipLength];
        public uint State;
        public uint StateMask;
        public fixed char Note[NoteLength];
        public uint Version;
        public fixed char NoteTitle[TitleLength];
        public uint NoteStyle;
        public Guid Guid;
        public nint NoteIcon;
    }

    /// <summary>The Windows structure MSG.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Message
    {
        public nint Window;
        public uint Number;
        public nint Detail;
        public nint More;
        public uint Time;
        public int X;
        public int Y;
    }

    [LibraryImport("shell32", EntryPoint = "Shell_NotifyIconW", SetLastError = true)]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool ChangeTray(uint what, TrayIcon* icon);

    [LibraryImport("user32")]
    private static partial int GetSystemMetrics(int which);

    [LibraryImport("user32", EntryPoint = "FindWindowW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial nint FindWindow(string kind, string? title);

    [LibraryImport("user32", EntryPoint = "CreateWindowExW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial nint CreateWindow(
        uint extras,
        string kind,
        string title,
        uint style,
        int x,
        int y,
        int width,
        int height,
        nint parent,
        nint menu,
        nint module,
        nint detail
    );

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowLong(nint window, int which, nint value);

    [LibraryImport("user32", EntryPoint = "DefWindowProcW")]
    private static partial nint DefWindowProc(nint window, uint message, nint detail, nint more);

    [LibraryImport("user32", EntryPoint = "DestroyWindow")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool DestroyWindow(nint window);

    [LibraryImport("user32", EntryPoint = "GetMessageW")]
    private static partial int GetMessage(Message* message, nint window, uint first, uint last);

    [LibraryImport("user32", EntryPoint = "DispatchMessageW")]
    private static partial nint DispatchMessage(Message* message);

    [LibraryImport("user32", EntryPoint = "PostMessageW")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool PostMessage(nint window, uint message, nint detail, nint more);

    [LibraryImport("user32", EntryPoint = "PostQuitMessage")]
    private static partial void PostQuitMessage(int result);

    [LibraryImport("user32", EntryPoint = "LoadIconW")]
    private static partial nint LoadIcon(nint module, nint number);

    [LibraryImport("kernel32", EntryPoint = "GetModuleHandleW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial nint GetModuleHandle(string? name);
}
