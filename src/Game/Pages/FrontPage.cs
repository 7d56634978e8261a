namespace Gridwise.Pages;

/// <summary>Announces today's page on the first visit. Any press takes it away, and still does what it was meant for.</summary>
public sealed class FrontPage : PassingNotice
{
    protected override void OnFrame()
    {
        if (World.Input.Pointers.Any(static pointer => pointer.WasPressed) || World.Input.WasPressed(Key.Enter) || World.Input.WasPressed(Key.Space)) Hide();
    }
}
