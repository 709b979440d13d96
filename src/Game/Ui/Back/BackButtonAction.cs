/*
 * Lists the outcomes BackButtonController.Do can carry out; a new member needs a case there, or Do
 * throws.
 */
namespace Kelvar;

/// <summary>What the back key can do.</summary>
public enum BackButtonAction
{
    ExitQuitPopup = 0,
    ShowQuitPopup = 1,
    ExitPopup = 2,
    ExitView = 3,
    TransitionToHomeView = 4,
    GoToHomeView = 5,
    ExitTooltip = 6,
    ExitWebview = 7,
    SkipRewardSequence = 8,
    AnswerMessage = 9,
    Wait = 10,
}
