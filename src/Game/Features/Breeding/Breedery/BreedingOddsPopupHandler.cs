/*
 * Fills a popup with a title, a message and the boost gauge. Both texts are read in OnShow, so the
 * caller has to set them before that runs.
 */
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells the player something about the boost, with its gauge.</summary>
public sealed class BreedingOddsPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public string TitleText { get; set; } = "";

    public string MessageText { get; set; } = "";

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.Show(TitleText);
        PopupView.BreedingOdds.Show(showInfoButton: false, MessageText, showTimer: false);
        PopupView.Close.Show();
        base.OnShow();
    }
}
