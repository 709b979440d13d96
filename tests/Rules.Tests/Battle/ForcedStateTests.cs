using Kelvar.Battle;
using Kelvar.Data;
using Ombrel.Match3Engine;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>A server that disagrees sends its own state of the battle.</summary>
public class ForcedStateTests
{
    [Fact]
    public void A_battle_goes_on_from_the_servers_state_as_the_server_does()
    {
        var content = new StarterContent().Build();
        var (server, client) = (Start(content), Start(content));
        Assert.True(Move(server, 0));
        Assert.True(Move(client, 1));

        client.ServerFailedValidation(StateOf(server));
        Assert.Equal(Describe(server), Describe(client));

        Assert.True(Move(server, 0));
        Assert.True(Move(client, 0));
        Assert.Equal(Describe(server), Describe(client));
    }

    private static BattleManager Start(BattleContent content)
    {
        var battle = new BattleManager(StarterContent.Model(content), seed: 1);
        battle.StartBattle();
        return battle;
    }

    private static bool Move(BattleManager battle, int number)
    {
        using var swaps = GridController.GetAllTileSwaps(battle.Board);
        return battle.ExecuteSwap(swaps[number]);
    }

    private static string Describe(BattleManager battle) => string.Join(
        ' ',
        battle.Board.TileGrid.Select(tile => $"{tile.TypeIndex}{tile.SpecialTypeIndex}")
            .Concat(battle.BattleSystem.AllPlayerDragons.Concat(battle.BattleSystem.AllEnemyDragons)
                .Select(dragon => $"{dragon.Stamina}/{dragon.Spirit}/{dragon.CurrentAttackCountdown}")));

    private static GameState StateOf(BattleManager battle) => new()
    {
        M3Random = StateOf(battle.Board.Random),
        BtlRandom = StateOf(battle.Rng),
        Grid = new GridState
        {
            Width = BattleSystem.GridWidth,
            Height = BattleSystem.GridHeight,
            NextTileUid = battle.Board.NextTileUid,
            Tiles = [.. battle.Board.TileGrid.Select(tile =>
                new TileState { Uid = tile.Uid, Type = (short)tile.TypeIndex, SpecialType = (short)tile.SpecialTypeIndex })],
        },
        Players = new PlayerState { Dragons = StateOf(battle.BattleSystem.AllPlayerDragons) },
        Enemies = new EnemyState { Dragons = StateOf(battle.BattleSystem.AllEnemyDragons) },
    };

    private static RandomState StateOf(Random random) =>
        new() { Inext = random.Inext, Inextp = random.Inextp, SeedArray = random.GetSeedArray() };

    private static List<DragonState> StateOf(List<BattleDragonModel> dragons) =>
    [
        .. dragons.Select(dragon => new DragonState
        {
            Stamina = dragon.Stamina, Shield = dragon.Shield, Spirit = dragon.Spirit, TurnCount = dragon.CurrentAttackCountdown,
        }),
    ];
}
