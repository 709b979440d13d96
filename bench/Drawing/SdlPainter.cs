/*
 * Replaces the drawing methods of Painter with calls to an SDL renderer in a window of its own.
 * The Skia canvas supplies only the transformation and the clip; the pixels come from textures
 * that are uploaded on first use and cached for images and texts. A frame is Begin, then the draw
 * calls, then Present. Colours and textures are premultiplied throughout, which the blend mode
 * relies on.
 */
using Kelvar.Engine;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelvar.Benchmarks.Drawing;

/// <summary>Draws the same stage with the renderer of the window library, for comparison.</summary>
internal sealed unsafe class SdlPainter : Painter, IDisposable
{
    private readonly SDL_Window* _window;
    private readonly SDL_Renderer* _renderer;
    private readonly Dictionary<SKImage, nint> _textures = [];
    /// <summary>
    /// Holds the area along with the texture, because the rendered picture is larger than the text
    /// by its margins.
    /// </summary>
    private readonly Dictionary<TextLayout, (nint Texture, SKRect Area)> _texts = [];
    /// <summary>
    /// Scratch space reused by each DrawMany call: four corners a piece, so 4096 hold 1024 visible
    /// pieces, which is the limit for one call. The 6144 indices match that at six a piece.
    /// </summary>
    private readonly SDL_Vertex[] _corners = new SDL_Vertex[4096];
    private readonly int[] _order = new int[6144];

    public SdlPainter(int width, int height, string driver)
    {
        SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        _window = SDL_CreateWindow(driver, width, height, 0);
        _renderer = SDL_CreateRenderer(_window, driver);
        if (_renderer is null)
        {
            throw new UserErrorException($"The renderer \"{driver}\" cannot be opened here ({SDL_GetError()}).");
        }

        for (var i = 0; i < _order.Length; i++)
        {
            // Two triangles for each piece, which share the edge between corners 1 and 2. The
            // first piece gets 0, 1, 2, 1, 3, 2 and the second 4, 5, 6, 5, 7, 6. The pattern never
            // changes, so it is filled once.
            _order[i] = (i / 6 * 4) + (i % 6) switch { 0 => 0, 1 or 3 => 1, 2 or 5 => 2, _ => 3 };
        }
    }

    public void Begin()
    {
        SDL_SetRenderDrawColor(_renderer, 0, 0, 0, 255);
        // Clears the whole target, whatever clip the last DrawQuad left set.
        SDL_RenderClear(_renderer);
    }

    public void Present() => SDL_RenderPresent(_renderer);

    public void Dispose()
    {
        // Destroying the renderer also frees its textures, so the caches need no cleanup of their
        // own. It goes before the window it draws to.
        SDL_DestroyRenderer(_renderer);
        SDL_DestroyWindow(_window);
    }

    public override void Draw(TextLayout text, SKRect area, VerticalAlign vertical, Color color)
    {
        // Render makes a surface at this scale. Its margins alone are 60 units, about 3 pixels at
        // the limit, and far below it the size would round to zero. Leaving early also keeps a
        // tiny rendering out of the cache, from which later, larger draws would be stretched.
        var isTooSmallToSee = PixelsPerUnit < 0.05f;
        if (isTooSmallToSee)
        {
            return;
        }

        if (!_texts.TryGetValue(text, out var known))
        {
            _texts[text] = known = Render(text, area, vertical, color);
        }

        DrawQuad((SDL_Texture*)known.Texture, null, known.Area);
    }

    /// <summary>
    /// Collects all pieces into one geometry call. Each corner goes through the piece's own
    /// placement and then the canvas matrix, so SDL receives window coordinates.
    /// </summary>
    public override void DrawMany(SKImage image, SKRect[] pieces, SKRotationScaleMatrix[] places, SKColor[] colors, bool additive)
    {
        var matrix = Canvas.TotalMatrix;
        var corners = 0;
        for (var i = 0; i < pieces.Length; i++)
        {
            var (place, piece, tint) = (places[i].ToMatrix(), pieces[i], Premultiplied(colors[i]));
            // A fully transparent piece adds no corners, so the count stays a multiple of four.
            for (var corner = 0; corner < 4 && colors[i].Alpha > 0; corner++)
            {
                // Corners run top left, top right, bottom left, bottom right, the order that the
                // indices expect.
                var (right, down) = (corner % 2, corner / 2);
                var at = matrix.MapPoint(place.MapPoint(new SKPoint(piece.Width * right, piece.Height * down)));
                _corners[corners++] = new SDL_Vertex
                {
                    position = new SDL_FPoint { x = at.X, y = at.Y },
                    color = tint,
                    tex_coord = new SDL_FPoint { x = (piece.Left + (piece.Width * right)) / image.Width, y = (piece.Top + (piece.Height * down)) / image.Height },
                };
            }
        }

        fixed (SDL_Vertex* first = _corners)
        {
            fixed (int* order = _order)
            {
                SDL_RenderGeometry(_renderer, TextureOf(image), first, corners, order, corners / 4 * 6);
            }
        }
    }

