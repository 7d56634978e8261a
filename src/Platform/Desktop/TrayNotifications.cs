using System.ComponentModel;
using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Gridwise.Platform.Desktop;

/// <summary>Notes on Windows: each comes from an icon of its own in the tray, which can be pressed once the note has faded.</summary>
/// <param name="alarm">Wakes the closed game; null where nothing shall.</param>
/// <param name="warn">Hears what went wrong. Any thread may call it.</param>
[SupportedOSPlatform("windows")]
public sealed unsafe partial class TrayNotifications(TaskSchedulerAlarm? alarm, Action<string> warn) : INotifications
{
    private const uint Close = 0x10, LeftButtonUp = 0x202, NotePressed = 0x405, FromTray = 0x8000;
    private const int WindowProcedure = -4, ProgramIcon = 32512;

    /// <summary>What is done with an icon, and which of its fields count.</summary>
    private const uint Add = 0, Modify = 1, Delete = 2, HasMessage = 1, HasIcon = 2, HasTip = 4, HasNote = 16, WithOwnLargeIcon = 4 | 32;

    /// <summary>There is none until the player's desktop has started.</summary>
    public Task<bool> Available() => Task.FromResult(FindWindow("Shell_TrayWnd", null) != 0);

    public Task<bool> Show(string title, string text, CancellationToken end) =>
        Task.Factory.StartNew(() => ShowUntil(title, text, end), CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);

    public void Schedule(IReadOnlyList<DateTime> times) => alarm?.Set(times, warn);

    /// <summary>The tray answers to a window. This one is never seen, and belongs to the thread that waits here.</summary>
    private bool ShowUntil(string title, string text, CancellationToken end)
    {
        var window = CreateWindow(0, "STATIC", "Gridwise", 0, 0, 0, 0, 0, 0, 0, 0, 0);
        SetWindowLong(window, WindowProcedure, (nint)(delegate* unmanaged<nint, uint, nint, nint, nint>)&Hear);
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
            while (GetMessage(&message, 0, 0, 0) > 0) DispatchMessage(&message);
            return message.Detail != 0;
        }
        finally
        {
            ChangeTray(Delete, &entry);
            DestroyWindow(window);
        }
    }

    /// <summary>Ends the wait above, and says whether it was by a press.</summary>
    [UnmanagedCallersOnly]
    private static nint Hear(nint window, uint message, nint detail, nint more)
    {
        if (message == Close) PostQuitMessage(0);
        else if (message == FromTray && more is (nint)NotePressed or (nint)LeftButtonUp) PostQuitMessage(1);
        else return DefWindowProc(window, message, detail, more);
        return 0;
    }

    /// <summary>What is too long loses its end; the last letter has to stay zero.</summary>
    private static void Write(string text, Span<char> place) => text.AsSpan(0, Math.Min(text.Length, place.Length - 1)).CopyTo(place);

    /// <summary>NOTIFYICONDATAW.</summary>
    [StructLayout(LayoutKind.Sequential, CharSet = CharSet.Unicode)]
    private struct TrayIcon
    {
        public const int TipLength = 128, NoteLength = 256, TitleLength = 64;

        public uint Size;
        public nint Window;
        public uint Number, Fields, Message;
        public nint Icon;
        public fixed char Tip[TipLength];
        public uint State, StateMask;
        public fixed char Note[NoteLength];
        public uint Version;
        public fixed char NoteTitle[TitleLength];
        public uint NoteStyle;
        public Guid Guid;
        public nint NoteIcon;
    }

    /// <summary>MSG.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Message
    {
        public nint Window;
        public uint Number;
        public nint Detail, More;
        public uint Time;
        public int X, Y;
    }

    [LibraryImport("shell32", EntryPoint = "Shell_NotifyIconW", SetLastError = true)]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool ChangeTray(uint what, TrayIcon* icon);

    [LibraryImport("user32", EntryPoint = "FindWindowW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial nint FindWindow(string kind, string? title);

    [LibraryImport("user32", EntryPoint = "CreateWindowExW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial nint CreateWindow(uint extras, string kind, string title, uint style, int x, int y, int width, int height, nint parent, nint menu, nint module, nint detail);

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
