using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Makes one state of each placement out of the options, the server's state, the player's tokens and the videos at hand.</summary>
public sealed class RewardVideoModel : IModel
{
    private const string ServiceName = "IRONSOURCE";

    private static readonly Dictionary<PlacementCategory, RewardVideoContext> Contexts = new()
    {
        [PlacementCategory.HomeView] = RewardVideoContext.HUD,
        [PlacementCategory.BreederySpeedup] = RewardVideoContext.BreedingTimeBoost,
        [PlacementCategory.HatcherySpeedup] = RewardVideoContext.HatchingTimeBoost,
        [PlacementCategory.FreeDraft] = RewardVideoContext.FreeDraft,
    };

    /// <summary>None before the first full state.</summary>
    public RewardVideosStateData? RewardVideosStateData { get; set; }

    /// <summary>Neither the options nor the status of the services have switched the videos off.</summary>
    internal static bool IsSwitchedOn =>
        AvailabilityConfig.IsFeatureAvailable(Feature.RewardVideo) && !ApplicationFacade.GetService<IDisabledServices>()!.IsDisabled(ServiceName);

    private static RewardVideoManager Manager => ApplicationFacade.GetManager<RewardVideoManager>();

    public static PlacementCategory? GetPlacementCategory(string? id) => Contexts.Keys.FirstOrDefault(placement => placement.Value == id);

    public static RewardVideoContext GetContextForPlacement(PlacementCategory? placement) =>
        placement == null ? RewardVideoContext.Unknown : Contexts.GetValueOrDefault(placement);

    public bool IsFeatureAvailable() => IsSwitchedOn && !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();

    public RewardVideoPlacementState GetStateForPlacement(string id) => GetStateForPlacement(GetPlacementCategory(id));

    /// <summary>A token that the player holds can be spent whatever stands in the way of another video.</summary>
    public RewardVideoPlacementState GetStateForPlacement(PlacementCategory? placement) =>
        placement == null || OrvaneConfig.GetPlacementById(placement.Value) is not { } config ? RewardVideoPlacementState.NotAvailable
        : ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(config.ResourceId) > 0 ? RewardVideoPlacementState.ReadyToCollect
        : GetCooldownRemainingTime(placement) > 0 ? RewardVideoPlacementState.InCooldown
        : Manager.IsWatchLimitReachedForPlacement(placement) ? RewardVideoPlacementState.WatchLimitReached
        : Manager.IsVideoAvailableForPlacement(placement) ? RewardVideoPlacementState.ReadyToWatch
        : RewardVideoPlacementState.NotAvailable;

    /// <summary>Milliseconds, never below 0.</summary>
    public long GetCooldownRemainingTime(PlacementCategory placement) =>
        OrvaneConfig.GetPlacementById(placement.Value) is { } config && RewardVideosStateData is { } videos
            ? videos.GetCooldownRemainingTime(config, ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp)
            : 0;

    /// <summary>Sees to a video whose end the server has never heard of.</summary>
    public void LookForUpdate()
    {
        if (RewardVideosStateData?.PlacementBeingWatched is { Length: > 0 } id)
        {
            Manager.RepairRewardVideoState(id);
        }
    }

    public void Clear()
    {
    }
}
