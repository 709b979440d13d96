/*
 * Records a battle as compact lines in a fixed order: two seeds, the tiles, the player's team
 * under "P", each wave under "W1", "W2" and so on, and then the inputs after "I". The constructor
 * writes everything up to "I" from the state it finds, so it has to run before the first move
 * changes the board. After that, three event handlers append one line per input.
 */
using System.Text;
using Kelvar.Core;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>A short text with all that it takes to play a battle again: its seeds, its dragons and what the player did.</summary>
public sealed class BattleReplayLog
{
    private readonly BusConnections _connections = new();
    private readonly StringBuilder _builder = new();
    private readonly BattleManager _battle;

    public BattleReplayLog(BattleManager battle, BattleLogsEventBus eventBus)
    {
        _battle = battle;
        AppendSeeds();
        AppendGridLogs();
        AppendTeamLogs(battle.BattleSystem.AllPlayerDragons.ConvertAll(static dragon => dragon.Data), "P", isEnemy: false);
        foreach (var (index, wave) in battle.Model.GetAllWaveDatas().Index())
        {
            AppendTeamLogs(wave.Dragons, $"W{index + 1}", isEnemy: true);
        }

        AppendLine("I");
        // Connected only after the "I" line is written, so no input can land among the teams.
        _connections.Connect(eventBus.LogInput, LogInput);
        _connections.Connect(eventBus.LogLaunchAbility, LogLaunchAbility);
        _connections.Connect(eventBus.LogDragonSelected, LogDragonSelected);
    }

    public string Text => _builder.ToString();

    /// <summary>
    /// Ends the recording as well as emptying it: with the connections gone, later inputs add
    /// nothing.
    /// </summary>
    public void Clear()
    {
        _builder.Clear();
        _connections.Dispose();
    }

    /// <summary>The second line is 0 unless the board has a seed of its own, as in a battle that the server has dealt.</summary>
    private void AppendSeeds()
    {
        // With seeds 7 and 7 the lines are 7 and 0, with 7 and 9 they are 7 and 9.
        var (rulesSeed, boardSeed) = (_battle.Rng.InitialSeed, _battle.Board.Random.InitialSeed);
        AppendLine($"{rulesSeed}");
        AppendLine($"{(boardSeed == rulesSeed ? 0 : boardSeed)}");
    }

    private void AppendGridLogs() => AppendLine(string.Concat(_battle.GetValidTiles()));

    private void AppendTeamLogs(List<BattleDragonData> dragons, string teamTitle, bool isEnemy)
    {
        AppendLine(teamTitle);
        foreach (var dragon in dragons)
        {
            var line = $"{dragon.DragonId} {dragon.Level} {dragon.Tier} {dragon.AbilityRank} {(int)dragon.Type} {dragon.InitialDamage}";
            // Enemies carry their place, size and boss adjustment too. Without an adjustment the
            // line would end in a blank, which TrimEnd takes off.
            AppendLine(isEnemy ? $"{line} {(int)dragon.Row} {dragon.Column} {dragon.Size} {dragon.BossAdjustment?.Guid}".TrimEnd() : line);
        }
    }

    /// <summary>
    /// Four numbers without separators: a swap of (1,2) and (1,3) is written as 1213. The line can
    /// be split again only while each coordinate has a single digit.
    /// </summary>
    private void LogInput(CellCoord from, CellCoord to) => AppendLine($"{from.x}{from.y}{to.x}{to.y}");

    private void LogDragonSelected(IBattleDragon actor) => AppendLine($"S{FindDragonIndex(actor.Model)}");

    private void LogLaunchAbility(BattleDragonModel caster, int waveIndex)
    {
        // Only launches by the player's side are input, so those of enemies are left out.
        if (caster.IsPlayer)
        {
            AppendLine($"A{FindDragonIndex(caster)}");
        }
    }

    /// <summary>
    /// The position within the whole list of its own side, counted from 0, or -1 if the dragon is
    /// not in it.
    /// </summary>
    private int FindDragonIndex(BattleDragonModel dragon) =>
        (dragon.IsPlayer ? _battle.BattleSystem.AllPlayerDragons : _battle.BattleSystem.AllEnemyDragons).IndexOf(dragon);

    private void AppendLine(string line) => _builder.Append(line).Append('\n');
}
