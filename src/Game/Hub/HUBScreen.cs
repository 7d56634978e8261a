namespace Gridwise.Hub;

/// <summary>The home screen.</summary>
public sealed partial class HUBScreen : Component
{
    public void TasksChangedRemotely() { }
}
