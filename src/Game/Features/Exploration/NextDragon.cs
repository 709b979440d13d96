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

    /// <summary>Where the player can win a certain one at the moment: in the next battle on the map that brings it, and in the quest for its hearts.</summary>
    public static string? TellPlacesOf(DragonData kind) =>
        string.Join(", ", new[] { TellBattleFor(kind), TellQuestFor(kind) }.OfType<string>()) is { Length: > 0 } places ? places : null;

    public string Tell() => Localization.Format(Battles == 1 ? "next_dragon_at_once" : "next_dragon", LocalizationUtils.GetDragonName(Kind.Id!), Battles);

    private static string? TellBattleFor(DragonData kind) =>
        ApplicationFacade.TryGetModel<ExplorationModelV2>(out var map) && DatabaseManager.Content.FindBattleFor(map.ExplorationState, kind.Id!) is var (region, battle)
            ? Localization.Format("global_bod_availability_battle", Localization.Get(region.Name!), battle)
            : null;

    private static string? TellQuestFor(DragonData kind) =>
        ApplicationFacade.TryGetModel<TieredQuestsModel>(out var quests) && quests.FindTitleOfQuestFor(kind.Id!) is { } title
            ? Localization.Format("global_bod_availability_quest", title)
            : null;
}
