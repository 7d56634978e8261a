using Gridwise.Engine.Testing;
using SDL;

namespace Gridwise.Engine.Tests;

public sealed class WindowInputTests
{
    [Theory]
    [InlineData("two clicks after a long frame, which have the same time", 40, 0)]
    [InlineData("a double click", 0, 100)]
    public unsafe void Each_click_counts_once(string what, int away, int milliseconds)
    {
        using var driver = new Driver();
        var counted = 0;
        using var picture = new WindowPicture(driver.World, null);
        var input = new WindowInput(driver.World, null, picture);
        for (var click = 0; click < 2; click++)
            foreach (var type in new[] { SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP })
            {
                var happening = new SDL_Event
                {
                    button = new()
                    {
                        type = type,
                        timestamp = (ulong)(1000 + click * milliseconds) * 1_000_000,
                        button = (byte)SDLButton.SDL_BUTTON_LEFT,
                        clicks = 1,
                        x = 100 + click * away,
                        y = 100,
                    },
                };
                input.Take(happening);
                driver.Step();
                if (driver.World.Input.Mouse.WasPressed)
                    counted++;
            }
        Assert.Equal((what, 2), (what, counted));
    }

    /// <summary>Otherwise, a button would stay highlighted where the mouse or pen was.</summary>
    [Theory]
    [InlineData(SDL_EventType.SDL_EVENT_FINGER_DOWN)]
    [InlineData(SDL_EventType.SDL_EVENT_PEN_PROXIMITY_OUT)]
    public unsafe void The_mouse_leaves_the_picture_when_a_finger_comes_or_a_pen_goes(SDL_EventType next)
    {
        using var driver = new Driver();
        using var picture = new WindowPicture(driver.World, null);
        var input = new WindowInput(driver.World, null, picture);
        foreach (var type in new[] { SDL_EventType.SDL_EVENT_MOUSE_MOTION, next })
        {
            input.Take(new SDL_Event { type = (uint)type });
            driver.Step();
            Assert.Equal(type != next, driver.World.Input.Mouse.Inside);
        }
    }

    /// <summary>The system only sends text for fields, as an input method would keep the keys otherwise.</summary>
    [Fact]
    public unsafe void Keys_write_on_a_board_without_the_system()
    {
        using var driver = new Driver();
        using var picture = new WindowPicture(driver.World, null);
        var input = new WindowInput(driver.World, null, picture);
        foreach (var code in (ReadOnlySpan<SDL_Keycode>)[SDL_Keycode.SDLK_Q, SDL_Keycode.SDLK_KP_7, SDL_Keycode.SDLK_F8, (SDL_Keycode)'ı'])
            Press(new() { key = code });
        Press(new() { key = SDL_Keycode.SDLK_Z, mod = SDL_Keymod.SDL_KMOD_LCTRL });
        driver.Step();
        Assert.Equal("q7i", driver.World.Input.Typed);

        void Press(SDL_KeyboardEvent key)
        {
            key.type = SDL_EventType.SDL_EVENT_KEY_DOWN;
            input.Take(new SDL_Event { key = key });
        }
    }
}
