using Kelvar;

namespace Social;

/// <summary>The game's common popups, for social features that don't know its screens.</summary>
public interface ISocialNavigation
{
    void ShowActionPopup(ActionPopupInfo info);

    Question ShowConfirmationPopup(ConfirmationPopupInfo info);

    /// <summary>Tells the outcome of something that the player did, which may have taken long.</summary>
    void ShowOutcome(ConfirmationPopupInfo info);

    Question ShowYesNoPopup(YesNoPopupInfo info);

    /// <summary>Explains the score of guild raids.</summary>
    void OpenScoreTooltip();
}
