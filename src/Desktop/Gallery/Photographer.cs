/*
 * Takes one PNG picture of each page into a folder. For each page it shows the page, steps the
 * clock and the stage frame by frame up to PictureAfter, waits for loading and takes the picture;
 * encoding then runs on other threads.
 */
using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar.Desktop.Gallery;

/// <summary>Writes pictures of gallery pages. The frames before a picture are computed but neither drawn nor waited for.</summary>
internal sealed class Photographer(StageHost host, GalleryView view, SteppedClock clock, string folder)
{
    private const int Width = 1152;
    private const int Height = 2048;

    private static readonly TimeSpan Frame = TimeSpan.FromSeconds(1 / 60.0);
    private static readonly TimeSpan LongestLoading = TimeSpan.FromSeconds(30);

    /// <summary>A little larger than the best packing, and several times as fast.</summary>
    private static readonly SKPngEncoderOptions Packing = new(SKPngEncoderFilterFlags.Sub, 2);

    public void Take(IEnumerable<GalleryPage> pages)
    {
        Directory.CreateDirectory(folder);
        host.DrawsFrames = false;
        // The query is lazy, so pages are shown one after another on the calling thread, while
        // each finished picture is already being written in the background.
        Task.WaitAll([.. pages.Select(page => (page.Name, Picture: Take(page))).Select(shot => Task.Run(() => Write(shot.Name, shot.Picture)))]);
    }

    private SKImage Take(GalleryPage page)
    {
        view.Show(page);
        // At 60 frames a second, 0.8 seconds come to about 48 frames.
        for (var time = TimeSpan.Zero; time.TotalSeconds < page.PictureAfter; time += Frame)
        {
            clock.Advance(Frame);
            Stage.Current.RunFrame();
        }

        // After 30 seconds the picture is taken anyway, with a warning. A failed load throws here
        // instead.
        if (!page.Loading.Wait(LongestLoading))
        {
            Log.Warning($"The page \"{page.Name}\" is still loading; its picture may have gaps.");
        }

        return host.TakePicture(Width, Height);
    }

    private void Write(string name, SKImage picture)
    {
        // This method owns the picture and frees it once it is written.
        using (picture)
        {
            using var pixels = picture.PeekPixels();
            using var file = File.Create(Path.Combine(folder, name + ".png"));
            pixels.Encode(file, Packing);
        }
    }
}
