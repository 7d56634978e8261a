namespace Gridwise.Cloud;

/// <summary>The account screen. There are no accounts here, and nothing offers to open it.</summary>
public sealed class SignIn_Manager : Component
{
    public void Show(string? mode = null) { }
}
