using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>A sheet of pixels onto which one large sprite or many small ones are drawn.</summary>
internal sealed class SpriteSheet
{
    private const int Side = 1024;
    private const int LargestShared = 400;

    /// <summary>Clear pixels around each sprite, so that its edges stay soft when it is turned.</summary>
    private const int Margin = 2;

    /// <summary>Further ones between two sprites: one that is drawn at a quarter of its size takes in what lies so far beside it.</summary>
    private const int Gap = 4;

    /// <summary>A sprite is cut into bands of at least this many pixels, which cores draw side by side.</summary>
    private const int BandPixels = 150_000;
    private const int MostBands = 4;

    /// <summary>How many pixels of snow lie side by side in one of the sheet.</summary>
    private const int SnowDetail = 2;

    private readonly List<(Sprite Sprite, float Scale, SKRectI Shown, SKPointI At)> _places = [];
    private SKBitmap? _bitmap;
    private int _width;
    private int _height;
    private int _rowTop;
    private int _rowLeft;

    /// <summary>Spreads the sprites over sheets, small ones row by row with others of their height.</summary>
    public static List<SpriteSheet> Arrange(List<Sprite> sprites)
    {
        var sheets = new List<SpriteSheet>();
        SpriteSheet? shared = null;
        foreach (var (sprite, scale, shown) in sprites
            .Select(sprite => (Sprite: sprite, sprite.Wanted, Shown: PixelsOf(sprite)))
            .OrderByDescending(item => item.Shown.Height))
        {
            var isSmall = shown.Width <= LargestShared && shown.Height <= LargestShared;
            if (isSmall && shared is not null && shared.Place(sprite, scale, shown))
            {
                continue;
            }

            var sheet = new SpriteSheet();
            sheet.Place(sprite, scale, shown);
            sheets.Add(sheet);
            shared = isSmall ? sheet : shared;
        }

        return sheets;
    }

    /// <summary>Called on a worker thread.</summary>
    /// <param name="format">The order of colours that the surface has too, so that pixels can be copied as they are.</param>
    public void Draw(SKColorType format)
    {
        _bitmap = new SKBitmap(new SKImageInfo(_width, _height, format, SKAlphaType.Premul));
        _bitmap.Erase(SKColors.Transparent);
        Parallel.ForEach(_places, place => TryDraw(place.Sprite, place.Scale, place.Shown, place.At));
        _bitmap.SetImmutable();
    }

    /// <summary>The drawn sheet, on the graphics card when there is one.</summary>
    public SKImage TakeImage(GRRecordingContext? graphics)
    {
        var image = SKImage.FromBitmap(_bitmap);
        _bitmap!.Dispose();
        if (graphics is not GRContext context || image.ToTextureImage(context, mipmapped: true) is not { } onCard)
        {
            return image;
        }

        image.Dispose();
        return onCard;
    }

    public IEnumerable<(Sprite Sprite, Texture Texture)> Textures(TexturePage page)
    {
        foreach (var (sprite, scale, shown, at) in _places)
        {
            var pixels = SKRect.Create(at.X, at.Y, shown.Width, shown.Height);
            var shows = new SKRect(shown.Left / scale, shown.Top / scale, shown.Right / scale, shown.Bottom / scale);
            yield return (sprite, new Texture(page, pixels, shows, scale));
        }
    }

    private static SKRectI PixelsOf(Sprite sprite)
    {
        var (painted, scale) = (sprite.Painted, sprite.Wanted);
        return new SKRectI(
            (int)MathF.Floor(painted.Left * scale) - Margin, (int)MathF.Floor(painted.Top * scale) - Margin,
            (int)MathF.Ceiling(painted.Right * scale) + Margin, (int)MathF.Ceiling(painted.Bottom * scale) + Margin);
    }

    private bool Place(Sprite sprite, float scale, SKRectI shown)
    {
        var isFirst = _places.Count == 0;
        if (!isFirst && _rowLeft + shown.Width > Side)
        {
            (_rowLeft, _rowTop) = (0, _height + Gap);
        }

        if (!isFirst && _rowTop + shown.Height > Side)
        {
            return false;
        }

        _places.Add((sprite, scale, shown, new SKPointI(_rowLeft, _rowTop)));
        _width = Math.Max(_width, _rowLeft + shown.Width);
        _rowLeft += shown.Width + Gap;
        _height = Math.Max(_height, _rowTop + shown.Height);
        return true;
    }

    /// <summary>Nobody waits for this thread's mistakes: what cannot be drawn stays clear, and its neighbours are finished.</summary>
    private void TryDraw(Sprite sprite, float scale, SKRectI shown, SKPointI at)
    {
        try
        {
            Draw(sprite, scale, shown, at);
        }
        catch (Exception error)
        {
            Log.Error($"The drawing \"{sprite.Name}\" cannot be read and stays clear", error);
        }
    }

    private void Draw(Sprite sprite, float scale, SKRectI shown, SKPointI at)
    {
        using var steps = sprite.Read!() is { } data ? Recording.ReadSteps(data) : null;
        if (steps is null)
        {
            Log.Warning($"The drawing \"{sprite.Name}\" is damaged and stays clear. Build the program again.");
            return;
        }

        var place = SKRectI.Create(at, shown.Size);
        if (!Sprites.IsInSnow(sprite))
        {
            Draw(steps, _bitmap!, place, shown.Location, scale);
            return;
        }

        // Snow covers whole pixels. On smaller ones its edges become as smooth as all others.
        using var fine = new SKBitmap(_bitmap!.Info.WithSize(shown.Width * SnowDetail, shown.Height * SnowDetail));
        fine.Erase(SKColors.Transparent);
        Draw(steps, fine, fine.Info.Rect, new SKPointI(shown.Left * SnowDetail, shown.Top * SnowDetail), scale * SnowDetail);
        Snow.Cover(fine, scale * SnowDetail);
        fine.SetImmutable();
        using var picture = SKImage.FromBitmap(fine);
        using var canvas = new SKCanvas(_bitmap);
        canvas.DrawImage(picture, place, new SKSamplingOptions(SKFilterMode.Linear));
    }

    /// <param name="start">The pixel of the drawing that lies in the upper left corner of the place.</param>
    private static void Draw(SKPicture steps, SKBitmap target, SKRectI place, SKPointI start, float scale)
    {
        var bands = Math.Clamp(place.Width * place.Height / BandPixels, 1, MostBands);
        Parallel.For(0, bands, band =>
        {
            using var canvas = new SKCanvas(target);
            canvas.ClipRect(new SKRect(place.Left, place.Top + (place.Height * band / bands), place.Right, place.Top + (place.Height * (band + 1) / bands)));
            canvas.Translate(place.Left - start.X, place.Top - start.Y);
            canvas.Scale(scale);
            canvas.DrawPicture(steps);
        });
    }
}
