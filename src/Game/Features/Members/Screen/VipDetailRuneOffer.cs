using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The daily runes, with the way to the rules by which they grow.</summary>
public sealed class VipDetailRuneOffer : Component
{
    public void OnInfo() => ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<VipInfoPopupHandler>();
}
