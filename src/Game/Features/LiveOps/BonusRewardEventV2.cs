/*
 * Holds the live event that pairs a trigger reward with a bonus reward, as read from the wire.
 * Validation runs downwards: the event passes its object to GenericValidator, and the object
 * passes on its pairs. BrimloController keeps only the events that pass, so one bad pair costs the
 * whole event its extras.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Schedules extras that come with some rewards.</summary>
[TemplateType("754D8D25-021E-4E05-85FB-3E7CBDE682A1")]
public sealed class BonusRewardEventV2 : BrimloEvent, ISelfValidating
{
    [WireName("bonusrewardobject"), Configurable] public BonusRewardBrimloObjectV2? BonusRewardObject { get; set; }

    [WireName("dummyField")] public bool mandatoryBrimloEventDefaultField { get; set; } = true;

    /// <summary>
    /// Empty and never null when the object or its list is missing, but single entries may still be
    /// null.
    /// </summary>
    public IReadOnlyList<BonusRewardPair?> Rewards => BonusRewardObject?.Rewards ?? [];

    public override string GetDescription() => "This is a Brimlo Bonus Reward event";

    public bool IsValid(string? fallbackName)
    {
        if (BonusRewardObject == null)
        {
            Log.Warning($"An active BonusRewardEvent included in campaign {fallbackName} has no Bonus-Reward-Pairs associated to it. It was filtered out.");
        }

        return GenericValidator.IsValid(BonusRewardObject, fallbackName);
    }
}

/// <summary>The extras of one event.</summary>
[TemplateType("FAE66770-1954-47D4-817D-C883ABC22FF7")]
public sealed class BonusRewardBrimloObjectV2 : BrimloObject, ISelfValidating
{
    [WireName("rewards"), Configurable] public List<BonusRewardPair?>? Rewards { get; set; }

    /// <summary>
    /// Needs at least one pair, and all of them valid. Counting instead of stopping at the first
    /// bad one lets each faulty pair log its own warning: with three pairs and one without a bonus,
    /// 2 is not 3 and the object fails.
    /// </summary>
    public bool IsValid(string? fallbackName) => Rewards is [_, ..] && Rewards.Count(pair => GenericValidator.IsValid(pair, fallbackName)) == Rewards.Count;
}

/// <summary>Whoever is given the one reward gets the other with it.</summary>
[TemplateType("E14AB8FF-E909-4C41-A2A7-B5CF5EC982D0")]
public sealed class BonusRewardPair : BrimloObject, ISelfValidating
{
    [WireName("reward_id"), Configurable] public RewardsDatabase.RewardsDatabaseReference? TriggerReward { get; set; }

    [WireName("bonus_id"), Configurable] public RewardsDatabase.RewardsDatabaseReference? BonusReward { get; set; }

    /// <summary>None when the content doesn't have it.</summary>
    public string? TriggerRewardGuid => field ??= GuidOf(TriggerReward);

    /// <summary>
    /// A found guid is kept, so a later change of BonusReward doesn't show. A miss is not kept and
    /// is looked up again at the next read.
    /// </summary>
    public string? BonusRewardGuid => field ??= GuidOf(BonusReward);

    public bool IsValid(string? fallbackName)
    {
        // Checks only that the references are set, not that the content has them, so a valid pair
        // can still have a null guid. When both are missing, only the trigger is named.
        var missing = TriggerReward == null ? "trigger" : BonusReward == null ? "bonus" : null;
        if (missing != null)
        {
            Log.Warning($"A {missing} reward reference is missing from an active BonusReward event in campaign {fallbackName}. The event was filtered out.");
        }

        return missing == null;
    }

    private static string? GuidOf(RewardsDatabase.RewardsDatabaseReference? reward) => RewardsDatabase.Get().GetEntityByName(reward?.Id)?.Guid;
}
