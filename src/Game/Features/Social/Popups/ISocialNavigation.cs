namespace Social;

/// <summary>The game's common popups, for social features that don't know its screens.</summary>
public interface ISocialNavigation
{
    void ShowActionPopup(ActionPopupInfo info);

    void ShowConfirmationPopup(ConfirmationPopupInfo info);

    void ShowYesNoPopup(YesNoPopupInfo info);

    /// <summary>Explains the score of guild raids.</summary>
    void OpenScoreTooltip();
}
