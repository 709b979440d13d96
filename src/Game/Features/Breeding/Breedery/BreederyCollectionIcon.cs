using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The icon over the breedery: the time that a pair still needs, or its egg, for which a tap goes in.</summary>
public sealed class BreederyCollectionIcon(WorldMapIcon container) : NestingIcon(container, BuildingType.Breedery)
{
    protected override bool IsReady => GetNextBreed() is { IsDone: true };

    protected override (long Left, long Total)? Wait => GetNextBreed() is { } next ? (next.TimeLeft, next.GetTotalTime()) : null;

    protected override Sprite? WaitingSign => GetIcon("Courting");

    protected override void Collect()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<BreedingView>(true);
        ApplicationFacade.GetEventBus<BreedingEventBus>().CollectEgg.Invoke(GetNextBreed()!.Id);
    }

    private static PlayerBreedSpotData? GetNextBreed() =>
        ApplicationFacade.GetModel<PlayerModel>().BreedSpots.Values.Where(static spot => spot.InProgress).MinBy(static spot => spot.ExpectedEndTime);
}
