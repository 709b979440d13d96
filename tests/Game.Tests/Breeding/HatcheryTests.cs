using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Breeding;

public sealed class HatcheryTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void A_nest_without_another_egg_to_put_in_promises_none_and_says_where_eggs_are()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>().Find(static slot => slot.HatchType == HatchSlotType.Common)!.Guid!);
            player.Wallet[ResourceType.Egg] = 0;
        });
        HatcheryView.Visit();
        _tourist.WaitFor<HatcheryView>();
        Assert.Empty(_tourist.FindAll("moreBadge"));

        _tourist.Settle();
        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("add").Single().Transform));
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
    }
}
