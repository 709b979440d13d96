using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// What the server does to a checked battle after a move. The game then finds its own state refused and takes the server's, as after
/// any disagreement, so it needs to know nothing of them.
/// </summary>
[Flags]
public enum BattleCheats
{
    None = 0,
    InfinitePlayerHealth = 1,
    InfinitePlayerSpirit = 2,
    InfiniteEnemyHealth = 4,
    InfiniteEnemySpirit = 8,

    /// <summary>This and the next act once.</summary>
    WinWave = 16,
    LoseBattle = 32,
}

internal static class BattleCheatsExtensions
{
    public static BattleCheats Lasting(this BattleCheats cheats) => cheats & ~(BattleCheats.WinWave | BattleCheats.LoseBattle);

    public static void ApplyTo(this BattleCheats cheats, BattleManager battle)
    {
        var state = BattleSnapshot.Of(battle);
        Change(state.Players!.Dragons!, battle.BattleSystem.AllPlayerDragons, BattleCheats.InfinitePlayerHealth, BattleCheats.InfinitePlayerSpirit, BattleCheats.LoseBattle);
        Change(state.Enemies!.Dragons!, battle.BattleSystem.AllEnemyDragons, BattleCheats.InfiniteEnemyHealth, BattleCheats.InfiniteEnemySpirit, BattleCheats.WinWave);
        if (!BattleSnapshot.Matches(battle, state))
        {
            battle.Execute(new BattleCommand.Force(state));
        }

        void Change(List<DragonState> states, List<BattleDragonModel> dragons, BattleCheats health, BattleCheats spirit, BattleCheats fall)
        {
            for (var i = 0; i < states.Count; i++)
            {
                var changed = states[i] = CheckedBattle.Unpack<DragonState>(CheckedBattle.Pack(states[i]));
                changed.Stamina = cheats.HasFlag(fall) ? 0 : cheats.HasFlag(health) ? dragons[i].StaminaMax : changed.Stamina;
                changed.Spirit = cheats.HasFlag(spirit) && changed.Stamina > 0 ? dragons[i].SpiritMax : changed.Spirit;
            }
        }
    }
}
