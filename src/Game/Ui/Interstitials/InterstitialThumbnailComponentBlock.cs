using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>One interstitial in the carousel.</summary>
public sealed partial class InterstitialThumbnailComponentBlock : ComponentBlockBase
{
    [Authored] private ImageComponentBlock _image;

    private Action? _callback;
    private PromiseBase? _loading;

    /// <summary>Seen around the one that is shown.</summary>
    [Authored]
    public ObjectComponentBlock Border { get; set; }

    public string InterstitialId { get; private set; } = "";

    public void Show(string interstitialId, string? templateId, Action onClick)
    {
        (InterstitialId, _callback) = (interstitialId, onClick);
        Show();
        LoadThumbnailFromTemplate(templateId);
    }

    public void OnThumbnailPress() => _callback?.Invoke();

    /// <summary>A picture that is still on its way would land on the next interstitial.</summary>
    public override void ResetState()
    {
        _loading?.Cancel();
        HideAndReset(_image, Border);
        InterstitialId = "";
        _callback = null;
        _loading = null;
    }

    private void LoadThumbnailFromTemplate(string? templateId) =>
        _loading = AssetDatabase.GetInterstitialTemplate(templateId)?.ThumbnailSprite.Load()?.AddFulfilled(picture => _image.ShowWithImage(picture, null));
}
