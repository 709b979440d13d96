/*
 * Shows the roster offer, and on OnSubscribe opens the subscription popup with a callback that
 * closes the surrounding popup and loads the home view if the player is still in the same place.
 */
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Tells a player whose roster is full that members have more room.</summary>
public sealed partial class VipRosterOfferComponentBlock : ComponentBlockBase
{
    [Authored] private VipDetailRosterOffer _offer;

    private Action? _closePopupAction;

    public void Show(int amount, Action? closePopupAction)
    {
        _closePopupAction = closePopupAction;
        _offer.Setup(amount);
        Show();
    }

    public override void ResetState() => _offer.Clear();

    public void OnSubscribe()
    {
        // Both are taken at the press: a later Show may replace the field before the callback
        // runs, and the place must be the one the player subscribed from.
        var (close, isStillThere) = (_closePopupAction, ScreenGate.RememberPlace());
        ApplicationFacade.GetEventBus<SubscriptionEventBus>().ShowSubscriptionPopup.Invoke(SubscriptionPurchaseEntryPoint.Roster, () =>
        {
            close?.Invoke();
            if (isStillThere())
            {
                ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
            }
        });
    }
}
