using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>Requests to the one tooltip overlay.</summary>
public sealed class TooltipEventBus : EventBus
{
    /// <summary>Payload: what fills the panel, the dragon, and an event at which the tooltip closes by itself.</summary>
    public readonly BusEvent<Action<IInspectable, BattleAbilityPreviewPanel>, IInspectable, BusEvent?> ShowDragonTooltip = new();

    /// <summary>Payload: resourceType, showCapacity.</summary>
    public readonly BusEvent<ResourceType, bool> ShowResourceTooltip = new();

    public readonly BusEvent ShowWorldAlphaPointTooltip = new();

    /// <summary>Payload: rewardId, chestLevel.</summary>
    public readonly BusEvent<string, int> ShowWorldAlphaChestTooltip = new();

    public readonly BusEvent ShowWorldAlphaKeysTooltip = new();

    /// <summary>Payload: showDamage.</summary>
    public readonly BusEvent<bool> ShowArenaBattleTooltip = new();

    public readonly BusEvent ShowBreedingOddsTooltip = new();
    public readonly BusEvent ShowEliteDragonTooltip = new();
    public readonly BusEvent<Battle.LootBagContent> ShowLootBagContentTooltip = new();
    public readonly BusEvent<Battle.LootBagContent> RefreshLootBagContentTooltip = new();
    public readonly BusEvent<IReadOnlyList<BoardSign>> ShowBoardSignsTooltip = new();
    public readonly BusEvent HideTooltip = new();

    /// <summary>Payload: rewardId, missionDifficulty.</summary>
    public readonly BusEvent<string, MissionDifficulty> ShowDutiesChestTooltip = new();

    /// <summary>Payload: meterNameId, accumulatedRewards.</summary>
    public readonly BusEvent<string, IReadOnlyList<string>> ShowDraftMeterTooltip = new();

    /// <summary>Payload: currentStreak, currentMedalBonus, currentTrophyBonus, firstWinTimestamp.</summary>
    public readonly BusEvent<int, int, int, long> ShowArenaWinStreakTooltip = new();

    /// <summary>Payload: chestId, rewardId.</summary>
    public readonly BusEvent<string, string> ShowDirectChestTooltip = new();

    /// <summary>Payload: the battle's number, and the ids of its rewards.</summary>
    public readonly BusEvent<int, IReadOnlyList<string>> ShowBattleRewardsTooltip = new();

    public readonly BusEvent<DragonData> ShowRoleTooltip = new();
}
