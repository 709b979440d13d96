using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>What a window shows, as something to draw on.</summary>
internal abstract class WindowSurface : IDisposable
{
    /// <summary>The graphics card's side of the drawing library; none when the processor draws.</summary>
    public virtual GRContext? Graphics => null;

    public abstract string Description { get; }

    /// <summary>Something to draw the next frame on, in the window's present size.</summary>
    public abstract SKSurface Begin(int width, int height);

    /// <summary>Brings the drawn frame to the screen.</summary>
    public abstract void Present();

    public abstract void Dispose();
}
