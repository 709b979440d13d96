using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelvar.Engine;

/// <summary>Draws with the processor, into the window's own memory.</summary>
internal sealed unsafe class MemorySurface(SDL_Window* window) : WindowSurface
{
    private SKSurface? _surface;
    private (nint Pixels, int Width, int Height, int Pitch) _memory;

    public override string Description => "the processor";

    public override SKSurface Begin(int width, int height)
    {
        var memory = SDL_GetWindowSurface(window);
        if (memory is null)
        {
            throw new UserErrorException($"The window cannot be drawn on ({SDL_GetError()}).");
        }

        // A new surface often lies where the one before it was.
        var present = (memory->pixels, memory->w, memory->h, memory->pitch);
        if (_surface is null || _memory != present)
        {
            _surface?.Dispose();
            _memory = present;
            _surface = SKSurface.Create(new SKImageInfo(memory->w, memory->h, SKColorType.Bgra8888, SKAlphaType.Opaque), memory->pixels, memory->pitch);
        }

        return _surface;
    }

    public override void Present()
    {
        _surface!.Flush();
        SDL_UpdateWindowSurface(window);
    }

    public override void Dispose() => _surface?.Dispose();
}
