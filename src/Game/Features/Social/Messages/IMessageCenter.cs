using Kelvar.Engine;

namespace Kelvar;

/// <summary>What the message centre asks of the game: its screens and its downloads.</summary>
public interface IMessageCenter
{
    void OpenMessagePopup(MessagePopupItemParameters parameters);

    void ShowMessageCenter(MessageParameters parameters);

    /// <summary>Gives none when the download fails.</summary>
    /// <param name="isPartialPath">Whether the path lacks the folder of the texture format.</param>
    Task<Sprite?> LoadPicture(string path, bool isPartialPath);

    void ShowInterstitials(InterstitialParameters parameters);
}
