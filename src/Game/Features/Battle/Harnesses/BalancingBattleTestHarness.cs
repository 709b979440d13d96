/*
 * Turns the enemies listed in the template into the waves of a test battle, on top of the team
 * that the base class has already set up.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Battle;

/// <summary>A battle in which every dragon, its place and the colours of the board are chosen by hand.</summary>
public sealed partial class BalancingBattleTestHarness : BattleTestHarness<BattleView>
{
    [Authored] private List<TestDragonSettings> _enemies = [];
    [Authored] private List<int> _validTiles = [];
    [Authored] private string _environmentId = "forest";

    protected override void SetupTeamAndBattle()
    {
        // Wave numbers only group and sort: with 1 and 3 in use, 3 becomes the second wave.
        // Enemies and positions are matched by their order.
        var waves = _enemies.GroupBy(static enemy => enemy.Wave).OrderBy(static wave => wave.Key).Select(static wave => new TestWave
        {
            Enemies = [.. wave.Select(static enemy => enemy.ToEnemy())],
            EnemyPositions = [.. wave.Select(static enemy => new BattlePosition { Row = enemy.Row, Column = enemy.Column })],
        });
        Battle.SetTestBattleData(new TestBattleData { Waves = [.. waves] });
        (Battle.SetupInfo.EnvironmentId, Battle.SetupInfo.ValidTiles) = (_environmentId, _validTiles.Count > 0 ? _validTiles : null);
        // Reads the waves, so it must come after they are set.
        TakeAlphaRulesIfNeeded();
    }
}
