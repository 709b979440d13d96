using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The dragon on the map that the player meets next and doesn't know yet.</summary>
/// <param name="Battles">Those that are still to be won, with the one that brings it.</param>
public sealed record NextDragon(DragonData Kind, int Battles)
{
    public static NextDragon? Find() =>
        DatabaseManager.Content.FindNextDragon(ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState, ApplicationFacade.GetModel<PlayerModel>().Dragons.OwnedDragons)
            is var (kind, battles) ? new(kind, battles) : null;

    /// <summary>The next battle on the map that brings a certain one. None when there is none near enough.</summary>
    public static string? TellBattleFor(DragonData kind) =>
        ApplicationFacade.TryGetModel<ExplorationModelV2>(out var map) && DatabaseManager.Content.FindBattleFor(map.ExplorationState, kind.Id!) is var (region, battle)
            ? Localization.Format("global_bod_availability_battle", Localization.Get(region.Name!), battle)
            : null;

    public string Tell() => Localization.Format(Battles == 1 ? "next_dragon_at_once" : "next_dragon", LocalizationUtils.GetDragonName(Kind.Id!), Battles);
}
