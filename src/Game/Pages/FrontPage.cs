namespace Gridwise.Pages;

/// <summary>The banner that announces today's page on the first visit. A click anywhere closes it, and still has its normal effect.</summary>
public sealed class FrontPage : Toast
{
    protected override void OnFrame()
    {
        if (World.Input.Pointers.Any(static pointer => pointer.WasPressed) || World.Input.WasPressed(Key.Enter) || World.Input.WasPressed(Key.Space))
            Hide();
    }
}
