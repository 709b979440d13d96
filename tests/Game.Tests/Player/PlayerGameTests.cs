using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Player;

/// <summary>The player's game over the real wire, with the real content.</summary>
public sealed class PlayerGameTests : IDisposable
{
    private readonly ServedGame _served = new();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public void Dispose() => _served.Dispose();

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

        _served.Game.Stage.Clock.Advance(TimeSpan.FromMinutes(6));
        _served.Game.RunUntil(() => Player.GetResourceAmount(ResourceType.PuzzleEnergy) == left + 1);
        _served.Game.Stage.Clock.Advance(TimeSpan.FromDays(1));
        _served.Game.RunUntil(() => Player.GetResourceAmount(ResourceType.PuzzleEnergy) == full);
    }

    [Fact]
    public void Nothing_is_lost_when_both_sides_start_again()
    {
        StartBattle();
        _served.Ask(ServedGame.Backend.BattleEnd(Victory()));
        PlayerController.UpdatePlayerGame(_served.Ask(ServedGame.Backend.GetPlayerGame(new GetPlayerGameRequest())).Data);
        var (dragons, resources) = (Player.Dragons.AllDragonUids.ToList(), Player.CaptureResources());

        _served.Restart();

        Assert.Equal(dragons, Player.Dragons.AllDragonUids);
        Assert.Equal(resources, Player.CaptureResources());
    }

    [Fact]
    public void Missing_energy_is_sold_until_it_is_full()
    {
        var full = Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        StartBattle();
        var left = Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        var goesOn = false;

        ApplicationFacade.GetEventBus<UpsellEventBus>().CheckHasEnoughResources.Invoke(ResourceType.PuzzleEnergy, left + 1, () => goesOn = true, null);
        UpsellPopupHandler? offer = null;
        _served.Game.RunUntil(() => (offer = Navigation.Model.CurrentPopup?.CurrentHandler as UpsellPopupHandler) != null);
        Assert.Equal(full - left, offer!.ResourceList[ResourceType.PuzzleEnergy]);
        offer.OnConfirm();
        _served.Game.RunUntil(() => goesOn);

        Assert.Equal(full, Player.GetResourceAmount(ResourceType.PuzzleEnergy));
    }

    private static BattleEndRequest Victory() =>
        new(new BattleEndData { BattleType = BattleType.Exploration, BattleId = "R1C1N1", IsPlayerVictory = true });

    private void StartBattle()
    {
        var battle = _served.Ask(ServedGame.Backend.GetBattle(new GetBattleRequest { Category = "1", BattleId = "R1C1N1" }));
        ApplicationFacade.GetEventBus<RefillEventBus>().UpdateBattleEnergies.Invoke(battle.UpdatedResources);
    }
}
