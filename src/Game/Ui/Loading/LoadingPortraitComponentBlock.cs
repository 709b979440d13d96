/*
 * Colours the background and the bar's fill by dragon class; Show must come first, since it sets
 * the colours and empties the bar that SetProgress then moves.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Stands in for a portrait that is still on its way.</summary>
public sealed partial class LoadingPortraitComponentBlock : ComponentBlockBase
{
    [Authored] private ImageComponentBlock _background;
    [Authored] private ImageComponentBlock _progressBarFill;
    [Authored] private CustomSlider _progressBar;

    public void Show(DragonClass dragonClass)
    {
        _background.ShowWithColor(Swatches.DragonClasses.GetPortraitLoadingBg(dragonClass));
        _progressBarFill.ShowWithColor(Swatches.DragonClasses.GetPortraitLoadingFill(dragonClass));
        // Emptied before the block appears, so that a reused one doesn't start with the progress
        // of the portrait before.
        SetProgress(0);
        Show();
    }

    public void SetProgress(float progress) => _progressBar.SetValue(progress, 1);

    public override void ResetState() => HideAndReset(_background, _progressBarFill);
}
