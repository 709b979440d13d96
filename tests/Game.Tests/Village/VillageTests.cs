using Kelvar.Data;
using Kelvar.LocalServices.Accounts;

namespace Kelvar.Game.Tests.Village;

/// <summary>What a player does in the village, from one day to the next, against the real server.</summary>
public sealed class VillageTests : IDisposable
{
    private readonly VillageGame _game = new();

    private static PlayerModel Player => VillageGame.Player;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Buildings_produce_while_nobody_is_there_until_they_are_full()
    {
        _game.Visit();
        var (coins, fish) = (Player.GetResourceAmount(ResourceType.Coin), Player.GetResourceAmount(ResourceType.Fish));
        _game.Leave(TimeSpan.FromHours(2));

        _game.Visit();
        _game.Stage.Tap("coinHall");
        _game.RunUntil(() => Player.GetResourceAmount(ResourceType.Coin) == coins + 120);
        _game.Leave(TimeSpan.FromDays(3));

        _game.Visit();
        _game.Stage.Tap("fishPier");
        _game.RunUntil(() => Player.GetResourceAmount(ResourceType.Fish) == fish + 200);
    }

    [Fact]
    public void An_upgrade_costs_coins_and_is_done_when_its_time_is_up()
    {
        GoToCoinHall(xp: 400);
        _game.Stage.Tap("action");
        Confirm<BuildingUpgradePopupHandler>();
        _game.RunUntil(() => BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));
        Assert.Equal(850, Player.GetResourceAmount(ResourceType.Coin));
        Assert.Equal(0, Player.Buildings[(int)ResourceType.Coin].GetResourceProduction());
        _game.Leave(TimeSpan.FromDays(1));

        _game.Visit();
        _game.RunUntil(() => BuildingUtil.GetLevel(BuildingType.Meadery) == 2);
        Assert.False(BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));
        Enter<MeadeHallView>("coinHall");
        Confirm<BuildingUpgradeSummaryPopupHandler>();
        _game.RunUntil(() => !Player.BuildingsState.IsBuildingNewlyUpgraded(BuildingType.Meadery));
    }

    [Fact]
    public void The_one_builder_hurries_for_runes()
    {
        GoToCoinHall(xp: 400);
        _game.Stage.Tap("action");
        Confirm<BuildingUpgradePopupHandler>();
        _game.RunUntil(() => BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));

        BuildingUtil.ShowUpgradePopup(BuildingType.Fishery, null);
        Confirm<BuildingUpgradePopupHandler>();
        Confirm<SpeedUpPopupHandler>();
        _game.RunUntil(() => BuildingUtil.GetLevel(BuildingType.Meadery) == 2);
        Assert.True(Player.GetResourceAmount(ResourceType.Rune) < 100);
        Assert.False(BuildingUtil.IsBuildingUpgrading(BuildingType.Fishery));
    }

    [Fact]
    public void Missing_coins_can_be_had_for_runes_and_the_upgrade_goes_on()
    {
        GoToCoinHall(xp: 400, coins: 50);
        _game.Stage.Tap("action");
        Confirm<BuildingUpgradePopupHandler>();
        Confirm<UpsellPopupHandler>();
        _game.RunUntil(() => BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));
        Assert.Equal((0, 99), (Player.GetResourceAmount(ResourceType.Coin), Player.GetResourceAmount(ResourceType.Rune)));
    }

    [Fact]
    public void A_player_of_a_low_level_learns_which_one_is_needed()
    {
        GoToCoinHall(xp: 0);
        _game.Stage.Tap("action");
        _game.WaitForPopup<BuildingUpgradePopupHandler>();
        _game.Stage.Tap("button");
        _game.Stage.Run(frames: 30);
        Assert.IsType<BuildingUpgradePopupHandler>(VillageGame.Navigation.Model.CurrentPopup?.CurrentHandler);
        VillageGame.Navigation.BackOut();
        _game.WaitForNoPopup();
        Assert.False(BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));
    }

    [Fact]
    public void Gaining_two_levels_at_once_tells_of_both()
    {
        _game.Visit();
        var payload = PlayerLevelUpPopupHandler.GetLevelUpPayload(5, 3);
        Assert.Equal([BuildingType.Breedery], payload.UnlockedBuildings);
        Assert.Equal([BuildingType.Meadery, BuildingType.Fishery, BuildingType.Hatchery], payload.UpgradeableBuildings.Order());
        Assert.True(payload.EggCapacity.Now > payload.EggCapacity.Before);
        var isOver = false;
        PlayerLevelUpPopupHandler.ShowPopup(payload, () => isOver = true, fromBattle: false);
        Confirm<PlayerLevelUpPopupHandler>();
        Assert.True(isOver);
    }

    private void GoToCoinHall(int xp, int coins = 1000)
    {
        _game.Visit();
        _game.Leave();
        _game.Visit(player =>
        {
            Set(player, ResourceType.Xp, xp);
            Set(player, ResourceType.Coin, coins);
        });
        Enter<MeadeHallView>("coinHall");
    }

    private static void Set(SavedPlayer player, ResourceType type, int amount) =>
        player.Game.Resources.Find(resource => resource.Type == type)!.Amount = amount;

    private void Enter<TView>(string building)
    {
        _game.Stage.Tap(building);
        _game.WaitFor<TView>();
    }

    private void Confirm<THandler>()
    {
        _game.WaitForPopup<THandler>();
        _game.Stage.Tap("button");
        _game.RunUntil(() => VillageGame.Navigation.Model.CurrentPopup?.CurrentHandler is not THandler);
        _game.Stage.Run(frames: 20);
    }
}
