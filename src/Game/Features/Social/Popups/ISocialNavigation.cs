using Kelvar;
using Kelvar.Data;

namespace Social;

/// <summary>The game's common popups, for social features that don't know its screens.</summary>
public interface ISocialNavigation
{
    /// <summary>Tells what has turned out, and what can be done about it. Where the player is busy, that is done by itself.</summary>
    void ShowActionPopup(ActionPopupInfo info);

    Question ShowConfirmationPopup(ConfirmationPopupInfo info);

    /// <summary>Tells the outcome of something that the player did, which may have taken long.</summary>
    /// <returns>Ends when he has been told.</returns>
    Question ShowOutcome(ConfirmationPopupInfo info);

    /// <summary>The same for something that has failed.</summary>
    void ShowError(ErrorType errorType);

    Question ShowYesNoPopup(YesNoPopupInfo info);

    /// <summary>Explains the score of guild raids.</summary>
    void OpenScoreTooltip();
}
