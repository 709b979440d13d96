using Kelvar.Navigation;
using Zodireru.Mvc;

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
    }

    public void SetUserId(string userId)
    {
    }

    public void RequestContent()
    {
    }

    public void ShowContent()
    {
        var isStillThere = ScreenGate.RememberPlace();
        ApplicationFacade.GetManager<IBackend>().VisitOfferWall(new())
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
}
