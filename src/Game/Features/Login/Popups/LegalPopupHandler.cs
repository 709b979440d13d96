/*
 * Builds a menu of legal links each time it is shown. The terms and privacy buttons are always
 * present and raise events on the login bus, while the engine privacy button depends on an age
 * check and calls the data privacy service directly.
 */
using OmbrelNet.Authentication;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Leads to the terms, to the privacy policy and, for grown players, to their choices about the engine's data.</summary>
public sealed class LegalPopupHandler : PopupHandlerBase<GenericPopupView>
{
    /// <summary>
    /// Evaluated on every OnShow, so a replacement must be set before the popup is shown to affect
    /// its buttons.
    /// </summary>
    public Func<bool> IsOldEnough { get; set; } = CoppaGdprUtil.GetUserCanBeShownContent;

    public override bool CanBackOut => true;

    private static LoginEventBus LoginEvents => ApplicationFacade.GetEventBus<LoginEventBus>();

    public override void OnShow()
    {
        List<ButtonsComponentBlock.ButtonDefinition> buttons =
            [new(ShowTermsOfService, "global_legal_terms"), new(ShowPrivacyPolicy, "global_legal_privacy")];
        // The button is left out of the list altogether when the check fails, not shown disabled.
        if (IsOldEnough())
        {
            buttons.Add(new(ShowEnginePrivacy, "global_engine_privacy"));
        }

        // The view is filled before the base class continues with showing.
        PopupView.Close.Show();
        PopupView.Title.ShowWithLocalization("global_legal_title");
        PopupView.MultiVerticalButtons.ShowButtons(buttons);
        base.OnShow();
    }

    private static void ShowTermsOfService() => LoginEvents.ShowTermsPopup.Invoke();

    private static void ShowPrivacyPolicy() => LoginEvents.ShowPrivacyPopup.Invoke();

    private static void ShowEnginePrivacy() => ApplicationFacade.GetService<IDataPrivacy>()!.OpenEngineAnalyticsPrivacyUrl();
}
