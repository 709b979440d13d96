using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The conditions of a subscription, with the ways to the terms and to the privacy policy.</summary>
public sealed partial class LegalsComponentBlock : ComponentBlockBase
{
    /// <summary>None where there is room only for the two ways.</summary>
    [Authored] private TextComponentBlock? _text;

    public new void Show()
    {
        _text?.Show(LocalizationUtils.GetLegalsText().TrimEnd());
        base.Show();
    }

    public override void ResetState() => _text?.ResetState();

    public void OnTermsButtonPressed() => ApplicationFacade.GetEventBus<LoginEventBus>().ShowTermsPopup.Invoke();

    public void OnPolicyButtonPressed() => ApplicationFacade.GetEventBus<LoginEventBus>().ShowPrivacyPopup.Invoke();
}
