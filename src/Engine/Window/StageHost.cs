using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelvar.Engine;

/// <summary>Runs the stage in a window: input in, frames out, at the frame rate and resolution that the stage asks for.</summary>
public sealed unsafe class StageHost : IDisposable
{
    /// <summary>How long a frame may wait for drawings that appear for the first time. A short pause is better than holes.</summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromMilliseconds(150);

    private static readonly TimeSpan LongestLoading = TimeSpan.FromSeconds(5);

    /// <summary>Nanoseconds between frames, and between pictures, in a hurry.</summary>
    private const long HurriedFrame = 2_000_000;
    private const long HurriedPicture = 50_000_000;

    /// <summary>Frames a second while the player is in another window, and while this one cannot be seen.</summary>
    private const int RateWithoutFocus = 30;
    private const int RateOutOfSight = 5;

    private readonly GameWindow _window;
    private readonly StageRenderer _renderer = new();
    private readonly Stage _stage;
    private readonly InputTranslator _input;
    private readonly Sides _sides = new();
    private readonly EndSignals _signals;
    private readonly GCHandle _self;
    private volatile bool _isToldToEnd;
    private SKSizeI _drawnSize;
    private bool _hasLostFocus;
    private bool _isInFrame;
    private long _nextFrame;
    private long _nextHurriedPicture;

    public StageHost(GameWindow window, Stage stage)
    {
        _window = window;
        _stage = stage;
        _input = new InputTranslator(stage.Input);
        stage.Drawing += Draw;
        _signals = new EndSignals(() => _isToldToEnd = true);
        stage.TakeStill = TakeStill;
        _self = GCHandle.Alloc(this);
        SDL_AddEventWatch(&GoOnWhileHeld, GCHandle.ToIntPtr(_self));
        Sound.OpenDevice();
    }

    /// <summary>While false, frames leave the window as it is; pictures can still be taken.</summary>
    public bool DrawsFrames { get; set; } = true;

    /// <summary>
    /// For loading: frames follow each other closely and only some are drawn. None waits for drawings; the window keeps its last
    /// picture until they are there.
    /// </summary>
    public bool Hurries { get; set; }

    /// <summary>Whether the window has shown anything yet. It stays away until then.</summary>
    public bool HasShownPicture { get; private set; }

    public void Run()
    {
        while (!_stage.HasQuit)
        {
            RunFrame();
        }
    }

    public void RunFrame()
    {
        TakeEvents();
        RunStage();
    }

    private void RunStage()
    {
        _isInFrame = true;
        _stage.RunFrame();
        WaitForNextFrame();
        _isInFrame = false;
    }

