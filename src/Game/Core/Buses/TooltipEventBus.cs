/*
 * Carries requests for the tooltip from features to whoever draws it. The events that show a
 * tooltip pass ids and numbers rather than finished texts, so the listener has to look up what to
 * display. HideTooltip names no tooltip, in keeping with there being one overlay.
 */
using Kelvar.Core;

namespace Kelvar;

/// <summary>Requests to the one tooltip overlay.</summary>
public sealed class TooltipEventBus : EventBus
{
    public readonly BusEvent ShowWorldAlphaPointTooltip = new();

    /// <summary>Payload: rewardId, chestLevel.</summary>
    public readonly BusEvent<string, int> ShowWorldAlphaChestTooltip = new();

    public readonly BusEvent ShowWorldAlphaKeysTooltip = new();

    /// <summary>Payload: showDamage.</summary>
    public readonly BusEvent<bool> ShowArenaBattleTooltip = new();

    public readonly BusEvent ShowBreedingOddsTooltip = new();
    public readonly BusEvent ShowEliteDragonTooltip = new();
    public readonly BusEvent HideTooltip = new();

    /// <summary>Payload: meterNameId, accumulatedRewards.</summary>
    public readonly BusEvent<string, IReadOnlyList<string>> ShowDraftMeterTooltip = new();

    /// <summary>Payload: currentStreak, currentMedalBonus, currentTrophyBonus, firstWinTimestamp.</summary>
    public readonly BusEvent<int, int, int, long> ShowArenaWinStreakTooltip = new();

    /// <summary>Payload: chestId, rewardId.</summary>
    public readonly BusEvent<string, string> ShowDirectChestTooltip = new();

    /// <summary>
    /// These five carry one value each and do not say which tooltip it is for, so sender and
    /// listener must agree on that.
    /// </summary>
    public readonly BusEvent<string> Title = new();
    public readonly BusEvent<string> Subtitle = new();
    public readonly BusEvent<string> Message = new();
    public readonly BusEvent<IReadOnlyList<string>> Rewards = new();
    public readonly BusEvent<bool> HasProtection = new();
}
