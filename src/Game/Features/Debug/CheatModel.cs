using Kelvar.Battle;
using Kelvar.Data;
using Ombrel.Match3Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What a developer can force on battles, boxes and videos. Whoever uses one of the settings keeps it himself.</summary>
public sealed class CheatModel : IModel
{
    public enum CheatToggleType
    {
        InvincibleOpponents = 0,
        InvinciblePlayerDragons = 1,
        UnlimitedSpiritOpponents = 2,
        UnlimitedSpiritPlayerDragons = 3,
        EasyComboMode = 4,
        OpponentsCantAttack = 5,
        OpponentsDoNoDamage = 6,
        IncreasePlayerStats = 7,
    }

    public enum CheatButtonType
    {
        BigButton = 0,
        MediumButton = 1,
        SmallButton = 2,
    }

    public void Clear()
    {
    }

    /// <summary>A tile that is put on the first board.</summary>
    public sealed record CheatTile(CellCoord Coords, TileType Type, TileColor Color);

    /// <summary>A move that is made for the player. -1 stands for what is no part of it.</summary>
    public sealed record ForcedMove(
        CellCoord FromCoords = default,
        CellCoord ToCoords = default,
        int DragonIndex = -1,
        int SelectedEnemyIndex = -1,
        int ToggledCheat = -1,
        int GameOverCheat = -1);

    public sealed class BattleCheatsSettings(bool isSilent)
    {
        /// <summary>A copy with lists of its own.</summary>
        public BattleCheatsSettings(BattleCheatsSettings other, bool isSilent)
            : this(isSilent)
        {
            ActiveCheats = other.ActiveCheats;
            ShowTurnCounter = other.ShowTurnCounter;
            GridSeed = other.GridSeed;
            (ForcedTiles, ForcedMoves) = ([.. other.ForcedTiles], [.. other.ForcedMoves]);
        }

        /// <summary>One bit for each <see cref="CheatToggleType"/>.</summary>
        public int ActiveCheats { get; set; }

        public bool ShowTurnCounter { get; set; }

        public int GridSeed { get; set; }

        public List<CheatTile> ForcedTiles { get; } = [];

        public List<ForcedMove> ForcedMoves { get; } = [];

        public bool IsSilent => isSilent;

        public void Clear()
        {
            ActiveCheats = 0;
            ForcedTiles.Clear();
            ForcedMoves.Clear();
        }
    }

    /// <summary>The prize that comes next out of each box.</summary>
    public sealed class DraftsCheatsSettings
    {
        private readonly Dictionary<string, string> _forcedRewards = [];

        public void SetRewardForBox(string boxId, string rewardId) => _forcedRewards[boxId] = rewardId;

        /// <summary>Gives it once; empty when none is set.</summary>
        public string ConsumeRewardIdForBox(string boxId) => _forcedRewards.Remove(boxId, out var rewardId) ? rewardId : "";

        public void ClearForcedRewardForBox(string boxId) => _forcedRewards.Remove(boxId);
    }

    public sealed class RewardVideoCheatsSettings
    {
        public string? ForcedReward { get; set; }

        public void ClearForcedReward() => ForcedReward = null;
    }
}
