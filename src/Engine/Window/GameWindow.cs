using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelvar.Engine;

/// <summary>The program's window: resizable, drawn by the graphics card where there is one and by the processor elsewhere.</summary>
public sealed unsafe class GameWindow : IDisposable
{
    private readonly SDL_Window* _window;
    private readonly WindowSurface _surface;

    public GameWindow(string title, int width, int height, bool software = false)
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
        {
            throw new UserErrorException($"No window can be opened here ({SDL_GetError()}). Start from a desktop session, or under xvfb-run.");
        }

        GlSurface.RequestFormat();
        _window = software ? null : Create(title, width, height, SDL_WindowFlags.SDL_WINDOW_OPENGL);
        if (_window is not null && GlSurface.TryCreate(_window) is { } gl)
        {
            _surface = gl;
        }
        else
        {
            SDL_DestroyWindow(_window);
            _window = Create(title, width, height, 0);
            _surface = _window is not null
                ? new MemorySurface(_window)
                : throw new UserErrorException($"No window can be opened here ({SDL_GetError()}).");
        }

        Log.Info($"The window is drawn by {_surface.Description}.");
    }

    public GRContext? Graphics => _surface.Graphics;

    /// <summary>Width and height in pixels of the screen.</summary>
    public SKSizeI PixelSize
    {
        get
        {
            int width, height;
            SDL_GetWindowSizeInPixels(_window, &width, &height);
            return new SKSizeI(Math.Max(1, width), Math.Max(1, height));
        }
    }

    /// <summary>How many pictures a second the screen shows.</summary>
    public float RefreshRate
    {
        get
        {
            var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(_window));
            return mode is not null && mode->refresh_rate > 0 ? mode->refresh_rate : 60;
        }
    }

    /// <summary>How many pixels there are for a unit of the pointer's place.</summary>
    public float PixelDensity => SDL_GetWindowPixelDensity(_window);

    /// <summary>Whether typed text is wanted. Screen keyboards and input methods stay away until then.</summary>
    public bool TakesText
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                _ = value ? SDL_StartTextInput(_window) : SDL_StopTextInput(_window);
            }
        }
    }

    public SKSurface BeginDraw()
    {
        var size = PixelSize;
        return _surface.Begin(size.Width, size.Height);
    }

    public void Present() => _surface.Present();

    public void Dispose()
    {
        _surface.Dispose();
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    private static SDL_Window* Create(string title, int width, int height, SDL_WindowFlags kind) =>
        SDL_CreateWindow(title, width, height, kind | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY);
}
