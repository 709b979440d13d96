/*
 * Shows the level-up popup with made-up gains: a usual level, the top level, and an ability alone.
 * Page puts the gains into the NurturingModel and the dragon into the popup.
 */
using Zodireru.Mvc;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The popup that tells what a dragon has gained.</summary>
internal static class DragonLevelPages
{
    /// <summary>
    /// Must stay above the table of pages. Static fields are set in the order they are written, so
    /// further down this would still be null when the table reads it.
    /// </summary>
    private static readonly LevelUpInfo Level = new()
    {
        DragonUid = "sample",
        NewLevel = 12,
        CurrentXp = 140,
        XpCap = 400,
        CurrentTier = 2,
        MaxTier = 4,
        NewPower = 1284,
        PowerDifference = 46,
        NewAttack = 312,
        AttackDifference = 11,
        NewDefense = 298,
        DefenseDifference = 9,
        NewHealth = 1140,
        HealthDifference = 104,
    };

    public static readonly GalleryPage[] All =
    [
        Page("dragon-level", "skyvo_rubyfloat", Level),
        Page("dragon-top-level", "tiltu_slateshell", Level with { ReachedMaxLevel = true, AbilityUpgraded = true, CurrentTier = 5, MaxTier = 5 }),
        Page("dragon-ability", "ramwi_butterhoof", new() { AbilityUpgraded = true }),
    ];

    private static PopupPage Page(string name, string kind, LevelUpInfo info) => new(name, navigation =>
    {
        SampleVillage.Prepare();
        // The gains are in the model before the popup is shown, while the dragon can be set only
        // once ShowPopup has returned the handler.
        ApplicationFacade.GetModel<NurturingModel>().LevelUpInformation = info;
        navigation.ShowPopup<LevelUpPopupHandler>(out var popup);
        popup.PlayerDragonData = new() { Id = kind, AbilityRank = 3 };
    });
}
