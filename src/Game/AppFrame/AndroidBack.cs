namespace Gridwise.AppFrame;

/// <summary>Handles the Escape key: goes one step back, as defined by the topmost layer.</summary>
public sealed class AndroidBack : Component
{
    protected override void OnFrame()
    {
        if (World.Input.WasPressed(Key.Escape))
            Layers.Top?.GoBack();
    }
}
