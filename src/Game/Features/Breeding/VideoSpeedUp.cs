using AudioSystem;
using Kelvar.Core;
using Kelvar.Data.OnlineOptions;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Gets the token of a video that shortens a wait: the one that the player holds, or one for a video that is shown now.</summary>
public sealed class VideoSpeedUp(PlacementCategory placement) : IDisposable
{
    private readonly BusConnections _whileWatching = new();

    public string PlacementId => placement.Value;

    public string AdContext => RewardVideoModel.GetContextForPlacement(placement).ToString();

    public static RewardVideoPlacementState GetState(PlacementCategory placement) =>
        ApplicationFacade.GetModel<RewardVideoModel>().GetStateForPlacement(placement);

    /// <summary>The time that a video saves, as a button tells it, or that the whole rest of the wait costs nothing.</summary>
    /// <param name="timeLeft">Milliseconds.</param>
    public static string GetEffectText(PlacementCategory placement, long timeLeft)
    {
        var seconds = (OrvaneConfig.GetPlacementById(placement.Value)?.SpeedupEffect ?? 0) * TimeModel.MinutesToSecondsInt;
        return timeLeft <= seconds * TimeModel.SecondsToMsLong ? LocalizationManager.GetLocalizedValue("market_free_banner") : "-" + StringUtil.GetDurationString(seconds);
    }

    /// <param name="over">When no video is running any more and no token has come. One that comes late is still spent.</param>
    public void Obtain(Action obtained, Action over)
    {
        _whileWatching.Dispose();
        switch (GetState(placement))
        {
            case RewardVideoPlacementState.ReadyToCollect:
                obtained();
                break;
            case RewardVideoPlacementState.ReadyToWatch:
                Watch(obtained, over);
                break;
            default:
                over();
                break;
        }
    }

    /// <summary>The server has taken the token.</summary>
    public void Celebrate(string placeId)
    {
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().RewardVideoInteract.Invoke(placement, RewardVideoFunnel.AdReward, placeId);
        AudioPlayer.PlayOnce(AudioEvents.Miscellaneous.GetSpeedUp());
    }

    public void Dispose() => _whileWatching.Dispose();

    /// <summary>A network may close its video before or after it has told of the reward.</summary>
    private void Watch(Action obtained, Action over)
    {
        var events = ApplicationFacade.GetEventBus<RewardVideoEventBus>();
        _whileWatching.Connect(events.OnVideoClosed, over);
        _whileWatching.Connect(events.OnVideoResourceReceived, () =>
        {
            _whileWatching.Dispose();
            if (GetState(placement) == RewardVideoPlacementState.ReadyToCollect)
            {
                obtained();
            }
        });
        ApplicationFacade.GetManager<RewardVideoManager>().WatchVideoForPlacement(placement);
    }
}
