using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using Kelvar.Engine;
using SDL;
using SkiaSharp;

namespace Kelvar.Tests;

/// <summary>
/// The player at a window: mouse, wheel and keys, told to the stage the way the window system tells them. So a button also reports where
/// the mouse is, and a key that is held comes again and again.
/// </summary>
public sealed class Hands(Stage stage, TimeProvider clock)
{
    private const byte LeftButton = 1;
    private const int KeysInASecond = 30;
    private const float PauseBeforeRepeats = 0.5f;

    private readonly InputTranslator _input = new(stage.Input);
    private readonly long _start = clock.GetTimestamp();
    private Vector2 _mouse;

    /// <summary>In pixels. At first each covers one unit of the stage.</summary>
    public SKSizeI Window { get; set; } = new((int)StageSpace.Size.X, (int)StageSpace.Size.Y);

    /// <param name="place">In stage units about the middle, y upward.</param>
    public void MoveTo(Vector2 place)
    {
        _mouse = place;
        var at = Pixel;
        Tell(new SDL_Event { motion = new SDL_MouseMotionEvent { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = at.X, y = at.Y } });
    }

    public void PressButton() => TellButton(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN);

    public void ReleaseButton() => TellButton(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP);

    /// <summary>What follows isn't heard before the next frame is done, however long that takes.</summary>
    public void GoUnheard() => _input.EndLook(Now);

    /// <param name="steps">Upward and to the right positive.</param>
    public void TurnWheel(Vector2 steps) =>
        Tell(new SDL_Event { wheel = new SDL_MouseWheelEvent { type = SDL_EventType.SDL_EVENT_MOUSE_WHEEL, x = steps.X, y = steps.Y } });

    /// <param name="withAltGr">As Windows tells it: as Ctrl and Alt.</param>
    public void Press(Key key, bool withShift = false, bool isRepeat = false, bool withAltGr = false)
    {
        var (code, modifiers) = CodeOf(key);
        Tell(new SDL_Event
        {
            key = new SDL_KeyboardEvent
            {
                type = SDL_EventType.SDL_EVENT_KEY_DOWN,
                key = code,
                mod = modifiers | (withShift ? SDL_Keymod.SDL_KMOD_LSHIFT : 0) | (withAltGr ? SDL_Keymod.SDL_KMOD_LCTRL | SDL_Keymod.SDL_KMOD_RALT : 0),
                repeat = isRepeat,
            },
        });
    }

    /// <summary>Keeps a key down while time passes.</summary>
    /// <param name="run">Lets that many seconds pass.</param>
    public void Hold(Key key, float seconds, Action<float> run)
    {
        Press(key);
        run(Math.Min(seconds, PauseBeforeRepeats));
        for (var held = PauseBeforeRepeats; held < seconds; held += 1f / KeysInASecond)
        {
            Press(key, isRepeat: true);
            run(1f / KeysInASecond);
        }
    }

    public unsafe void Type(string text)
    {
        fixed (byte* bytes = Encoding.UTF8.GetBytes(text + '\0'))
        {
            Tell(new SDL_Event { text = new SDL_TextInputEvent { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = bytes } });
        }
    }

    /// <summary>The player turns to another window, or comes back to this one. What he does there is not told here.</summary>
    public void Turn(bool toThisWindow)
    {
        stage.ChangeFocus(toThisWindow);
        var what = toThisWindow ? SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED : SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST;
        Tell(new SDL_Event { window = new SDL_WindowEvent { type = what } });
    }

    private ulong Now => (ulong)clock.GetElapsedTime(_start).TotalNanoseconds;

    private Vector2 Pixel
    {
        get
        {
            var place = StageRenderer.Fit(Window.Width, Window.Height);
            return new Vector2(place.MidX, place.MidY) + (new Vector2(_mouse.X, -_mouse.Y) * (place.Height / StageSpace.Size.Y));
        }
    }

    private void TellButton(SDL_EventType what)
    {
        var at = Pixel;
        Tell(new SDL_Event
        {
            button = new SDL_MouseButtonEvent
            {
                type = what,
                timestamp = Now,
                button = LeftButton,
                x = at.X,
                y = at.Y,
            },
        });
    }

    private void Tell(SDL_Event happened) => _input.Take(happened, Window, density: 1);

    private static (SDL_Keycode Code, SDL_Keymod Modifiers) CodeOf(Key key) => key switch
    {
        Key.Left => (SDL_Keycode.SDLK_LEFT, default),
        Key.Right => (SDL_Keycode.SDLK_RIGHT, default),
        Key.Up => (SDL_Keycode.SDLK_UP, default),
        Key.Down => (SDL_Keycode.SDLK_DOWN, default),
        Key.Home => (SDL_Keycode.SDLK_HOME, default),
        Key.End => (SDL_Keycode.SDLK_END, default),
        Key.PageUp => (SDL_Keycode.SDLK_PAGEUP, default),
        Key.PageDown => (SDL_Keycode.SDLK_PAGEDOWN, default),
        Key.Backspace => (SDL_Keycode.SDLK_BACKSPACE, default),
        Key.Delete => (SDL_Keycode.SDLK_DELETE, default),
        Key.Enter => (SDL_Keycode.SDLK_RETURN, default),
        Key.Tab => (SDL_Keycode.SDLK_TAB, default),
        Key.SelectAll => (SDL_Keycode.SDLK_A, SDL_Keymod.SDL_KMOD_LCTRL),
        Key.Copy => (SDL_Keycode.SDLK_C, SDL_Keymod.SDL_KMOD_LCTRL),
        Key.Cut => (SDL_Keycode.SDLK_X, SDL_Keymod.SDL_KMOD_LCTRL),
        Key.Paste => (SDL_Keycode.SDLK_V, SDL_Keymod.SDL_KMOD_LCTRL),
        Key.Back => (SDL_Keycode.SDLK_ESCAPE, default),
        _ => throw new ArgumentOutOfRangeException(nameof(key)),
    };
}
