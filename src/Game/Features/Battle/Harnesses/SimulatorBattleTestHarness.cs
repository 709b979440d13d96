using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Battle;

/// <summary>Has the simulator play battles of the content, or one against another team, many times each.</summary>
public sealed partial class SimulatorBattleTestHarness : BattleTestHarness<BattleSimulatorView>
{
    /// <summary>How the ids of the battles begin.</summary>
    [Authored] private string _battleFilter = "";
    [Authored] private int _simulationCount = 100;

    /// <summary>With any, they are fought as in the arena and no other battle is.</summary>
    [Authored] private List<TestDragonSettings> _pvpEnemies = [];

    protected override bool NeedsInit => false;

    protected override void SetupTeamAndBattle()
    {
        Battle.SetupInfo.Type = _pvpEnemies.Count > 0 ? BattleType.TestPvP : BattleType.Test;
        Battle.SimulationCount = _simulationCount;
        Battle.SimulatorBattles =
            [.. BattleDatabase.Get().GetTable<BattleData>().Where(battle => battle.Id?.StartsWith(_battleFilter, StringComparison.Ordinal) == true)];
        Battle.SimulatorPvpEnemies = _pvpEnemies.ConvertAll(static enemy =>
            new BattlePvpEnemy { DragonId = enemy.Dragon, Level = enemy.Level, AbilityLevel = enemy.AbilityRank, AdjustmentId = enemy.Adjustment });
    }
}
