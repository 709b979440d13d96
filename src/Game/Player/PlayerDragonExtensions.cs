using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar;

/// <summary>What follows for an owned dragon from the content about its kind.</summary>
public static class PlayerDragonExtensions
{
    private const int None = -1;

    extension(PlayerDragonData dragon)
    {
        /// <summary>The kind; none when the content doesn't know it.</summary>
        public DragonData? Data => DatabaseManager.Content.Find<DragonDatabase>()?.GetDragonById(dragon.Id);

        public int MaxHp => dragon.Data?.GetHp(dragon) ?? 0;

        public int Attack => dragon.Data?.GetAttack(dragon) ?? 0;

        public int Defense => dragon.Data?.GetDefense(dragon) ?? 0;

        public int ExpRequirementForNextLevel => dragon.Data?.GetXpRequirement(dragon.Level) ?? 0;

        public bool IsExpFull => dragon.ExpPoints >= dragon.ExpRequirementForNextLevel;

        /// <summary>-1 at the highest tier.</summary>
        public int NextTier => dragon.Tier < (dragon.Data?.MaxTier ?? 0) ? dragon.Tier + 1 : None;

        /// <summary>The level that training asks for; -1 at the highest tier.</summary>
        public int NextTrainLevel => dragon.NextTier >= 1 ? DatabaseManager.Content.GetTrainLevel(dragon.NextTier) : None;

        public bool IsReadyToTrain => dragon.Tier == 0 || (dragon.NextTrainLevel >= 1 && dragon.Level >= dragon.NextTrainLevel);

        public bool IsAtMaxLevel => dragon.Level >= dragon.Data?.MaxLevel;

        public bool IsAtMaxAbilityRank => PlayerDragonData.IsHighestAbilityRank(dragon.AbilityRank);

        public bool CanReleaseDragons => !(dragon.IsAtMaxAbilityRank && dragon.IsAtMaxLevel);

        /// <summary>The level as players see it: it starts over with each training.</summary>
        public int FakeLevel => Math.Max(dragon.Level - DatabaseManager.Content.GetTrainLevel(dragon.Tier), 1);

        public int FakeNextTrainLevel => Math.Max(dragon.NextTrainLevel - DatabaseManager.Content.GetTrainLevel(dragon.Tier), 1);

        public bool HasJustBeenTrained => dragon.FakeLevel <= 1 && dragon.ExpPoints < 1;

        public static bool IsHighestAbilityRank(int rank) => rank >= OrvaneConfig.LoadedConfig?.NurturingConfig?.AbilityRankMax;

        public int GetPowerRating() => dragon.Data is { } kind && kind.Species.CanBeTrained()
            ? kind.GetPowerRating(dragon.Level, dragon.Tier, dragon.AbilityRank)
            : 0;

        public OrderedDictionary<ResourceType, int> GetResourceTrainingRequirement(int tier) => dragon.Data?.GetResourceTrainingRequirement(tier) ?? [];

        public int GetDragonCopyTrainingRequirement(int tier) => dragon.Data?.GetDragonCopyTrainingRequirement(tier) ?? 0;
    }

    extension(DragonData)
    {
        /// <summary>The level at which the training to a tier is due.</summary>
        public static int GetTrainLevel(int tier) => DatabaseManager.Content.GetTrainLevel(tier);

        public static int GetTierForLevel(int level) => DatabaseManager.Content.GetTierForLevel(level);
    }
}
