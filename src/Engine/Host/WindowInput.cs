using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Gridwise.Engine;

/// <summary>Converts the window's events to the world's input.</summary>
internal sealed unsafe class WindowInput(World world, SDL_Window* window, WindowPicture picture)
{
    private readonly List<SDL_FingerID> fingers = [];

    /// <summary>When a Mac's touchpad was last used to scroll.</summary>
    private ulong swipedAt;

    public void Take(in SDL_Event happening)
    {
        var input = world.Input;
        switch (happening.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                input.PointerMoved(picture.ToCanvas(happening.motion.x, happening.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
                if (ButtonFor(happening.button.Button) is { } pressed)
                    input.PointerPressed(picture.ToCanvas(happening.button.x, happening.button.y), pressed, clickCount: happening.button.clicks);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                if (ButtonFor(happening.button.Button) is { } released)
                    input.PointerReleased(picture.ToCanvas(happening.button.x, happening.button.y), released);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                input.Wheel(picture.ToCanvas(happening.wheel.mouse_x, happening.wheel.mouse_y), StepsOf(happening.wheel));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE or SDL_EventType.SDL_EVENT_PEN_PROXIMITY_OUT:
                LeaveMouse();
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN
            or SDL_EventType.SDL_EVENT_FINGER_MOTION
            or SDL_EventType.SDL_EVENT_FINGER_UP
            or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                TakeFinger(happening.Type, happening.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                TakeKey(happening.key);
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                if (KeyFor(happening.key, out _) is not Key.None and var up)
                    input.KeyReleased(up);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                if (Marshal.PtrToStringUTF8((nint)happening.text.text) is { Length: > 0 } text)
                    input.TextTyped(text);
                break;
        }
    }

    /// <summary>Passes on a key. While no field is open, the system sends no text, so letters and digits also count as typed here.</summary>
    private void TakeKey(in SDL_KeyboardEvent key)
    {
        const SDL_Keymod Commands = SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_ALT | SDL_Keymod.SDL_KMOD_GUI;
        var pressed = KeyFor(key, out var usesShift);
        if (pressed != Key.None)
            world.Input.KeyPressed(pressed, key.repeat, usesShift);
        if (SDL_TextInputActive(window) || (key.mod & Commands) != 0)
            return;
        if (pressed is >= Key.D0 and <= Key.D9)
            world.Input.TextTyped($"{pressed - Key.D0}");
        else if ((uint)key.key <= char.MaxValue && char.IsLetter((char)key.key))
            world.Input.TextTyped($"{(char)key.key}");
    }

    /// <summary>Converts a wheel's steps. For the same way, a Mac's touchpad sends several times as many as a mouse.
    /// It can be told by fractions of steps, as a mouse only sends whole ones.</summary>
    private Vector2 StepsOf(in SDL_MouseWheelEvent wheel)
    {
        const ulong SwipePause = 100_000_000;
        var steps = new Vector2(wheel.x, wheel.y);
        if (!OperatingSystem.IsMacOS())
            return steps;
        if (steps != Vector2.Round(steps))
            swipedAt = wheel.timestamp;
        return wheel.timestamp - swipedAt < SwipePause ? steps / 4 : steps;
    }

    /// <summary>Takes the mouse or pen off the picture, so that nothing stays highlighted there.
    /// A drag continues outside the window, so this does nothing while a button is pressed.</summary>
    private void LeaveMouse()
    {
        if (SDL_GetMouseState(null, null) == 0)
            world.Input.PointerLost();
    }

    private void TakeFinger(SDL_EventType type, in SDL_TouchFingerEvent finger)
    {
        int width;
        int height;
        SDL_GetWindowSize(window, &width, &height);
        var position = picture.ToCanvas(finger.x * width, finger.y * height);
        // Fingers are numbered from 1; 0 is the mouse.
        var place = fingers.IndexOf(finger.fingerID);
        if (place < 0)
        {
            if (type != SDL_EventType.SDL_EVENT_FINGER_DOWN)
                return;
            place = fingers.IndexOf(default);
            if (place < 0)
            {
                place = fingers.Count;
                fingers.Add(default);
            }
            fingers[place] = finger.fingerID;
        }
        var id = place + 1;
        switch (type)
        {
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                LeaveMouse();
                world.Input.PointerPressed(position, id: id);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                world.Input.PointerMoved(position, id);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                world.Input.PointerReleased(position, id: id);
                fingers[place] = default;
                break;
            default:
                world.Input.PointerLost(id);
                fingers[place] = default;
                break;
        }
    }

    private static PointerButton? ButtonFor(SDLButton button) =>
        button switch
        {
            SDLButton.SDL_BUTTON_LEFT => PointerButton.Left,
            SDLButton.SDL_BUTTON_RIGHT => PointerButton.Right,
            SDLButton.SDL_BUTTON_MIDDLE => PointerButton.Middle,
            _ => null,
        };

    /// <summary>The key, and whether its digit needs Shift. On a French keyboard, the keys above the letters are only digits with Shift,
    /// and on a Lithuanian one with AltGr. The game takes them for digits in any case, as it needs none of their other characters.</summary>
    private static Key KeyFor(in SDL_KeyboardEvent key, out bool usesShift)
    {
        usesShift = false;
        if (key.scancode is < SDL_Scancode.SDL_SCANCODE_1 or > SDL_Scancode.SDL_SCANCODE_0 || IsDigit(With(key, SDL_Keymod.SDL_KMOD_NONE)))
            return KeyFor(key.key);
        var shifted = With(key, SDL_Keymod.SDL_KMOD_SHIFT);
        usesShift = IsDigit(shifted);
        var other = usesShift ? shifted : With(key, SDL_Keymod.SDL_KMOD_MODE);
        return KeyFor(IsDigit(other) ? other : key.key);

        static SDL_Keycode With(in SDL_KeyboardEvent key, SDL_Keymod held) => SDL_GetKeyFromScancode(key.scancode, held, false);
        static bool IsDigit(SDL_Keycode code) => code is >= SDL_Keycode.SDLK_0 and <= SDL_Keycode.SDLK_9;
    }

    private static Key KeyFor(SDL_Keycode code) =>
        code switch
        {
            >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => Key.A + (int)(code - SDL_Keycode.SDLK_A),
            >= SDL_Keycode.SDLK_0 and <= SDL_Keycode.SDLK_9 => Key.D0 + (int)(code - SDL_Keycode.SDLK_0),
            >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12 => Key.F1 + (int)(code - SDL_Keycode.SDLK_F1),
            // The codes of the number pad run from 1 to 9, followed by 0.
            >= SDL_Keycode.SDLK_KP_1 and <= SDL_Keycode.SDLK_KP_9 => Key.D1 + (int)(code - SDL_Keycode.SDLK_KP_1),
            SDL_Keycode.SDLK_KP_0 => Key.D0,
            SDL_Keycode.SDLK_LEFT => Key.Left,
            SDL_Keycode.SDLK_RIGHT => Key.Right,
            SDL_Keycode.SDLK_UP => Key.Up,
            SDL_Keycode.SDLK_DOWN => Key.Down,
            SDL_Keycode.SDLK_HOME => Key.Home,
            SDL_Keycode.SDLK_END => Key.End,
            SDL_Keycode.SDLK_PAGEUP => Key.PageUp,
            SDL_Keycode.SDLK_PAGEDOWN => Key.PageDown,
            SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => Key.Enter,
            SDL_Keycode.SDLK_ESCAPE or SDL_Keycode.SDLK_AC_BACK => Key.Escape,
            SDL_Keycode.SDLK_TAB or SDL_Keycode.SDLK_LEFT_TAB => Key.Tab,
            SDL_Keycode.SDLK_SPACE => Key.Space,
            SDL_Keycode.SDLK_BACKSPACE => Key.Backspace,
            SDL_Keycode.SDLK_DELETE => Key.Delete,
            SDL_Keycode.SDLK_INSERT => Key.Insert,
            SDL_Keycode.SDLK_MINUS or SDL_Keycode.SDLK_KP_MINUS => Key.Minus,
            SDL_Keycode.SDLK_EQUALS => Key.Equals,
            SDL_Keycode.SDLK_COMMA => Key.Comma,
            SDL_Keycode.SDLK_PERIOD => Key.Period,
            SDL_Keycode.SDLK_SLASH or SDL_Keycode.SDLK_KP_DIVIDE => Key.Slash,
            SDL_Keycode.SDLK_GRAVE => Key.Backquote,
            SDL_Keycode.SDLK_LSHIFT or SDL_Keycode.SDLK_RSHIFT => Key.Shift,
            SDL_Keycode.SDLK_LCTRL or SDL_Keycode.SDLK_RCTRL => Key.Control,
            SDL_Keycode.SDLK_LALT or SDL_Keycode.SDLK_RALT => Key.Alt,
            SDL_Keycode.SDLK_LGUI or SDL_Keycode.SDLK_RGUI => Key.Super,
            _ => Key.None,
        };
}
