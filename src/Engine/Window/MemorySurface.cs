/*
 * Lets Skia draw straight into the pixels SDL keeps for the window, or into a separate surface of
 * a matching format when the window's format differs. Begin comes first: it checks each time
 * whether those pixels have moved or changed shape, and rebuilds only then. Present finishes that
 * surface, converts the copy if there is one, and has SDL show the result.
 */
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelvar.Engine;

/// <summary>Draws with the processor, into the window's own memory. A screen with other colours gets a converted copy.</summary>
internal sealed unsafe class MemorySurface(SDL_Window* window) : WindowSurface
{
    private const SDL_PixelFormat Format = SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888;

    private SKSurface? _surface;
    private SDL_Surface* _copied;
    private (nint Pixels, int Width, int Height, int Pitch) _memory;

    public override string Description => "the processor";

    public override SKSurface Begin(int width, int height)
    {
        var memory = FindMemory();

        // A new surface often lies where the one before it was.
        var present = (memory->pixels, memory->w, memory->h, memory->pitch);
        if (_surface is null || _memory != present)
        {
            Dispose();
            _memory = present;
            _copied = memory->format is Format or SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888 ? null : SDL_CreateSurface(memory->w, memory->h, Format);
            var drawn = _copied is null ? memory : _copied;
            _surface = SKSurface.Create(new SKImageInfo(drawn->w, drawn->h, SKColorType.Bgra8888, SKAlphaType.Opaque), drawn->pixels, drawn->pitch);
        }

        return _surface;
    }

    public override void Present()
    {
        _surface!.Flush();
        if (_copied is not null)
        {
            // Finer colours would count as brighter ones too.
            var memory = FindMemory();
            SDL_SetSurfaceColorspace(memory, SDL_Colorspace.SDL_COLORSPACE_SRGB);
            SDL_BlitSurface(_copied, null, memory, null);
        }

        SDL_UpdateWindowSurface(window);
    }

    public override void Dispose()
    {
        // The Skia surface goes first, as it may point into the copy's pixels. Begin also calls
        // this before it rebuilds, so the copy is reset to null and cannot be freed twice. The
        // window's own surface stays, since it belongs to SDL.
        _surface?.Dispose();
        SDL_DestroySurface(_copied);
        _copied = null;
    }

    private SDL_Surface* FindMemory()
    {
        var memory = SDL_GetWindowSurface(window);
        return memory is not null ? memory : throw new UserErrorException($"The window cannot be drawn on ({SDL_GetError()}).");
    }
}