    protected override void DrawPiece(SKImage image, SKRect from, SKRect to, SKSamplingOptions sampling, SKPaint paint)
    {
        var source = new SDL_FRect { x = from.Left, y = from.Top, w = from.Width, h = from.Height };
        DrawQuad(TextureOf(image), &source, to);
    }

    /// <summary>
    /// Scales the colour by its alpha to suit the textures' blend mode: white with alpha 51 becomes
    /// 0.2 in all four channels.
    /// </summary>
    private static SDL_FColor Premultiplied(SKColor color)
    {
        var alpha = color.Alpha / 255f;
        return new SDL_FColor { r = color.Red / 255f * alpha, g = color.Green / 255f * alpha, b = color.Blue / 255f * alpha, a = alpha };
    }

    /// <summary>
    /// Three mapped corners are enough for SDL to place the picture even when it is rotated or
    /// skewed, as the fourth follows from them. A null source means the whole texture.
    /// </summary>
    private void DrawQuad(SDL_Texture* texture, SDL_FRect* source, SKRect area)
    {
        var clip = Canvas.DeviceClipBounds;
        var window = new SDL_Rect { x = clip.Left, y = clip.Top, w = clip.Width, h = clip.Height };
        SDL_SetRenderClipRect(_renderer, &window);
        var matrix = Canvas.TotalMatrix;
        var origin = Point(matrix.MapPoint(area.Left, area.Top));
        var right = Point(matrix.MapPoint(area.Right, area.Top));
        var down = Point(matrix.MapPoint(area.Left, area.Bottom));
        SDL_RenderTextureAffine(_renderer, texture, source, &origin, &right, &down);
    }

    private static SDL_FPoint Point(SKPoint point) => new() { x = point.X, y = point.Y };

    private (nint Texture, SKRect Area) Render(TextLayout text, SKRect area, VerticalAlign vertical, Color color)
    {
        const int margin = 30;
        var scale = PixelsPerUnit;
        // Centres the text's size in the area and adds the margin on each side, for whatever is
        // drawn beyond that size. In an area from 0 to 200, a text 100 wide gets a place from 20
        // to 180.
        var place = SKRect.Create(area.MidX - (text.Size.X / 2) - margin, area.MidY - (text.Size.Y / 2) - margin, text.Size.X + (2 * margin), text.Size.Y + (2 * margin));
        using var surface = SKSurface.Create(new SKImageInfo((int)(place.Width * scale), (int)(place.Height * scale), SKImageInfo.PlatformColorType));
        surface.Canvas.Scale(scale);
        // Moves the place's corner to the surface's origin, so the text can be drawn with its
        // unchanged area.
        surface.Canvas.Translate(-place.Left, -place.Top);
        new Painter { Canvas = surface.Canvas }.Draw(text, area, vertical, color);
        return ((nint)Upload(surface.Snapshot()), place);
    }

    private SDL_Texture* TextureOf(SKImage image)
    {
        if (!_textures.TryGetValue(image, out var texture))
        {
            _textures[image] = texture = (nint)Upload(image);
        }

        return (SDL_Texture*)texture;
    }

    private SDL_Texture* Upload(SKImage image)
    {
        // Reads the image's memory directly, so the image must be a raster one with its pixels at
        // hand. They are passed on unconverted, and so must already have the layout named below.
        using var pixels = image.PeekPixels();
        var texture = SDL_CreateTexture(_renderer, SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888, SDL_TextureAccess.SDL_TEXTUREACCESS_STATIC, image.Width, image.Height);
        SDL_UpdateTexture(texture, null, pixels.GetPixels(), pixels.RowBytes);
        SDL_SetTextureBlendMode(texture, (SDL_BlendMode)SDL_BLENDMODE_BLEND_PREMULTIPLIED);
        return texture;
    }
}
