using System.Runtime.Versioning;
using Microsoft.Win32;

namespace Gridwise.Start;

/// <summary>Windows has no installation that could tell it who opens the game's addresses, so the game does, each time it starts: it may have been moved.</summary>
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
