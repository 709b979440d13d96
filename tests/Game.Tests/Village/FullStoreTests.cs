using Kelvar.Data;

namespace Kelvar.Game.Tests.Village;

public sealed class FullStoreTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void The_counter_of_a_full_store_leads_to_a_larger_one_and_while_the_builder_is_busy_to_the_shop()
    {
        _tourist.Arrive();
        Assert.False(FullStore.Use(ResourceType.Coin));

        _tourist.Change(static player => player.Wallet[ResourceType.Coin] = Tourist.Player.GetStorage(ResourceType.Coin));
        _tourist.Tap("coins");
        var upgrade = _tourist.WaitForPopup<BuildingUpgradePopupHandler>();
        Assert.Equal(BuildingType.Meadery, upgrade.BuildingType);
        upgrade.Close();
        _tourist.Settle();

        _tourist.Change(static player => player.Village.Buildings.WorkAssignments[0] = new() { AssignedBuilding = (int)BuildingType.Fishery, StartTime = player.Now });
        _tourist.Tap("coins");
        _tourist.WaitFor<ShopView>();
    }
}
