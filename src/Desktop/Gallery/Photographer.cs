using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar.Desktop.Gallery;

/// <summary>Writes pictures of gallery pages.</summary>
internal sealed class Photographer(StageHost host, GalleryView view, string folder)
{
    private const int Width = 1152;
    private const int Height = 2048;

    public void Take(IEnumerable<GalleryPage> pages)
    {
        Directory.CreateDirectory(folder);
        foreach (var page in pages.TakeWhile(_ => !Stage.Current.HasQuit))
        {
            view.Show(page);
            var end = FrameTime.GameTime + page.PictureAfter;
            while (FrameTime.GameTime < end && !Stage.Current.HasQuit)
            {
                host.RunFrame();
            }

            using var picture = host.TakePicture(Width, Height);
            using var file = File.Create(Path.Combine(folder, page.Name + ".png"));
            picture.Encode(SKEncodedImageFormat.Png, 100).SaveTo(file);
        }
    }
}
