namespace Gridwise.AppFrame;

/// <summary>Escape goes one step back, in whatever way the topmost layer defines.</summary>
public sealed class AndroidBack : Component
{
    protected override void OnFrame()
    {
        if (World.Input.WasPressed(Key.Escape)) Layers.Top?.GoBack();
    }
}
