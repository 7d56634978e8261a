namespace Gridwise.Engine;

/// <summary>Registers the pages that every game has.</summary>
internal static class StockPages
{
    public static void Register(World world, DeveloperLayer panel)
    {
        if (!DeveloperLayer.Included)
            return;
        panel.Add("Engine", new EngineControlPanel(world).Draw, DeveloperLayer.Common);
        panel.Page = "Engine";
        panel.Add("Log", new DebugLogControlPanel(world).Draw, DeveloperLayer.Common);
        panel.Add("Device", new DeviceControlPanel(world).Draw, DeveloperLayer.Common);
        panel.Add("Application", new ApplicationControlPanel(world).Draw, DeveloperLayer.Common);
        panel.Add("System", new SystemInfoControlPanel().Draw, DeveloperLayer.Common);
        panel.Add("Web request", new WebRequestControlPanel(world).Draw, DeveloperLayer.Common);
        var files = new PersistentDataControlPanel(world);
        panel.Add("Files", files.Draw, DeveloperLayer.Common, files.OnEvent);
    }
}
