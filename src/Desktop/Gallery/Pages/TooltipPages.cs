/*
 * Lists one page for each tooltip state, most of them sent as a request over the tooltip event
 * bus. The dragon and kind pages call DragonTooltips directly and ignore the bus. All actions run
 * only after TooltipPage has prepared the sample village and waited for the tooltip overlay, so
 * the data they read is looked up then and not when the array is made.
 */
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Every kind of tooltip, one page for each state worth seeing.</summary>
internal static class TooltipPages
{
    public static readonly GalleryPage[] All =
    [
        new TooltipPage("resource", static bus => bus.ShowResourceTooltip.Invoke(ResourceType.Rune, false)),
        new TooltipPage("storage", static bus => bus.ShowResourceTooltip.Invoke(ResourceType.Egg, true)),
        new TooltipPage("points", static bus => bus.ShowWorldAlphaPointTooltip.Invoke()),
        new TooltipPage("keys", static bus => bus.ShowWorldAlphaKeysTooltip.Invoke()),
        new TooltipPage("elite", static bus => bus.ShowEliteDragonTooltip.Invoke()),
        new TooltipPage("damage", static bus => bus.ShowArenaBattleTooltip.Invoke(true)),
        new TooltipPage("healing", static bus => bus.ShowArenaBattleTooltip.Invoke(false)),
        new TooltipPage("streak", static bus => bus.ShowArenaWinStreakTooltip.Invoke(3, 4, 4, Now - (2 * TimeModel.DaysToMsLong))),
        new TooltipPage("no-streak", static bus => bus.ShowArenaWinStreakTooltip.Invoke(0, 0, 0, 0)),
        new TooltipPage("dragon", static _ => DragonTooltips.Show(new PlayerDragonData { Id = "foafo_kelpkin", Level = 38, Tier = 3, AbilityRank = 4, ExpPoints = 300 })),
        new TooltipPage("kind", static _ => DragonTooltips.Open(Candlemere, static panel => panel.SetupPotentialDragon(Candlemere, static _ => { }, false, false))),
        new TooltipPage("role", static bus => bus.ShowRoleTooltip.Invoke(FindDragon(hasSubRole: false))),
        new TooltipPage("roles", static bus => bus.ShowRoleTooltip.Invoke(FindDragon(hasSubRole: true))),
    ];

    /// <summary>
    /// Looked up anew on each read. The id has to exist in the database, as a null would be passed
    /// on unchecked.
    /// </summary>
    private static DragonData Candlemere => DragonDatabase.Get().GetDragonById("lamwi_candlemere")!;

    /// <summary>
    /// In milliseconds, as the streak page subtracts two days in the same unit from it.
    /// </summary>
    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>
    /// The comparison reads as (sub-specialty is not null) == hasSubRole, so false finds a dragon
    /// with a specialty alone and true one with both. First throws if no dragon fits.
    /// </summary>
    private static DragonData FindDragon(bool hasSubRole) => DatabaseManager.Content.Dragons.AllDragons
        .First(dragon => dragon.GetSpecialty() != null && dragon.GetSubSpecialty() != null == hasSubRole);
}
