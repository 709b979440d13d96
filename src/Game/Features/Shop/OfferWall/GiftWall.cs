using Kelvar.Data;
using Kelvar.Navigation;
using Kelvar.Shop;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Stands where a phone has a wall of advertisers' offers: a popup with a small gift each day.</summary>
public sealed class GiftWall : IOfferWall, IOfferWall.IPlacement
{
    public event Action? Connected;

    /// <summary>It is ready from the start.</summary>
    public event Action<IOfferWall.IPlacement>? ContentReady { add { } remove { } }

    /// <summary>Nothing has to be asked for afterwards: the server tells of the gift at once.</summary>
    public event Action<IOfferWall.IPlacement>? ContentDismissed { add { } remove { } }

    public bool IsConnected { get; private set; }

    public bool IsContentReady => true;

    public IOfferWall.IPlacement CreatePlacement(string name) => this;

    public void Connect(string? key)
    {
        IsConnected = true;
        Connected?.Invoke();
        RequestContent();
    }

    public void SetUserId(string userId)
    {
    }

    /// <summary>The shop's card says how long it is until the next gift, and whoever lacks runes hears whether one waits.</summary>
    public void RequestContent() => Visit();

    public void ShowContent()
    {
        var isStillThere = ScreenGate.RememberPlace();
        Visit()
            .AddFulfilled(visit =>
            {
                if (isStillThere())
                {
                    ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<GiftWallPopupHandler>(out var popup);
                    popup.Visit = visit;
                }
            })
            .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, ShowContent, inBootstrap: false));
    }

    /// <param name="collect">Takes the gift along, if there is one.</param>
    public static Promise<VisitOfferWallResponse, BackendError> Visit(bool collect = false) =>
        ApplicationFacade.GetManager<IBackend>().VisitOfferWall(new() { Collect = collect }).AddFulfilled(static visit =>
        {
            ApplicationFacade.GetModel<ShopModel>().NextGiftTime = visit.NextGiftTime;
            ApplicationFacade.GetEventBus<ShopEventBus>().NextGiftTold.Invoke();
        });
}
