using System.Globalization;
using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Plays the videos that earn rewards. A desktop has no network for them, so it is always the game's own short film, of which nobody
/// else hears.
/// </summary>
public sealed class IronSourceMediator : IRewardVideoMediator
{
    private const int UnnamedReward = -1;

    private VideoClipView? _clip;
    private string _userId = "";

    public Action? OnVideoStartedHandler { get; set; }

    public Action<string>? OnVideoEndedHandler { get; set; }

    public Action<RewardVideoPlacement>? OnVideoRewardedHandler { get; set; }

    public Action<bool>? OnVideoAvailabilityChangedHandler { get; set; }

    public Action? OnVideoClosedByUserHandler { get; set; }

    public bool IsInitialized { get; private set; }

    /// <summary>Does nothing while the videos are switched off, so that the next use tries again.</summary>
    public void Init()
    {
        if (RewardVideoModel.IsSwitchedOn)
        {
            _userId = ApplicationFacade.GetService<IAccountInformation>()!.AccountId().ToString(CultureInfo.InvariantCulture);
            IsInitialized = true;
        }
    }

    public string GetIronSourceUserId() => _userId;

    public bool IsVideoAvailable() => IsInitialized && _clip == null;

    /// <summary>The film doesn't run out. How often it counts is for the server's cooldowns to say.</summary>
    public bool IsWatchLimitReachedForPlacement(string placementName) => false;

    public void WatchVideoForPlacement(string placementName)
    {
        if (!IsVideoAvailable())
        {
            return;
        }

        _clip = VideoClipView.Play(onEnded: () => OnVideoEnded(placementName), onClosed: OnVideoClosedByUser);
        OnVideoStartedHandler?.Invoke();
        OnVideoAvailabilityChangedHandler?.Invoke(false);
    }

    public void OnApplicationPaused(bool isPaused)
    {
        if (_clip.IsAlive)
        {
            _clip.IsPaused = isPaused;
        }
    }

    public string GetAdvertiserId() => ApplicationFacade.GetService<IDeviceInformation>()!.AdvertisingId;

    private void OnVideoEnded(string placementName)
    {
        OnVideoEndedHandler?.Invoke("");
        OnVideoRewardedHandler?.Invoke(new RewardVideoPlacement(placementName, UnnamedReward, RewardQuantity: 1));
    }

    private void OnVideoClosedByUser()
    {
        _clip = null;
        OnVideoClosedByUserHandler?.Invoke();
        OnVideoAvailabilityChangedHandler?.Invoke(true);
    }
}
