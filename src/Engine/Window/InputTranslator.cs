using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Turns the window system's events into those of the stage.</summary>
internal sealed unsafe class InputTranslator(InputQueue input)
{
    private const byte LeftButton = 1;
    private const byte RightButton = 3;
    private const byte BackButton = 4;
    private const SDL_Keymod Command = SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_GUI;
    private const SDL_Keymod Letters = SDL_Keymod.SDL_KMOD_ALT | SDL_Keymod.SDL_KMOD_MODE;
    private const ulong EchoNanoseconds = 15_000_000;
    private const ulong DoubleClickNanoseconds = 300_000_000;

    private ulong _releasedAt;
    private Vector2 _releasedPlace;
    private ulong _lookedAt = ulong.MaxValue;

    /// <summary>Takes over one event. Places are counted in the window's own units, of which one may have several pixels.</summary>
    public void Take(SDL_Event happened, SKSizeI window, float density)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                MoveTo(happened.motion.x, happened.motion.y, window, density);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when happened.button.button == LeftButton && !IsEcho(happened.button):
                MoveTo(happened.button.x, happened.button.y, window, density);
                input.PressPointer(IsWithin(DoubleClickNanoseconds, Math.Min(happened.button.timestamp, _lookedAt)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when happened.button.button == BackButton:
                input.PressKey(Key.Back);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when happened.button.button == LeftButton:
                MoveTo(happened.button.x, happened.button.y, window, density);
                input.ReleasePointer();
                (_releasedAt, _releasedPlace) = (happened.button.timestamp, PlaceOf(happened.button));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when happened.button.button == RightButton:
                input.HoldSecondButton(happened.Type == SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                input.GiveUpPointer();
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION:
                input.PutFinger((long)happened.tfinger.fingerID, StageRenderer.PointAt(
                    happened.tfinger.x * window.Width, happened.tfinger.y * window.Height, window.Width, window.Height));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                input.LiftFinger((long)happened.tfinger.fingerID);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                input.TurnWheel(new Vector2(happened.wheel.x, happened.wheel.y));
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when KeyOf(happened.key.key, happened.key.mod) is { } key && !(happened.key.repeat && ActsOnce(key)):
                input.PressKey(key, (happened.key.mod & SDL_Keymod.SDL_KMOD_SHIFT) != 0);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                input.TypeText(Text(happened.text.text));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                input.ComposeText(Text(happened.edit.text));
                break;
        }
    }

    /// <summary>
    /// Everything up to now has been taken. Some window systems tell the time of an event only as it is taken: one that had to wait for a slow
    /// frame may have happened at any time since.
    /// </summary>
    public void EndLook(ulong now) => _lookedAt = now;

    /// <summary>
    /// Under a window manager that looks at clicks first, a very short one arrives twice. No finger is that fast, but clicks that had to wait for
    /// a slow frame seem so.
    /// </summary>
    private bool IsEcho(SDL_MouseButtonEvent press) => IsWithin(EchoNanoseconds, press.timestamp) && PlaceOf(press) == _releasedPlace;

    private static Vector2 PlaceOf(SDL_MouseButtonEvent button) => new(button.x, button.y);

    private bool IsWithin(ulong nanoseconds, ulong pressedAt) => _releasedAt > 0 && pressedAt < _releasedAt + nanoseconds;

    /// <summary>A key that is held moves on through a text or a list, but it leaves one screen and accepts one thing.</summary>
    private static bool ActsOnce(Key key) => key is Key.Back or Key.Enter;

    private void MoveTo(float x, float y, SKSizeI window, float density) =>
        input.MovePointer(StageRenderer.PointAt(x * density, y * density, window.Width, window.Height));

    private static string Text(byte* text) => Marshal.PtrToStringUTF8((nint)text) ?? "";

    /// <summary>On Windows AltGr also counts as Ctrl, and writes letters: a Polish "ą" is no wish to select everything.</summary>
    private static bool IsCommand(SDL_Keymod modifiers) => (modifiers & Command) != 0 && (modifiers & Letters) == 0;

    private static Key? KeyOf(SDL_Keycode key, SDL_Keymod modifiers) => key switch
    {
        SDL_Keycode.SDLK_LEFT => Key.Left,
        SDL_Keycode.SDLK_RIGHT => Key.Right,
        SDL_Keycode.SDLK_UP => Key.Up,
        SDL_Keycode.SDLK_DOWN => Key.Down,
        SDL_Keycode.SDLK_HOME => Key.Home,
        SDL_Keycode.SDLK_END => Key.End,
        SDL_Keycode.SDLK_PAGEUP => Key.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => Key.PageDown,
        SDL_Keycode.SDLK_BACKSPACE => Key.Backspace,
        SDL_Keycode.SDLK_DELETE => Key.Delete,
        SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => Key.Enter,
        SDL_Keycode.SDLK_TAB => Key.Tab,
        SDL_Keycode.SDLK_ESCAPE or SDL_Keycode.SDLK_AC_BACK => Key.Back,
        SDL_Keycode.SDLK_A when IsCommand(modifiers) => Key.SelectAll,
        SDL_Keycode.SDLK_C when IsCommand(modifiers) => Key.Copy,
        SDL_Keycode.SDLK_X when IsCommand(modifiers) => Key.Cut,
        SDL_Keycode.SDLK_V when IsCommand(modifiers) => Key.Paste,
        _ => null,
    };
}
