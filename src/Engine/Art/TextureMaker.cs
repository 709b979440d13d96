using System.Collections.Concurrent;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Draws sprites into textures on worker threads. All but the drawing itself happens on the main thread.</summary>
internal sealed class TextureMaker
{
    private const long Budget = 208L << 20;
    private const int RestingFrames = 600;

    /// <summary>Frames after the last change of the pages until the memory that it has left free is given back.</summary>
    private const int FramesBeforeShrinking = 30;

    private readonly List<Sprite> _wanted = [];
    private readonly List<TexturePage> _pages = [];
    private readonly ConcurrentQueue<SpriteSheet> _finished = [];
    private readonly AutoResetEvent _oneFinished = new(false);
    private int _running;
    private long _bytes;
    private int? _changedIn;
    private GRRecordingContext? _graphics;

    public bool IsAtWork => _running > 0;

    public bool AnyMissing => _running > 0 || _wanted.Count > 0;

    public void Want(Sprite sprite, float pixelsPerUnit)
    {
        if (sprite.Wanted != pixelsPerUnit && sprite.Read is not null)
        {
            sprite.Wanted = pixelsPerUnit;
            _wanted.Add(sprite);
        }
    }

    /// <summary>Has them drawn again when they are next shown. Until then they stay as they are.</summary>
    public void Renew(Predicate<Sprite> isChanged)
    {
        foreach (var sprite in _pages.SelectMany(static page => page.Users).Where(sprite => isChanged(sprite)))
        {
            sprite.Wanted = 0;
        }
    }

    public void Update(GRRecordingContext? graphics)
    {
        if (_graphics != graphics)
        {
            DropAll();
            _graphics = graphics;
        }

        while (_finished.TryDequeue(out var sheet))
        {
            _running--;
            TakeOver(sheet, graphics);
        }

        if (_wanted.Count > 0)
        {
            Start();
        }

        if (_bytes > Budget)
        {
            DropResting();
        }

        if (FrameTime.FrameCount - _changedIn > FramesBeforeShrinking)
        {
            _changedIn = null;
            Task.Run(NativeHeap.Shrink);
        }
    }

    /// <param name="isEnough">Whether the rest can wait.</param>
    public void Finish(GRRecordingContext? graphics, TimeSpan limit, Func<bool> isEnough)
    {
        Update(graphics);
        while (_running > 0 && !isEnough() && _oneFinished.WaitOne(limit))
        {
            Update(graphics);
        }
    }

    /// <summary>A frame may be waiting for what it lacks, so all that is only prepared comes after that.</summary>
    private void Start()
    {
        var format = _graphics is null ? SKImageInfo.PlatformColorType : SKColorType.Rgba8888;
        Predicate<Sprite> isNext = _wanted.Exists(Sprites.Holes.Contains) ? Sprites.Holes.Contains : static _ => true;
        var next = _wanted.FindAll(isNext);
        _wanted.RemoveAll(isNext);
        foreach (var sheet in SpriteSheet.Arrange([.. next.Distinct()]))
        {
            _running++;
            Task.Run(() =>
            {
                sheet.Draw(format);
                _finished.Enqueue(sheet);
                _oneFinished.Set();
            });
        }
    }

    private void TakeOver(SpriteSheet sheet, GRRecordingContext? graphics)
    {
        var page = new TexturePage(sheet.TakeImage(graphics));
        _pages.Add(page);
        _bytes += page.Bytes;
        _changedIn = FrameTime.FrameCount;
        foreach (var (sprite, texture) in sheet.Textures(page).Where(static made => !IsOutdated(made.Sprite, made.Texture)))
        {
            Leave(sprite);
            sprite.Texture = texture;
            page.Users.Add(sprite);
        }

        if (page.Users.Count == 0)
        {
            Drop(page);
        }
    }

    /// <summary>Workers overtake each other: what was asked for earlier may be finished later.</summary>
    private static bool IsOutdated(Sprite sprite, Texture made) =>
        made.PixelsPerUnit != sprite.Wanted && sprite.Texture?.PixelsPerUnit == sprite.Wanted;

    private void Leave(Sprite sprite)
    {
        if (sprite.Texture is { } old && old.Page.Users.Remove(sprite) && old.Page.Users.Count == 0)
        {
            Drop(old.Page);
        }
    }

    /// <summary>Frees the page that was not shown for longest, if that is a while. Their sprites are drawn anew when they return.</summary>
    private void DropResting()
    {
        var oldest = _pages[0];
        foreach (var page in _pages)
        {
            oldest = page.LastDrawn < oldest.LastDrawn ? page : oldest;
        }

        if (FrameTime.FrameCount - oldest.LastDrawn > RestingFrames)
        {
            Empty(oldest);
        }
    }

    /// <summary>What lies on a graphics card is lost with its window.</summary>
    private void DropAll()
    {
        while (_pages.Count > 0)
        {
            Empty(_pages[^1]);
        }
    }

    private void Empty(TexturePage page)
    {
        page.Users.ForEach(static sprite => (sprite.Texture, sprite.Wanted) = (null, 0));
        Drop(page);
    }

    private void Drop(TexturePage page)
    {
        _pages.Remove(page);
        _bytes -= page.Bytes;
        _changedIn = FrameTime.FrameCount;
        page.Dispose();
    }
}
