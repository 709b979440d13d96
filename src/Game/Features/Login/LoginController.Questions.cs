using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>The questions of the login, and the player's answers.</content>
public sealed partial class LoginController
{
    private LoginMethodRequiredArgs? _loginArgs;

    private void OnLoginMethodRequired(LoginMethodRequiredArgs args)
    {
        _loginArgs = args;
        SetLoginMethod(LoginType.Visitor);
    }

    private void SetLoginMethod(LoginType type) => _loginArgs?.SetLoginService(FindService(type));

    private void CancelLoginMethod() => _loginArgs?.SetLoginService(null);

    private LoginService? FindService(LoginType type) => type switch
    {
        LoginType.Visitor => _credentialManager.GetLoginMethod(LoginServiceIdentifiers.Visitor),
        LoginType.Facebook => _credentialManager.GetLoginMethod(LoginServiceIdentifiers.Facebook),
        LoginType.GooglePlay => _credentialManager.GetLoginMethod(LoginServiceIdentifiers.Google),
        _ => null,
    };

    private static void CoppaSelectAge(LegislationState state)
    {
        Legislation law = ApplicationFacade.GetService<Coppa>()!;
        if (!law.IsInLegislationCountry || law.CurrentState != LegislationState.Unknown)
        {
            law = ApplicationFacade.GetService<Gdpr>()!;
        }

        law.SetState(state);
        ApplicationFacade.GetEventBus<LoginEventBus>().CoppaStatusChanged.Invoke();
    }

    private void OnTermsOfServiceGate(TermsOfServiceResult result) => AcceptLegalGate();

    private static void AcceptLegalGate()
    {
        var terms = ApplicationFacade.GetService<TermsOfService>()!;
        if (terms.CurrentUrl.Length == 0)
        {
            terms.CurrentUrl = LocalizationManager.GetLocalizedValue("global_legal_terms_url");
        }

        terms.Agree();
    }
}
