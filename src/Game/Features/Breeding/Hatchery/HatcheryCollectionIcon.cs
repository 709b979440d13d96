using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The icon over the hatchery: the time until the next nest is done, or eggs that a tap collects.</summary>
public sealed class HatcheryCollectionIcon(WorldMapIcon container) : NestingIcon(container, BuildingType.Hatchery)
{
    private static HatcheryStateData Hatchery => ApplicationFacade.GetModel<PlayerModel>().Hatchery;

    protected override bool IsReady => Hatchery.IsHatchCollectReady();

    protected override (long Left, long Total)? Wait => Hatchery.GetNextToHatch() is { } next ? (next.GetTimeLeft(), next.GetTotalTime()) : null;

    protected override Sprite? WaitingSign => AssetDatabase.ResourceIcons.GetIcon(ResourceType.Egg)?.Icon;

    /// <summary>Who has no room for the dragons is asked about it inside. At the door, the eggs would keep him out of the hatchery.</summary>
    protected override void Collect()
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        if (!player.HasRoomForDragon)
        {
            HatcheryView.Visit();
        }
        else
        {
            ApplicationFacade.GetEventBus<HatcheryEventBus>().Collect.Invoke(Hatchery.GetSlotReadyToCollectId());
        }
    }
}
