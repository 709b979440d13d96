using Kelvar.Data;

namespace Kelvar.Battle;

/// <content>What the feature that starts a battle says about it.</content>
public sealed partial class BattleModel
{
    /// <summary>The lighting of the scene.</summary>
    public enum DifficultyGraphicSetting
    {
        Day = 0,
        Dusk = 1,
        Night = 2,
    }

    /// <summary>What it costs to start a battle, and to continue it.</summary>
    public sealed record BattleEnergyCost(ResourceType EnergyType, int Cost);

    /// <summary>The place of a battle in a series.</summary>
    public readonly record struct BattleProgress(int CurrentProgress, int MaxProgress);

    /// <summary>The set-up of the battle.</summary>
    public sealed class BattleSetupInfo
    {
        public BattleType Type { get; set; }

        public DifficultyGraphicSetting GraphicSetting { get; set; }

        public BattleEnergyCost EnergyCost { get; set; } = new(ResourceType.PuzzleEnergy, 3);

        /// <summary>The rewards that the battle can give.</summary>
        public List<Entity> RewardsToGive { get; set; } = [];

        /// <summary>The full health of an alpha whose battles share it; 0 takes the health of its kind.</summary>
        public int AlphaHp { get; set; }

        /// <summary>Damage that the alpha has taken in earlier battles.</summary>
        public int AlphaDamageDealt { get; set; }

        public string? WorldAlphaEventId { get; set; }

        public string BattleTitle { get; set; } = "";

        public BattleProgress Progress { get; set; } = new(0, 1);

        public string EnvironmentId { get; set; } = Kelvar.Data.EnvironmentId.Forest.ToString().ToLowerInvariant();

        /// <summary>The colours of the board; null for all.</summary>
        public List<int>? ValidTiles { get; set; }

        public int PlayerTeamPower { get; set; }

        public int EnemyTeamPower { get; set; }

        public string? ChallengeDataId { get; set; }

        public string? ChallengeRewardId { get; set; }

        public string? QuestId { get; set; }
    }
}
