/*
 * Builds the player's team from the battle model and later resets the dragons in it.
 * InitializePlayerTeam hands each filled slot to AddPlayerDragon, which creates the dragon, enters
 * it in the shared lists and connects its events. RevivePlayerDragons and ReinitializeTeams work
 * on those lists, so the team has to be initialized first.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>The player's dragons enter the field, and get up again for another try.</content>
public sealed partial class BattleSystem
{
    /// <summary>Puts the player's team on the field. Empty slots keep their place.</summary>
    public void InitializePlayerTeam()
    {
        var team = _battle.Model.PlayerTeam;
        for (var slot = 0; slot < team.Count; slot++)
        {
            // A null slot or an empty id is skipped, but the index goes on: slots A, empty, B give
            // the team positions 0 and 2.
            if (team[slot] is { Id.Length: > 0 } owned)
            {
                AddPlayerDragon(owned, slot);
            }
        }
    }

    /// <summary>
    /// ActivePlayerDragons isn't touched here. A dragon gets back into it through its Revived
    /// event, which AddPlayerDragon connects to DragonRevived.
    /// </summary>
    public BattleActionGroup RevivePlayerDragons()
    {
        var group = new BattleActionGroup(canSoftComplete: false);
        foreach (var dragon in AllPlayerDragons)
        {
            group.Add(dragon.Revive(null, 1f));
        }

        return group;
    }

    /// <summary>Takes spirit and effects from everybody, immunities excepted.</summary>
    public BattleAction? ReinitializeTeams()
    {
        using var actions = ListPool.GetList<BattleAction>();
        // Fallen dragons of the player are included, fallen enemies are not. Concat reads both
        // lists while the loop runs, so Reinitialize must not add to them or remove from them.
        foreach (var dragon in AllPlayerDragons.Concat(ActiveEnemyDragons))
        {
            actions.Add(dragon.Reinitialize(DragonBehaviourType.Immunity));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>
    /// The dragon is also filed under its colour, and it stays there when it falls, so tiles of
    /// that colour go on using it as an attacker.
    /// </summary>
    private void AddPlayerDragon(PlayerDragonData owned, int slot)
    {
        var kind = _battle.Content.GetDragon(owned.Id);
        var data = new BattleDragonData(
            kind, owned.Level, owned.Tier, owned.AbilityRank, CharacterType.Minion, owned.InitialDamage, owned.Uid);
        var dragon = new BattleDragonModel(data, isPlayer: true, _battle, data.InitialDamage, initialTurnCountdown: 1) { TeamPosition = slot };
        TrackedDataStats.RegisterPlayerDragonInfo(dragon, owned.Level, owned.Tier);
        (_playerDragonMap[(int)dragon.ElementColor] ??= []).Add(dragon);
        AllPlayerDragons.Add(dragon);
        dragon.EventBus.Revived.Connect(DragonRevived);
        dragon.EventBus.Exhausted.Connect(DragonExhausted);
        dragon.EventBus.Damaged.Connect(OnDragonDamaged);
        dragon.EventBus.Healed.Connect(OnDragonHealed);
        // A dragon that starts exhausted belongs to the team and to its colour, but not to those
        // that stand.
        if (!dragon.Exhausted)
        {
            ActivePlayerDragons.Add(dragon);
        }
    }
}
