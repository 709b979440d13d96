using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Cdn;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows a picture of the content-delivery network as soon as it is there. Until then, and without it, the picture keeps its drawing.</summary>
public sealed partial class CdnTextureLoader : Component
{
    private int _requests;

    /// <summary>None takes the game's own.</summary>
    public ICdnManager? Manager { get; set; }

    private CdnAssetDownloader Downloader => (Manager ??= ApplicationFacade.GetManager<CdnManager>()).Downloader;

    /// <summary>A newer request takes the place of one that has not arrived.</summary>
    public void LoadTexture(Picture image, string url, bool replaceRequired = false) => _ = ShowAsync(image, url, replaceRequired);

    private async Task ShowAsync(Picture image, string url, bool replaceRequired)
    {
        var request = ++_requests;
        var held = Downloader.LoadAssetFromMemory(url);
        var asset = held ?? await Downloader.LoadTextureAsync(url, replaceRequired);
        if (asset is Sprite sprite && request == _requests && this.IsAlive && image.IsAlive)
        {
            // One that comes when the player looks at its place already doesn't jump into it.
            if (held is null && ApplicationFacade.TryGetModel<KelvarNavigationModel>(out var screen))
            {
                screen.ScreenFade?.Begin();
            }

            image.Art = sprite;
            image.Color = image.Color.A == 0 ? image.Color.WithAlpha(1) : image.Color;
            image.GameObject.Active = true;
        }
    }
}
