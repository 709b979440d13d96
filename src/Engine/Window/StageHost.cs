using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelvar.Engine;

/// <summary>Runs the stage in a window: input in, frames out, at the frame rate that was asked for.</summary>
public sealed unsafe class StageHost : IDisposable
{
    /// <summary>How long a frame may wait for drawings that appear for the first time. A short pause is better than holes.</summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromMilliseconds(150);

    private readonly GameWindow _window;
    private readonly StageRenderer _renderer = new();
    private readonly Stage _stage;
    private readonly InputTranslator _input;
    private long _nextFrame;

    public StageHost(GameWindow window, Stage stage)
    {
        _window = window;
        _stage = stage;
        _input = new InputTranslator(stage.Input);
        stage.Drawing += Draw;
    }

    /// <summary>Frames a second; at most what the screen shows.</summary>
    public int FrameRate { get; set; } = 60;

    /// <summary>Set when the player closes the window, or by the program to end the run.</summary>
    public bool IsClosing { get; set; }

    public void Run()
    {
        while (!IsClosing)
        {
            RunFrame();
        }
    }

    public void RunFrame()
    {
        TakeEvents();
        _stage.RunFrame();
        WaitForNextFrame();
    }

    /// <summary>A picture of the stage as it is now, in the given size.</summary>
    public SKImage TakePicture(int width, int height)
    {
        var info = new SKImageInfo(width, height);
        using var surface = _window.Graphics is { } graphics ? SKSurface.Create(graphics, false, info) : SKSurface.Create(info);
        DrawOn(surface.Canvas, width, height);
        var picture = surface.Snapshot();
        if (!picture.IsTextureBacked)
        {
            return picture;
        }

        using (picture)
        {
            return picture.ToRasterImage(true);
        }
    }

    public void Dispose() => _stage.Drawing -= Draw;

    private void Draw()
    {
        var size = _window.PixelSize;
        DrawOn(_window.BeginDraw().Canvas, size.Width, size.Height);
        _window.Present();
    }

    private void DrawOn(SKCanvas canvas, int width, int height)
    {
        Sprites.PixelsPerUnit = StageRenderer.Fit(width, height).Height / StageSpace.Size.Y;
        Sprites.Update(_window.Graphics);
        _renderer.Draw(_stage, canvas, width, height);
        if (Sprites.AnyMissing)
        {
            Sprites.Finish(_window.Graphics, LongestWait);
            _renderer.Draw(_stage, canvas, width, height);
        }
    }

    private void TakeEvents()
    {
        SDL_Event happened;
        while (SDL_PollEvent(&happened))
        {
            if (happened.Type == SDL_EventType.SDL_EVENT_QUIT)
            {
                IsClosing = true;
            }

            _input.Take(happened, _window.PixelSize, _window.PixelDensity);
        }

        _window.TakesText = _stage.Keyboard.Focused is not null;
    }

    private void WaitForNextFrame()
    {
        var now = (long)SDL_GetTicksNS();
        var length = 1_000_000_000L / FrameRate;
        _nextFrame = Math.Max(_nextFrame + length, now);
        if (_nextFrame > now)
        {
            SDL_DelayPrecise((ulong)(_nextFrame - now));
        }
    }
}
