using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Gridwise.Start;

/// <summary>Explains why the game can't start without the other files of the download. When a player opens it inside the ZIP file, Windows only unpacks the program.</summary>
internal static partial class LoneProgram
{
    /// <summary>Opens the message in front of other windows.</summary>
    private const uint InFront = 0x10000;

    public static bool LacksFiles => !Directory.Exists(Path.Combine(AppContext.BaseDirectory, "assets"));

    /// <summary>Uses a message box of Windows, as the library for the game's own windows is one of the missing files.</summary>
    [SupportedOSPlatform("windows")]
    public static void Explain() =>
        ShowMessage(
            0,
            "The other files of Gridwise are missing. If you have opened it inside the ZIP file, extract that first: right-click it and choose \"Extract All\". "
                + "Then start Gridwise from the new folder.",
            "Gridwise",
            InFront
        );

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int ShowMessage(nint owner, string text, string title, uint kind);
}
