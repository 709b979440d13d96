using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar.Desktop.Gallery;

/// <summary>Shows one page of the gallery at a time.</summary>
internal sealed class GalleryView
{
    private const int PictureWidth = 1152;
    private const int PictureHeight = 2048;

    private readonly StageHost _host;
    private GameObject? _shown;

    public GalleryView(StageHost host) => _host = host;

    public void Show(GalleryPage page)
    {
        _shown?.Destroy();
        _shown = new GameObject(page.Name);
        _shown.AddComponent<Canvas>();
        var sheet = new Sheet(_shown.Transform);
        sheet.Picture("ui/paper", PictureWidth / 2f, PictureHeight / 2f, PictureWidth, PictureHeight);
        page.Build(sheet);
        sheet.Picture("ui/ribbon_red", 576, 100, 900, 150);
        sheet.Label(page.Title, "title", 576, 92);
    }

    /// <summary>Writes a picture of every page into the folder.</summary>
    public void Shoot(IEnumerable<GalleryPage> pages, string folder)
    {
        Directory.CreateDirectory(folder);
        foreach (var page in pages)
        {
            Show(page);
            var end = FrameTime.GameTime + page.PictureAfter;
            while (FrameTime.GameTime < end && !Stage.Current.HasQuit)
            {
                _host.RunFrame();
            }

            using var picture = _host.TakePicture(PictureWidth, PictureHeight);
            using var file = File.Create(Path.Combine(folder, page.Name + ".png"));
            picture.Encode(SKEncodedImageFormat.Png, 100).SaveTo(file);
        }
    }
}
