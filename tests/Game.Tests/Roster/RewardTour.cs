using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests;

/// <summary>How a tourist gets through the screen of the rewards.</summary>
internal static class RewardTour
{
    /// <summary>Waits for the rewards, and taps them away one after the other.</summary>
    public static void SeeRewards(this Tourist tourist)
    {
        tourist.Until(() => Tourist.Screen.CurrentView is RewardSequenceView, "the rewards");
        tourist.Until(
            () =>
            {
                (Tourist.Screen.CurrentView as RewardSequenceView)?.OnTap();
                return Tourist.Screen.CurrentView is not RewardSequenceView || Tourist.Screen.CurrentPopup != null;
            },
            "the last reward");
        tourist.Settle();
    }

    /// <summary>Shows a gain as a feature would, without anything having been won.</summary>
    public static void Play(RewardPayload rewards, string[]? newKinds = null, Dictionary<string, int>? trustBefore = null, bool freePull = false) =>
        ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(
            new RewardSequencePayload(rewards, newKinds, trustBefore ?? [], null, freePull) { CanRate = false }, RewardSequenceStep.PlayAllSteps);

    public static RewardPayload Gain(Dictionary<ResourceType, int>? resources = null, Dictionary<string, int>? trust = null, params string[] kinds) =>
        new(resources, kinds.Select(static kind => new PlayerDragonData { Uid = kind, Id = kind }), trust, null);
}
