using System.Text;
using Kelvar.Core;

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

        // The second line is 0 unless the board has a seed of its own, as in a battle that the server has dealt.
        var (rulesSeed, boardSeed) = (battle.Rng.InitialSeed, battle.Board.Random.InitialSeed);
        AppendLine($"{rulesSeed}");
        AppendLine($"{(boardSeed == rulesSeed ? 0 : boardSeed)}");
        AppendLine(string.Concat(battle.Model.SetupInfo.ValidTiles ?? [0, 1, 2, 3, 4]));
        AppendLine("P");
        battle.BattleSystem.AllPlayerDragons.ForEach(dragon => AppendLine(Describe(dragon.Data)));
        foreach (var (index, wave) in battle.Model.GetAllWaveDatas().Index())
        {
            AppendLine($"W{index + 1}");
            wave.Dragons.ForEach(enemy => AppendLine($"{Describe(enemy)} {(int)enemy.Row} {enemy.Column} {enemy.Size} {enemy.BossAdjustment?.Guid}".TrimEnd()));
        }

        AppendLine("I");
        _connections.Connect(eventBus.LogInput, (from, to) => AppendLine($"{from.x}{from.y}{to.x}{to.y}"));
        _connections.Connect(eventBus.LogLaunchAbility, LogLaunchAbility);
        _connections.Connect(eventBus.LogDragonSelected, actor => AppendLine($"S{FindDragonIndex(actor.Model)}"));
    }

    public string Text => _builder.ToString();

    public void Clear()
    {
        _builder.Clear();
        _connections.Dispose();
    }

    private static string Describe(BattleDragonData dragon) =>
        $"{dragon.DragonId} {dragon.Level} {dragon.Tier} {dragon.AbilityRank} {(int)dragon.Type} {dragon.InitialDamage}";

    private void LogLaunchAbility(BattleDragonModel caster, int waveIndex)
    {
        if (caster.IsPlayer)
        {
            AppendLine($"A{FindDragonIndex(caster)}");
        }
    }

    private int FindDragonIndex(BattleDragonModel dragon) =>
        (dragon.IsPlayer ? _battle.BattleSystem.AllPlayerDragons : _battle.BattleSystem.AllEnemyDragons).IndexOf(dragon);

    private void AppendLine(string line) => _builder.Append(line).Append('\n');
}
