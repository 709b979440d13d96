using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Asks the player to accept the terms and the privacy policy. There is no way around it.</summary>
public sealed partial class LegalGatePopupHandler : LoginPopup
{
    [Authored] private Label _continueButtonText;

    private LegislationState? _coppaState;

    /// <summary>Reports the player's age once the terms are accepted.</summary>
    public void Show(LegislationState coppaState)
    {
        _coppaState = coppaState;
        ShowCoppaTextButton(coppaState);
    }

    public void ShowCoppaTextButton(LegislationState coppaState)
    {
        if (coppaState == LegislationState.Underage)
        {
            _continueButtonText.Text = LocalizationManager.GetLocalizedValue("coppa_legal_button");
        }
    }

    public void ShowTerms() => LoginEvents.ShowTermsPopup.Invoke();

    public void ShowPrivacy() => LoginEvents.ShowPrivacyPopup.Invoke();

    public void OnAccept()
    {
        LoginEvents.AcceptLegalGate.Invoke();
        if (_coppaState is { } state)
        {
            ApplicationFacade.GetEventBus<CoppaEventBus>().AgeSelected.Invoke(state);
        }
        else
        {
            LoginEvents.LegalVersionChecked.Invoke();
        }

        Close();
    }
}
