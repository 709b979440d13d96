/*
 * Runs two battles from the same content and seed, one as server and one as client, and checks
 * what the client does when it is handed a snapshot of the server's state. A snapshot is taken
 * from one battle, given to the other through ServerFailedValidation, and then compared with
 * Matches. The last two tests repeat that call, with and without moves in between, to see when it
 * ends a battle.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Ombrel.Match3Engine;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>A server sends a state that the client's own moves don't lead to.</summary>
public class ForcedStateTests
{
    [Fact]
    public void A_battle_goes_on_from_the_servers_state_as_the_server_does()
    {
        var content = new StarterContent().Build();
        var (server, client) = (Start(content), Start(content));
        Assert.True(Move(server, 0));
        Assert.True(Move(client, 1));

        client.ServerFailedValidation(BattleSnapshot.Of(server));
        Assert.True(BattleSnapshot.Matches(client, BattleSnapshot.Of(server)));

        // Equal snapshots alone could hide a difference that shows only in play, so both make one
        // more move and are compared again.
        Assert.True(Move(server, 0));
        Assert.True(Move(client, 0));
        Assert.True(BattleSnapshot.Matches(client, BattleSnapshot.Of(server)));
    }

    [Theory]
    [InlineData(DragonBehaviourType.Curse, DragonTargetType.AllEnemies)]
    [InlineData(DragonBehaviourType.Nurture, DragonTargetType.ExcludeSelf)]
    [InlineData(DragonBehaviourType.Retaliation, DragonTargetType.ExcludeSelf)]
    public void Restored_effects_are_tied_to_their_dragons_again(DragonBehaviourType type, DragonTargetType target)
    {
        var (server, client) = (Create(), Create());
        Assert.True(server.Cast());
        client.Battle.ServerFailedValidation(BattleSnapshot.Of(server.Battle));
        // Without an active ability on the client, the comparison below would say nothing about
        // restored effects.
        Assert.NotEmpty(client.Battle.AbilityHandler.ActivatedAbilities);

        foreach (var side in new[] { server, client })
        {
            side.Hit(side.Hero, 5000);
            side.Hit(side.Enemies[0], 5000);
        }

        Assert.True(BattleSnapshot.Matches(client.Battle, BattleSnapshot.Of(server.Battle)));

        Skirmish Create() => Skirmish.With(type, target, effect => (effect.Duration, effect.EffectMulti, effect.PowerMulti) = (3, 0.5, 0.5));
    }

    [Fact]
    public void A_battle_that_is_over_for_the_server_ends_also_for_a_client_that_has_other_enemies()
    {
        var client = Start(new StarterContent().Build());
        var refusal = BattleSnapshot.Of(client);
        // One dragon more than the client has, so with three enemies the refusal lists four, and
        // no move of the client can make the counts agree.
        refusal.Enemies!.Dragons = [.. Enumerable.Repeat(new DragonState(), client.BattleSystem.AllEnemyDragons.Count + 1)];

        // The bound keeps a battle that never ends from looping forever; the assertion on Won then
        // fails instead.
        for (var refusals = 0; refusals < 10 && !client.InstanceData.IsOver; refusals++)
        {
            Assert.True(Move(client, 0));
            client.ServerFailedValidation(refusal);
        }

        Assert.Equal(BattleGameState.Won, client.InstanceData.CurrentState);
    }

    [Fact]
    public void A_battle_that_is_only_checked_again_after_each_reconnection_goes_on()
    {
        var content = new StarterContent().Build();
        var (server, client) = (Start(content), Start(content));
        Assert.True(Move(server, 0));

        // The client makes no move between the calls, unlike in the test above, so ten of them
        // must not end the battle.
        for (var reconnections = 0; reconnections < 10; reconnections++)
        {
            client.ServerFailedValidation(BattleSnapshot.Of(server));
        }

        Assert.False(client.InstanceData.IsOver);
    }

    private static BattleManager Start(BattleContent content)
    {
        var battle = new BattleManager(StarterContent.Model(content), seed: 1);
        battle.StartBattle();
        return battle;
    }

    /// <summary>
    /// The number is an index into the swaps of the current board, so it means the same swap for
    /// two battles only while their boards are equal. It throws if the board offers too few swaps.
    /// </summary>
    private static bool Move(BattleManager battle, int number)
    {
        using var swaps = GridController.GetAllTileSwaps(battle.Board);
        return battle.ExecuteSwap(swaps[number]);
    }
}
