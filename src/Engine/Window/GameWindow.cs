using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelvar.Engine;

/// <summary>The program's window: resizable, drawn by the graphics card where there is one and by the processor elsewhere.</summary>
public sealed unsafe class GameWindow : IDisposable
{
    private const int IconSize = 128;

    /// <summary>The share of the usable screen that a new window takes at most; its frame needs the rest.</summary>
    private const float LargestShare = 0.92f;

    private static readonly SKSizeI LeastSize = new(270, 480);

    private readonly SDL_Window* _window;
    private readonly WindowSurface _surface;
    private bool _hasPicture;

    /// <summary>Opens smaller, in the same shape, where the screen has no room.</summary>
    public GameWindow(string title, int width, int height, DrawnBy drawnBy = DrawnBy.TheFastest)
    {
        SDL_SetAppMetadata(title, (string?)null, title.ToLowerInvariant());
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null or "")
        {
            // Trying Wayland in vain prints an error.
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11");
        }

        // Or the library would end the program with its window, whatever the player answers.
        SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
        if (!OperatingSystem.IsMacOS())
        {
            // The click with which the player comes back to the window also hits what he clicks on, except on a Mac, where no program does so.
            SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        }

        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
        {
            throw new UserErrorException($"No window can be opened here ({SDL_GetError()}). Start from a desktop session, or under xvfb-run.");
        }

        // Whether the screen sleeps is the system's setting. The window library would keep it awake.
        SDL_EnableScreenSaver();
        if (SDL_GetCurrentVideoDriver() == "x11")
        {
            // Or the window library would show the processor's pictures through OpenGL, also where that is only imitated.
            SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        }

        var scale = ScaleOfScreen();
        (width, height) = FitOnScreen(width * scale, height * scale);
        GlSurface.RequestFormat();
        var triesOpenGl = drawnBy == DrawnBy.OpenGl || (drawnBy == DrawnBy.TheFastest && GlSurface.MayHaveCard);
        _window = triesOpenGl ? Create(title, width, height, SDL_WindowFlags.SDL_WINDOW_OPENGL) : null;
        if (_window is not null && GlSurface.TryCreate(_window, takesImitation: drawnBy == DrawnBy.OpenGl) is { } gl)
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

        (Clipboard.Read, Clipboard.Write) = (static () => SDL_GetClipboardText() ?? "", static text => SDL_SetClipboardText(text));
        SDL_SetWindowMinimumSize(_window, Math.Min(width, LeastSize.Width), Math.Min(height, LeastSize.Height));
        Log.Info($"The window is drawn by {_surface.Description}.");
    }

    public GRContext? Graphics => _surface.Graphics;

    /// <summary>False while it is minimised or otherwise out of sight. Before its first picture it counts as seen, for it only waits for that.</summary>
    public bool IsSeen => !_hasPicture ||
        (SDL_GetWindowFlags(_window) & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN | SDL_WindowFlags.SDL_WINDOW_OCCLUDED)) == 0;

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

    public void SetIcon(Sprite icon)
    {
        using var steps = icon.Read?.Invoke() is { } recording ? Recording.ReadSteps(recording) : null;
        if (steps == null)
        {
            return;
        }

        using var picture = new SKBitmap(new SKImageInfo(IconSize, IconSize, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using var canvas = new SKCanvas(picture);
        canvas.Clear();
        canvas.Scale(IconSize / icon.Size.X);
        canvas.DrawPicture(steps);
        var surface = SDL_CreateSurfaceFrom(IconSize, IconSize, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, picture.GetPixels(), picture.RowBytes);
        SDL_SetWindowIcon(_window, surface);
        SDL_DestroySurface(surface);
    }

    public SKSurface BeginDraw()
    {
        var size = PixelSize;
        return _surface.Begin(size.Width, size.Height);
    }

    /// <summary>The window appears with its first picture, not as a black hole.</summary>
    public void Present()
    {
        if (!_hasPicture)
        {
            _hasPicture = true;
            SDL_ShowWindow(_window);
        }

        _surface.Present();
    }

    public void Dispose()
    {
        _surface.Dispose();
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    /// <summary>How much larger than elsewhere the player wants things, as far as the window system doesn't see to it by itself.</summary>
    private static float ScaleOfScreen()
    {
        var screen = SDL_GetPrimaryDisplay();
        var mode = SDL_GetDesktopDisplayMode(screen);
        return MathF.Max(1, SDL_GetDisplayContentScale(screen) / (mode is not null && mode->pixel_density > 0 ? mode->pixel_density : 1));
    }

    private static (int Width, int Height) FitOnScreen(float width, float height)
    {
        SDL_Rect usable;
        var scale = SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &usable)
            ? Math.Min(1, LargestShare * Math.Min(usable.w / width, usable.h / height))
            : 1;
        return ((int)MathF.Round(width * scale), (int)MathF.Round(height * scale));
    }

    private static SDL_Window* Create(string title, int width, int height, SDL_WindowFlags kind) =>
        SDL_CreateWindow(title, width, height, kind | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
}
