using Kelvar.Core;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The book of dragons and its rewards.</summary>
public sealed class BookEventBus : EventBus
{
    public readonly BusEvent RegisterRoster = new();

    /// <summary>Payload: familyId, count.</summary>
    public readonly BusEvent<string, int> ClaimReward = new();

    /// <summary>Takes what all families have ready.</summary>
    public readonly BusEvent ClaimAllRewards = new();

    /// <summary>Payload: familyId, count, rewards.</summary>
    public readonly BusEvent<string, int, RewardPayload> OnRewardClaimed = new();

    /// <summary>Payload: anchor, sprite, amount.</summary>
    public readonly BusEvent<RectTransform, Sprite?, string> ShowTooltip = new();
}
