using System.Runtime.Versioning;
using Microsoft.Win32;

namespace Gridwise.Start;

/// <summary>Registers the program for the game's addresses on Windows.
/// That is done at each start, as there is no installer, and the program may have been moved.</summary>
internal static class WindowsAddresses
{
    [SupportedOSPlatform("windows")]
    public static void Claim()
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Gridwise.exe");
        using var addresses = Registry.CurrentUser.CreateSubKey(@"Software\Classes\qvxl");
        addresses.SetValue("", "Gridwise");
        addresses.SetValue("URL Protocol", "");
        using var icon = addresses.CreateSubKey("DefaultIcon");
        icon.SetValue("", $"\"{program}\",0");
        using var command = addresses.CreateSubKey(@"shell\open\command");
        command.SetValue("", $"\"{program}\" --link \"%1\"");
    }
}