    /// <summary>A picture of the stage as it is now, in the given size.</summary>
    public SKImage TakePicture(int width, int height)
    {
        using var surface = CreateSurface(width, height);
        DrawOnce(surface.Canvas, width, height);
        do
        {
            Sprites.Finish(_window.Graphics, LongestLoading);
            DrawOnce(surface.Canvas, width, height);
        }
        while (Sprites.AnyMissing);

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

    public void Dispose()
    {
        _stage.Drawing -= Draw;
        _signals.Dispose();
        SDL_RemoveEventWatch(&GoOnWhileHeld, GCHandle.ToIntPtr(_self));
        _self.Free();
        _stage.TakeStill = null;
        _sides.Dispose();
        Sound.Close();
    }

    private SKImage? TakeStill()
    {
        if (!DrawsFrames || !_window.IsSeen || Hurries || _drawnSize.IsEmpty)
        {
            return null;
        }

        using var surface = CreateSurface(_drawnSize.Width, _drawnSize.Height);
        _renderer.Draw(_stage, surface.Canvas, _drawnSize.Width, _drawnSize.Height, highest: SortingLayer.Default);
        return surface.Snapshot();
    }

    private void Draw()
    {
        if (!DrawsFrames || !_window.IsSeen || (Hurries && !IsHurriedPictureDue()))
        {
            return;
        }

        var size = _window.PixelSize;
        var (surface, place) = (_window.BeginDraw(), StageRenderer.Fit(size.Width, size.Height));
        if (_stage.MaxRenderWidth is { } width && place.Width > width)
        {
            DrawStretched(surface.Canvas, place, width);
        }
        else
        {
            DrawOn(surface.Canvas, size.Width, size.Height);
        }

        if (StageRenderer.IsFramed(place))
        {
            _sides.Draw(surface, place, size, mayLook: !_renderer.HadPopup);
        }

        if (!Hurries || !Sprites.AnyMissing)
        {
            _window.Present();
            HasShownPicture = true;
        }

        _nextHurriedPicture = (long)SDL_GetTicksNS() + HurriedPicture;
    }

    private bool IsHurriedPictureDue()
    {
        Sprites.Update(_window.Graphics);
        return !Sprites.AnyMissing && (long)SDL_GetTicksNS() >= _nextHurriedPicture;
    }

    private void DrawStretched(SKCanvas canvas, SKRect place, int width)
    {
        using var surface = CreateSurface(width, (int)(width * place.Height / place.Width));
        DrawOn(surface.Canvas, width, (int)(width * place.Height / place.Width));
        using var picture = surface.Snapshot();
        canvas.DrawImage(picture, place, new SKSamplingOptions(SKFilterMode.Linear));
    }

    private SKSurface CreateSurface(int width, int height)
    {
        var info = new SKImageInfo(width, height);
        return _window.Graphics is { } graphics ? SKSurface.Create(graphics, false, info) : SKSurface.Create(info);
    }

    private void DrawOn(SKCanvas canvas, int width, int height)
    {
        _drawnSize = new SKSizeI(width, height);
        Sprites.Holes.Clear();
        DrawOnce(canvas, width, height, withSides: false);
        if (Sprites.Holes.Count > 0 && Sprites.AnyMissing && !Hurries && _stage.WaitsForDrawings)
        {
            Sprites.FillHoles(_window.Graphics, LongestWait);
            _renderer.Draw(_stage, canvas, width, height, withSides: false);
        }
    }

    private void DrawOnce(SKCanvas canvas, int width, int height, bool withSides = true)
    {
        Sprites.PixelsPerUnit = StageRenderer.Fit(width, height).Height / StageSpace.Size.Y;
        Sprites.Update(_window.Graphics);
        _renderer.Draw(_stage, canvas, width, height, withSides);
    }

    private void TakeEvents()
    {
        SDL_Event happened;
        while (SDL_PollEvent(&happened))
        {
            TellStage(happened.Type);
            _input.Take(happened, _window.PixelSize, _window.PixelDensity);
        }

        _input.EndLook(SDL_GetTicksNS());

        if (_isToldToEnd)
        {
            _isToldToEnd = false;
            _stage.AskToClose();
        }

        _window.TakesText = _stage.Keyboard.Focused is not null;
    }

    /// <summary>
    /// Windows and macOS hold the program up in the middle of its events for as long as the player moves or resizes the window, and only ask for
    /// pictures meanwhile.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool GoOnWhileHeld(nint self, SDL_Event* happened)
    {
        if (happened->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && happened->window.data1 != 0
            && GCHandle.FromIntPtr(self).Target is StageHost { _isInFrame: false } host)
        {
            host.RunStage();
        }

        return true;
    }

    private void TellStage(SDL_EventType happened)
    {
        switch (happened)
        {
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED or SDL_EventType.SDL_EVENT_QUIT:
                _stage.AskToClose();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                _hasLostFocus = happened == SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST;
                _stage.ChangeFocus(!_hasLostFocus);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                _stage.ChangePause(happened == SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED);
                break;
        }
    }

    private void WaitForNextFrame()
    {
        var now = (long)SDL_GetTicksNS();
        var wanted = _stage.TargetFrameRate > 0 ? _stage.TargetFrameRate : _window.RefreshRate;
        var rate = !_window.IsSeen ? RateOutOfSight : _hasLostFocus ? Math.Min(wanted, RateWithoutFocus) : wanted;
        var length = Hurries ? HurriedFrame : (long)(1_000_000_000 / rate);
        _nextFrame = Math.Max(_nextFrame + length, now);
        if (_nextFrame > now)
        {
            SDL_DelayPrecise((ulong)(_nextFrame - now));
        }
    }
}
