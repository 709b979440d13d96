using Kelvar.Data;
using Kelvar.Game.Tests.Core;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Player;

/// <summary>The player's game over the real wire, with the real content.</summary>
public sealed class PlayerGameTests : IDisposable
{
    private readonly string _disk = Directory.CreateTempSubdirectory("player").FullName;
    private TestGame _game;

    public PlayerGameTests() => _game = StartGame();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_disk, recursive: true);
    }

    [Fact]
    public void The_boot_fills_the_player_from_the_server()
    {
        Assert.Equal(5, Player.Dragons.Count);
        Assert.All(Player.Dragons.AllDragons, dragon => Assert.True(dragon.GetPowerRating() > 0 && dragon.MaxHp > 0));
        Assert.Equal(Player.Dragons.AllDragonUids, Player.GetCurrentlySelectedTeam().Dragons.Select(member => member.Uid));
        Assert.Equal(1, Player.GetCurrentLevel());
        Assert.True(Player.GetResourceAmount(ResourceType.Coin) > 0);
        Assert.Equal(Player.GetEnergyCapacity(ResourceType.PuzzleEnergy), Player.GetResourceAmount(ResourceType.PuzzleEnergy));
        Assert.True(Player.GetEggCapacity() > 0 && Player.GetRosterCapacity() >= Player.Dragons.Count);
        Assert.True(PostLoginHandler.PlayerConnectedToGame);
    }

    [Fact]
    public void Energy_comes_back_with_time_without_anybody_asking()
    {
        var full = Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        StartBattle();
        var left = Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        Assert.True(left < full);

        _game.Stage.Clock.Advance(TimeSpan.FromMinutes(6));
        _game.RunUntil(() => Player.GetResourceAmount(ResourceType.PuzzleEnergy) == left + 1);
        _game.Stage.Clock.Advance(TimeSpan.FromDays(1));
        _game.RunUntil(() => Player.GetResourceAmount(ResourceType.PuzzleEnergy) == full);
    }

    [Fact]
    public void Nothing_is_lost_when_both_sides_start_again()
    {
        StartBattle();
        Ask(Backend.BattleEnd(Victory()));
        PlayerController.UpdatePlayerGame(Ask(Backend.GetPlayerGame(new GetPlayerGameRequest())).Data);
        var (dragons, resources) = (Player.Dragons.AllDragonUids.ToList(), Player.CaptureResources());

        _game.Dispose();
        _game = StartGame();

        Assert.Equal(dragons, Player.Dragons.AllDragonUids);
        Assert.Equal(resources, Player.CaptureResources());
    }

    private static BattleEndRequest Victory() =>
        new(new BattleEndData { BattleType = BattleType.Exploration, BattleId = "R1C1N1", IsPlayerVictory = true });

    private TestGame StartGame()
    {
        var game = new TestGame(_disk);
        game.Start();
        var isReady = false;
        TestGame.Application.ModelsReady.ConnectOnce(() => isReady = true);
        game.RunUntil(() => isReady);
        return game;
    }

    private void StartBattle()
    {
        var battle = Ask(Backend.GetBattle(new GetBattleRequest { Category = "1", BattleId = "R1C1N1" }));
        ApplicationFacade.GetEventBus<RefillEventBus>().UpdateBattleEnergies.Invoke(battle.UpdatedResources);
    }

    private T Ask<T>(Promise<T, BackendError> promise)
    {
        _game.RunUntil(() => promise.IsDone);
        Assert.True(promise.CurrentState == PromiseBase.State.Fulfilled, promise.FailReason?.Message);
        return promise.Payload!;
    }
}
