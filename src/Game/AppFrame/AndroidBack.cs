namespace Gridwise.AppFrame;

/// <summary>Escape goes one step back: what lies in front knows how.</summary>
public sealed class AndroidBack : Component
{
    protected override void OnFrame()
    {
        if (World.Input.WasPressed(Key.Escape)) Layers.Top?.GoBack();
    }
}
