using Kelvar.Engine;

namespace Kelvar;

/// <summary>One interstitial in the carousel.</summary>
public sealed partial class InterstitialThumbnailComponentBlock : ComponentBlockBase
{
    [Authored] private ImageComponentBlock _image;

    private Action? _callback;

    /// <summary>Seen around the one that is shown.</summary>
    [Authored]
    public ObjectComponentBlock Border { get; set; }

    public string InterstitialId { get; private set; } = "";

    public void Show(string interstitialId, Sprite? picture, Action onClick)
    {
        (InterstitialId, _callback) = (interstitialId, onClick);
        _image.ShowWithImage(picture, null);
        Show();
    }

    public void OnThumbnailPress() => _callback?.Invoke();

    public override void ResetState()
    {
        _image.HideAndReset();
        Border.HideAndReset();
        (InterstitialId, _callback) = ("", null);
    }
}
