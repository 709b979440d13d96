using Kelvar.Engine;
using Zodireru.Cdn;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows a picture of the content-delivery network as soon as it is there. Until then, and without it, the picture keeps its drawing.</summary>
public sealed partial class CdnTextureLoader : Component
{
    private Picture? _image;
    private string? _fileName;

    /// <summary>None takes the game's own.</summary>
    public ICdnManager? Manager { get; set; }

    private CdnAssetDownloader Downloader => (Manager ??= ApplicationFacade.GetManager<CdnManager>()).Downloader;

    /// <summary>A newer request takes the place of one that has not arrived.</summary>
    public void LoadTexture(Picture image, string url)
    {
        Downloader.OnAssetLoadedEvent -= OnLoaded;
        (_image, _fileName) = (image, CdnCache.GetFileName(url));
        if (_fileName is null)
        {
            return;
        }

        if (Downloader.LoadAssetFromMemory(_fileName) is Sprite known)
        {
            Show(known);
            return;
        }

        Downloader.OnAssetLoadedEvent += OnLoaded;
        _ = Downloader.LoadTextureAsync(url);
    }

    protected override void OnDestroyed() => Manager?.Downloader.OnAssetLoadedEvent -= OnLoaded;

    private void OnLoaded(bool success, string fileName, object? asset)
    {
        if (fileName != _fileName)
        {
            return;
        }

        Downloader.OnAssetLoadedEvent -= OnLoaded;
        if (asset is Sprite sprite)
        {
            Show(sprite);
        }
    }

    private void Show(Sprite sprite)
    {
        if (_image is not { IsAlive: true } image)
        {
            return;
        }

        image.Art = sprite;
        image.Color = image.Color.A == 0 ? image.Color.WithAlpha(1) : image.Color;
        image.GameObject.Active = true;
    }
}
