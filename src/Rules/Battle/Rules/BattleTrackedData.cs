using Kelvar.Data;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>The statistics of a battle, turn by turn.</summary>
public sealed class BattleTrackedData
{
    public OrderedDictionary<int, BattleTurnInfo> BattleTurnInfos { get; } = [];

    /// <summary>The player's team in order.</summary>
    public List<PlayerDragonInfo> PlayerDragons { get; } = [];

    /// <summary>How often the player's team has used an ability, also before he has paid to fight on.</summary>
    public int PlayerCasts { get; private set; }

    /// <summary>How many moves on end the player has made while a dragon of his could have done some good with its ability, the longest time.</summary>
    public DragonValues LongestWaits { get; } = new();

    private DragonValues Waits { get; } = new();

    /// <summary>The health that each enemy has really taken, however much harder its last blow was.</summary>
    public DragonValues Taken { get; } = new();

    /// <summary>The part of it that each has taken by striking back.</summary>
    public DragonValues StruckBack { get; } = new();

    /// <summary>The health that others really got back from each enemy.</summary>
    public DragonValues HealedOthers { get; } = new();

    /// <summary>How many gems of the player have struck nobody, because no enemy stood over them.</summary>
    public int StrayShots { get; private set; }

    public void RegisterStrayShot() => StrayShots++;

    public void RegisterPlayerCast(BattleDragonModel caster)
    {
        PlayerCasts++;
        Waits[caster] = 0;
    }

    /// <summary>With each move of the player.</summary>
    public void RegisterReadiness(BattleDragonModel model, bool isReady)
    {
        Waits[model] = isReady ? Waits[model] + 1 : 0;
        LongestWaits[model] = Math.Max(LongestWaits[model], Waits[model]);
    }

    public void RegisterLoss(BattleDragonModel enemy, int health) => Taken[enemy] += health;

    public void RegisterStrikeBack(BattleDragonModel enemy, int health) => StruckBack[enemy] += health;

    public void RegisterHelp(BattleDragonModel enemy, int health) => HealedOthers[enemy] += health;

    public void RegisterBasicDamage(int currentTurn, BattleDragonModel model, int damage) =>
        Add(model.IsPlayer ? Of(currentTurn).BasicDamageDealtPerPlayerDragon : Of(currentTurn).BasicDamageDealtPerEnemyDragon, model, damage);

    /// <summary>Also the attacks and answers of enemies.</summary>
    public void RegisterAbilityDamage(int currentTurn, BattleDragonModel model, int damage) =>
        Add(model.IsPlayer ? Of(currentTurn).AbilityDamageDealtPerPlayerDragon : Of(currentTurn).AbilityDamageDealtPerEnemyDragon, model, damage);

    /// <summary>Filed under the healer.</summary>
    public void RegisterHeal(int currentTurn, BattleDragonModel model, int health) =>
        Add(model.IsPlayer ? Of(currentTurn).PointsHealedPerPlayerDragon : Of(currentTurn).PointsHealedPerEnemyDragon, model, health);

    public void RegisterAbilityUsed(int currentTurn, BattleDragonModel model)
    {
        var casters = Of(currentTurn).AbilityUsedEnemyDragon;
        if (!casters.Contains(model))
        {
            casters.Add(model);
        }
    }

    public void RegisterAlphaStunned(int currentTurn) => Of(currentTurn).AlphaStunned = true;

    public void RegisterAlphaUsedSpecial(int currentTurn) => Of(currentTurn).AlphaUsedSpecial = true;

    public void RegisterNewWave(int currentTurn) => Of(currentTurn).IsNewWave = true;

    public void RegisterArenaEnemyDefeated(int currentTurn) => Of(currentTurn).ArenaEnemyDefeated = true;

    public void RegisterPlayerMove(int currentTurn, CellCoord from, CellCoord to) => Of(currentTurn).PlayerMove = new TileSwap(from, to);

    public void RegisterNumberOfTurnsBeforeAttack(int currentTurn, BattleDragonModel model, int numTurnRemaining) =>
        Of(currentTurn).TurnsRemainingBeforeAttack[model] = numTurnRemaining;

    public void RegisterPlayerDragonInfo(BattleDragonModel model, int level, int tier) => PlayerDragons.Add(new PlayerDragonInfo
    {
        BaseAttack = model.BaseAttack,
        BaseDefense = model.BaseDefense,
        SpiritRegen = model.GetCurrentSpiritSpeed(),
        DragonId = model.DragonId,
        Level = level,
        Tier = tier,
    });

    /// <summary>All that it has done for its team, in points of health that it took or gave back.</summary>
    public int GetDeeds(BattleDragonModel dragon) => BattleTurnInfos.Values.Sum(
        turn => turn.BasicDamageDealtPerPlayerDragon[dragon] + turn.AbilityDamageDealtPerPlayerDragon[dragon] + turn.PointsHealedPerPlayerDragon[dragon]);

    private BattleTurnInfo Of(int turn)
    {
        if (!BattleTurnInfos.TryGetValue(turn, out var info))
        {
            BattleTurnInfos.Add(turn, info = new BattleTurnInfo());
        }

        return info;
    }

    private static void Add(DragonValues values, BattleDragonModel model, int value) => values[model] += value;

    /// <summary>What happened in one turn.</summary>
    public sealed class BattleTurnInfo
    {
        public DragonValues BasicDamageDealtPerPlayerDragon { get; } = new();

        public DragonValues BasicDamageDealtPerEnemyDragon { get; } = new();

        public DragonValues AbilityDamageDealtPerPlayerDragon { get; } = new();

        public DragonValues AbilityDamageDealtPerEnemyDragon { get; } = new();

        public DragonValues PointsHealedPerPlayerDragon { get; } = new();

        public DragonValues PointsHealedPerEnemyDragon { get; } = new();

        public DragonValues TurnsRemainingBeforeAttack { get; } = new();

        public List<BattleDragonModel> AbilityUsedEnemyDragon { get; } = [];

        /// <summary>Null in a turn without a move.</summary>
        public TileSwap? PlayerMove { get; set; }

        public bool IsNewWave { get; set; }

        public bool ArenaEnemyDefeated { get; set; }

        public bool AlphaStunned { get; set; }

        public bool AlphaUsedSpecial { get; set; }
    }

    /// <summary>A number for each dragon, in the order in which they first got one.</summary>
    public sealed class DragonValues
    {
        private List<KeyValuePair<BattleDragonModel, int>>? _values;

        public IReadOnlyList<KeyValuePair<BattleDragonModel, int>> Values => _values ?? (IReadOnlyList<KeyValuePair<BattleDragonModel, int>>)[];

        public int this[BattleDragonModel dragon]
        {
            get => IndexOf(dragon) is var index and >= 0 ? _values![index].Value : 0;
            set
            {
                _values ??= [];
                var index = IndexOf(dragon);
                if (index < 0)
                {
                    _values.Add(new(dragon, value));
                }
                else
                {
                    _values[index] = new(dragon, value);
                }
            }
        }

        private int IndexOf(BattleDragonModel dragon)
        {
            for (var i = 0; i < (_values?.Count ?? 0); i++)
            {
                if (_values![i].Key == dragon)
                {
                    return i;
                }
            }

            return -1;
        }
    }
}
