/*
 * Follows a tap on a resource counter to the screen it opens, which depends on whether the store
 * is full and on what the player can do about it. Each test arrives as a veteran, bends the
 * player's state with Change to create one situation, taps, and then looks at the current view,
 * popup or model. The last test calls FullStore directly during an interrupted battle, where it
 * must refuse to lead anywhere.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Battles;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Village;

public sealed class FullStoreTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void The_counter_of_full_coins_leads_to_a_larger_store_and_while_the_builder_is_busy_to_a_star()
    {
        _tourist.Arrive();
        // With the store not yet full there is nothing to lead to, so the call reports false.
        Assert.False(FullStore.Use(ResourceType.Coin));

        _tourist.Change(static player =>
        {
            // Coins are set to exactly the storage limit, which counts as full. The dragon and 100
            // of each kind of scale are there for the second half, where somebody must be ready to
            // train.
            player.Wallet[ResourceType.Coin] = Tourist.Player.GetStorage(ResourceType.Coin);
            player.Rewards.GiveDragon("skytu_bobbin", player.Content.GetTrainLevel(1), tier: 1);
            Enum.GetValues<ResourceType>().Where(static type => type.IsScale()).ToList().ForEach(scale => player.Wallet[scale] = 100);
        });
        _tourist.Tap("coins");
        var upgrade = _tourist.WaitForPopup<BuildingUpgradePopupHandler>();
        Assert.Equal(BuildingType.Meadery, upgrade.BuildingType);
        upgrade.Close();
        _tourist.Settle();

        // A work assignment that starts now occupies the builder. The same tap on the same full
        // counter then has to skip the upgrade and open the training screen.
        _tourist.Change(static player => player.Village.Buildings.WorkAssignments[0] = new() { AssignedBuilding = (int)BuildingType.Fishery, StartTime = player.Now });
        _tourist.Tap("coins");
        _tourist.WaitFor<NurturingView>();
        Assert.True(ApplicationFacade.GetModel<NurturingModel>().CurrentPlayerDragonData!.IsReadyToTrain);
    }

    [Fact]
    public void The_counter_of_full_fish_leads_to_who_can_learn_from_a_sheep_and_without_sheep_to_a_star()
    {
        _tourist.Arrive();
        _tourist.Change(static player => player.Wallet[ResourceType.Fish] = Tourist.Player.GetStorage(ResourceType.Fish));
        _tourist.Tap("fish");
        _tourist.WaitFor<NurturingView>();
        // While there are sheep, the choice falls on a team member who can still gain levels. Once
        // they are removed below, it falls on a dragon who is ready for a star.
        Assert.True(ApplicationFacade.GetModel<NurturingModel>().CurrentPlayerDragonData is { IsInTeam: true, IsAtMaxLevel: false });

        _tourist.Change(static player => player.Game.Dragons.RemoveAll(static dragon => dragon.Id.StartsWith("sheep", StringComparison.Ordinal)));
        _tourist.Back();
        _tourist.Tap("ZazAvadadBottomBar/home");
        _tourist.WaitFor<HomeView>();
        _tourist.Tap("fish");
        _tourist.WaitFor<NurturingView>();
        Assert.True(ApplicationFacade.GetModel<NurturingModel>().CurrentPlayerDragonData!.IsReadyToTrain);
    }

    [Theory]
    [InlineData("coins", "FromQuests", typeof(TieredQuestView))]
    [InlineData("fish", "FromVillage", typeof(FisheryView))]
    [InlineData("eggs", "FromMissions", typeof(MissionsView))]
    [InlineData("eggs", "FromShop", typeof(ShopView))]
    public void A_counter_leads_to_the_places_that_it_names(string counter, string place, Type screen)
    {
        _tourist.Arrive();
        _tourist.Tap(counter);
        _tourist.Tap(place);
        // The exact type is compared, so a view derived from the expected one would not do. The
        // tooltip that offered the place must have closed as well.
        _tourist.Until(() => Tourist.Screen.CurrentView?.GetType() == screen);
        Assert.False(Tourist.Screen.TooltipView!.IsVisible());
    }

    [Fact]
    public void Who_buys_runes_to_fight_on_is_led_nowhere_and_sees_the_shop_again_when_he_stays()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, static player =>
        {
            // The team is weakened so that the battle ends in defeat, from where the rune shop is
            // opened with the battle still pending.
            BattleWalks.Weaken(player);
            player.Wallet[ResourceType.Fish] = 1_000_000;
        });
        BattleWalks.Begin(_tourist).Play(seesEnd: false);
        BattleWalks.WaitForResult<BattleDefeatScreen>(_tourist);
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        _tourist.WaitFor<ShopView>();
        // The fish store is filled far beyond need, yet the call must be refused because the
        // player is still in a battle.
        Assert.False(FullStore.Use(ResourceType.Fish));

        // Asking for another screen brings up the question whether to flee. Closing it means
        // staying, so the shop has to be back in view with no loading screen left over it.
        ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(Tourist.Player.Dragons.AllDragons.First().Uid, true);
        _tourist.Until(static () => Tourist.Screen.CurrentPopup?.CurrentHandler is FleePopupHandler);
        ((FleePopupHandler)Tourist.Screen.CurrentPopup!.CurrentHandler!).Close();
        _tourist.Settle();
        Assert.IsType<ShopView>(Tourist.Screen.CurrentView);
        Assert.False(Tourist.Screen.LoadingView?.GameObject.Active);
    }
}
