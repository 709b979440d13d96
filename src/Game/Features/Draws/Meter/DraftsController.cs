using Kelvar.Core;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Claims the draft meter, and shows it after a draw.</summary>
public sealed class DraftsController : IController
{
    private readonly BusConnections _connections = new();
    private readonly DraftsModel _model = ApplicationFacade.GetModel<DraftsModel>();
    private readonly DraftsEventBus _events = ApplicationFacade.GetEventBus<DraftsEventBus>();
    private readonly LeasedSwitch _claiming = new();

    public DraftsController()
    {
        _connections.Connect(_events.ClaimDraftMeter, Claim);
        _connections.Connect(_events.ShowDraftNotification, ShowBanner);
    }

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    private void Claim()
    {
        if (_claiming.IsHeld)
        {
            return;
        }

        // One that burnt away is claimed by the game itself.
        var isAskedFor = !_model.ShouldBurnDraftMeter();
        _claiming.HoldUntilAnswered(ApplicationFacade.GetManager<IBackend>().ClaimDraftMeter(new()))
            .AddFulfilled(OnClaimed)
            .AddFailed(error =>
            {
                if (isAskedFor)
                {
                    NetworkUtil.HandleErrorWithRetry(error, ClaimIfStillFull, inBootstrap: false);
                }
            });
    }

    /// <summary>With full stores, a claim whose answer was lost has left no other trace.</summary>
    private void ClaimIfStillFull()
    {
        if (_model.IsDraftMeterClaimable())
        {
            Claim();
        }
    }

    private void OnClaimed(ClaimDraftMeterResponse answer)
    {
        var wasBurnt = _model.ShouldBurnDraftMeter();
        _model.DraftsStateData = answer.Drafts;

        // The player has just seen its chest open, in the question whether he wants twice as much.
        new Delivery(null, answer.UpdatedResources, answer.TrustState, answer.Rewards) { ComesFromChest = true }.Take();
        if (wasBurnt)
        {
            _events.BurnMeter.Invoke();
        }
    }

    private void ShowBanner(int? previousPoints)
    {
        if (previousPoints is { } points && _model.IsMeterShown)
        {
            var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
            var queued = navigation.EnqueueTopBanner<DraftMeterTopBannerHandler>(out var banner);
            banner.PreviousPoints = points;
            queued.AddFulfilled(_ => navigation.DoShowAllTopBanners());
        }
    }
}
