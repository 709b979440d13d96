using Kelvar.Engine;

namespace Kelvar;

/// <summary>The title of a popup on its ribbon, with a subtitle, a level and pictures at its sides if wanted.</summary>
public sealed partial class TitleComponentBlock : ComponentBlockBase
{
    [Authored] private TextComponentBlock _titleText;
    [Authored] private TextComponentBlock _subtitleText;
    [Authored] private TextComponentBlock? _levelText;
    [Authored] private ImageComponentBlock? _levelImage;
    [Authored] private ImageComponentBlock? _backgroundLeftImage;
    [Authored] private ImageComponentBlock? _backgroundRightImage;
    [Authored] private Picture? _ribbon;

    /// <summary>Of the ribbon, while another one is shown.</summary>
    private Sprite? _usualArt;

    public TextComponentBlock SubtitleText => _subtitleText;

    public void Show(string? localizationKey, string? text)
    {
        _titleText.Show(localizationKey, text);
        Show();
    }

    public void Show(string? text) => Show(null, text);

    public void ShowWithLocalization(string title) => Show(title, null);

    /// <summary>Adds the level to the title; the block itself is shown by its title.</summary>
    public void ShowLevel(int level)
    {
        _levelImage?.ShowImage();
        _levelText?.Show((object)level);
    }

    /// <summary>Gives the ribbon another colour, until the popup has closed.</summary>
    public void SetRibbon(Sprite art)
    {
        if (_ribbon != null)
        {
            _usualArt ??= _ribbon.Art;
            _ribbon.Art = art;
        }
    }

    public void HideBackground() => SetBackgroundActive(false);

    public override void ResetState()
    {
        HideAndReset(_titleText, _subtitleText, _levelText, _levelImage, _backgroundLeftImage, _backgroundRightImage);
        SetBackgroundActive(true);
        if (_usualArt != null)
        {
            SetRibbon(_usualArt);
        }
    }

    private void SetBackgroundActive(bool active)
    {
        if (_backgroundLeftImage != null && _backgroundRightImage != null)
        {
            _backgroundLeftImage.GameObject.Active = _backgroundRightImage.GameObject.Active = active;
        }
    }
}
