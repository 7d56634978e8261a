namespace Gridwise.AppFrame;

/// <summary>The splash, which says what the start-up is doing.</summary>
public sealed class Boot : Component
{
    public void Say(string text) { }

    public void Remove() => Node.Destroy();
}
