using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>The commands that a battle accepted. With the set-up and the seed they are the whole battle.</summary>
public sealed class BattleRecording
{
    private readonly List<Command> _commands = [];

    /// <param name="battle">A battle that has started, and in which nothing has happened yet.</param>
    public BattleRecording(BattleManager battle)
    {
        battle.MoveExecuted += swap => _commands.Add(new Command(swap, -1, -1));
        battle.AbilityExecuted += (caster, focus) => _commands.Add(new Command(null, caster, focus));
    }

    /// <summary>Gives the same commands to another battle that has just started. False when it refuses one.</summary>
    public bool Replay(BattleManager battle) => _commands.TrueForAll(command => Execute(battle, command));

    private static bool Execute(BattleManager battle, Command command)
    {
        if (command.Move is { } move)
        {
            return move == BattleManager.SkippedMove ? SkipTurn(battle) : battle.ExecuteSwap(move);
        }

        var rules = battle.BattleSystem;
        var focus = command.Focus < 0 ? null : rules.ActiveEnemyDragons[command.Focus];
        if (rules.FocusedDragon != focus)
        {
            rules.OnDragonSelected(focus);
        }

        return battle.AbilityCast(rules.AllPlayerDragons[command.Caster]);
    }

    private static bool SkipTurn(BattleManager battle)
    {
        battle.SkipTurn();
        return true;
    }

    /// <summary>A move, or a cast with the enemy that was chosen for it.</summary>
    private readonly record struct Command(TileSwap? Move, int Caster, int Focus);
}
