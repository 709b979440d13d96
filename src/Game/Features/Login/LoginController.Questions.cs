/*
 * Shows the popups for what the login needs to know, and passes the answers on: the way to log in,
 * the player's age and the terms. The args of a login question stay in _loginArgs until
 * SetLoginMethod or CancelLoginMethod answers them. The preferences in _lastLoginInfo hold both
 * the times of past logins and the versions of the legal texts, the latter compared by
 * CheckLegalVersion.
 */
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>The questions of the login, and the player's answers.</content>
public sealed partial class LoginController
{
    /// <summary>
    /// Links the popup's buttons to the services' identifiers, and its order is the order in which
    /// they are offered.
    /// </summary>
    private static readonly (LoginType Type, string Identifier)[] OfferedLogins =
    [
        (LoginType.Visitor, LoginServiceIdentifiers.Visitor),
        (LoginType.Facebook, LoginServiceIdentifiers.Facebook),
        (LoginType.GooglePlay, LoginServiceIdentifiers.Google),
    ];

    private CoreMultiLoginPopupHandler? _loginPopupHandler;
    private LoginMethodRequiredArgs? _loginArgs;

    private void OnLoginMethodRequired(LoginMethodRequiredArgs args)
    {
        // Kept even when the popup is already open, so that the answer reaches the newest
        // question.
        _loginArgs = args;
        if (!_loginPopupHandler.IsAlive)
        {
            ShowLoginMethodPopup(args);
        }
    }

    private void ShowLoginMethodPopup(LoginMethodRequiredArgs args)
    {
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().BasicTutorialStep.Invoke("LoginPrompt");
        _loginPopupHandler = LoginPopup.Open<CoreMultiLoginPopupHandler>();
        // A login is offered only if it stands in the table and the server's question lists it
        // too.
        foreach (var (type, identifier) in OfferedLogins.Where(login => args.AvailableServices.Any(service => service.Identifier == login.Identifier)))
        {
            _loginPopupHandler.Offer(type, GetDaysSinceLastLogin(identifier));
        }
    }

    /// <summary>
    /// Whole days, cut off and not rounded: 47 hours give 1. Null means that no login this way is
    /// remembered.
    /// </summary>
    private int? GetDaysSinceLastLogin(string identifier) =>
        _lastLoginInfo.TryGet<DateTimeOffset>(identifier, out var time) ? (int)(FrameTime.Provider.GetUtcNow() - time).TotalDays : null;

    private void SetLoginMethod(LoginType type)
    {
        _loginPopupHandler?.Close();
        _loginPopupHandler = null;
        _isLoggingWithFacebook = type == LoginType.Facebook;
        // The type must stand in the table, since Find gives a null identifier for one that
        // doesn't.
        var identifier = Array.Find(OfferedLogins, login => login.Type == type).Identifier;
        _loginArgs?.SetLoginService(_credentialManager.GetLoginMethod(identifier));
    }

    private void CancelLoginMethod()
    {
        _isLoggingWithFacebook = false;
        // Null answers the question without choosing a service.
        _loginArgs?.SetLoginService(null);
    }

    private void OnCoppaGate() => LoginPopup.Open<CoppaPopupHandler>().Show(CoppaPopupHandler.AgeQuestion.OfCountry());

    private void OnGdprGate(int ageLimit) => OnCoppaGate();

    private void CoppaSelectAge(LegislationState state)
    {
        // The answer goes to Coppa while that is unknown and applies in the country, otherwise to
        // Gdpr.
        CoppaGdprUtil.FindOpenQuestion().SetState(state);
        _loginEventBus.CoppaStatusChanged.Invoke();
    }

    private void OnTermsOfServiceGate(TermsOfServiceResult result) =>
        LoginPopup.Open<LegalGatePopupHandler>().ShowCoppaTextButton(ApplicationFacade.GetService<Coppa>()!.CurrentState);

    private void AcceptLegalGate()
    {
        var terms = ApplicationFacade.GetService<TermsOfService>()!;
        // Filled in before Agree, so that the agreement has an address to refer to.
        if (terms.CurrentUrl.Length == 0)
        {
            terms.CurrentUrl = LocalizationManager.GetLocalizedValue("global_legal_terms_url");
        }

        terms.Agree();
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().BasicTutorialStep.Invoke("LegalGateAccepted");
    }

    /// <summary>Shows the terms again when they or the privacy policy have changed since the last start.</summary>
    private void CheckLegalVersion()
    {
        var options = OrvaneConfig.LoadedConfig?.GeneralConfig;
        // Both results are taken before they are combined: within the condition, a change of the
        // terms would skip the second call and leave the privacy version unrecorded.
        var termsChanged = HasChanged("TermsOfServiceVersion", options?.TermsOfServiceVersion ?? 0);
        var privacyChanged = HasChanged("PrivacyPolicyVersion", options?.PrivacyPolicyVersion ?? 0);
        _lastLoginInfo.SaveToDisk();
        if (termsChanged || privacyChanged)
        {
            LoginPopup.Open<LegalGatePopupHandler>();
        }
        else
        {
            _loginEventBus.LegalVersionChecked.Invoke();
        }
    }

    private bool HasChanged(string key, int version)
    {
        // A first start has nothing stored and counts as unchanged. With 3 stored and 4 given this
        // is true once, because 4 is stored right after.
        var isOther = _lastLoginInfo.TryGet<int>(key, out var seen) && seen != version;
        _lastLoginInfo.Set(key, version);
        return isOther;
    }

    private void ShowTermsPopup() => OpenPage("global_legal_terms_url");

    private void ShowPrivacyPopup() => OpenPage("global_legal_privacy_url");

    /// <summary>Pages without an address of their own stand with the web services.</summary>
    private static void OpenPage(string key)
    {
        // The root only completes a relative address; a full one in the localized text replaces
        // it.
        var root = ApplicationFacade.GetService<INetworkInformation>()!.RootUrl;
        WebAddress.Open(new Uri(new Uri(root), LocalizationManager.GetLocalizedValue(key)).AbsoluteUri);
    }
}
