namespace Kelvar;

/// <summary>What the message centre asks of the game: its screens and its downloads.</summary>
public interface IMessageCenter
{
    void OpenMessagePopup(MessagePopupItemParameters parameters);

    void ShowMessageCenter(MessageParameters parameters);

    /// <param name="onCdnImageLoaded">Hears of success, the file's name and the picture, until it is unbound.</param>
    void LoadCdnImages(MixedFormatImagePaths imagesUrlToDownload, Action<bool, string, object?> onCdnImageLoaded);

    void UnbindCdnImageCallback(Action<bool, string, object?> onCdnImageLoaded);

    void ShowInterstitials(InterstitialParameters parameters);
}
