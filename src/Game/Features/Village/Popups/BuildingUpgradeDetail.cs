/*
 * Fills one row with a picture, a short count, a description and a line of statistics. The public
 * Show methods gather these for one kind of improvement and hand them to the private Show, which
 * alone touches the labels. They read the level that is already reached, so they belong after the
 * upgrade, and the gains come from comparing it with the level below.
 * GetBreederyUpgradeDescription is static because BuildingUpgradePopupHandler also needs it,
 * without a row, for the level to come.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>One thing that an upgrade has improved.</summary>
public sealed partial class BuildingUpgradeDetail : Component
{
    /// <summary>Stands on the sign of a store, beside how much it holds.</summary>
    public const string Limit = "MAX";

    /// <summary>
    /// Completes the picture's name in ShowBreeding: level 7 is index 6 and gives Breeding_Epic.
    /// </summary>
    private static readonly string[] BreedingLevelSuffix = ["", "Uncommon", "Epic", "Uncommon", "Legendary", "Rare", "Epic", "Legendary"];

    private static readonly string[] HatcheryIcons =
    [
        "", "HatcherySlot_Green", "HatcherySlot_Blue", "HatcherySlot_Red", "HatcherySlot_2Eggs", "HatcherySlot_Yellow", "HatcherySlot_Purple",
        "HatcherySlot_Rare", "HatcherySlot_Green", "HatcherySlot_Blue", "HatcherySlot_Red", "HatcherySlot_Yellow", "HatcherySlot_Purple",
        "HatcherySlot_3Eggs", "HatcherySlot_Epic",
    ];

    /// <summary>
    /// Keeps step with HatcheryIcons, since ShowHatchery reads both at the same level: level 14
    /// takes the three eggs from each.
    /// </summary>
    private static readonly string[] HatcheryLocKeys =
    [
        "hatch_uncommon_slot_content", "hatch_green_slot_content", "hatch_blue_slot_content", "hatch_red_slot_content", "hatch_2egg_slot_content",
        "hatch_yellow_slot_content", "hatch_purple_slot_content", "hatch_rare_slot_content", "hatch_raregreen_slot_content",
        "hatch_rareblue_slot_content", "hatch_rarered_slot_content", "hatch_rareyellow_slot_content", "hatch_rarepurple_slot_content",
        "hatch_3egg_slot_content", "hatch_epic_slot_content",
    ];

    [Authored] private RectTransform _iconAnchor;
    [Authored] private Label _count;
    [Authored] private Label _description;
    [Authored] private Label _statistics;

    /// <summary>
    /// Takes the resource's icon, the amount per hour, the unit of time and the gain, in this
    /// order. With 120 now and 100 before, the gain reads +20.
    /// </summary>
    [Authored]
    public string GeneratorProdFormat { get; set; } = "{0}<color=#EFF658>{1}/{2}</color> (+{3})";

    /// <summary>
    /// ShowVip fills this one too, so a change for the stores also changes the line about runes.
    /// </summary>
    [Authored]
    public string GeneratorStorFormat { get; set; } = "{0}<color=#EFF658>{1}</color> (+{2})";

    public void ShowProduction(BuildingType type)
    {
        var (now, before) = GetGenerators(type);
        Show($"{now.ResourceType}_Capacity", Localize("popup_production_upgraded"), Format(
            GeneratorProdFormat, IconOf(now.ResourceType), now.ProductionPerHour, UnitOf("global_time_h"), now.ProductionPerHour - before.ProductionPerHour));
    }

    public void ShowStorage(BuildingType type)
    {
        var (now, before) = GetGenerators(type);
        var statistics = Format(GeneratorStorFormat, IconOf(now.ResourceType), now.PlayerStorage, now.PlayerStorage - before.PlayerStorage);
        Show($"{now.ResourceType}_Capacity", Localize("popup_storage_upgraded"), statistics, count: Limit);
    }

    public void ShowMissions()
    {
        var slot = BuildingDatabase.Get().Get<MissionsBuildingData>(BuildingType.Missions, BuildingUtil.GetLevel(BuildingType.Missions))?.Slot;
        Show($"Mission_{slot?.Character}", "", Localize("popup_missions_upgraded"));
    }

    public void ShowBreeding()
    {
        var statistics = GetBreederyUpgradeDescription(next: false, out var percentage);
        // The percentage goes into the count. It is empty for a level that shortens nothing, and
        // the count is then hidden.
        Show($"Breeding_{AtLevel(BreedingLevelSuffix, BuildingUtil.GetLevel(BuildingType.Breedery))}", "", statistics, percentage);
    }

    public void ShowHatchery()
    {
        var level = BuildingUtil.GetLevel(BuildingType.Hatchery);
        var nest = BuildingDatabase.Get().Get<HatcheryBuildingData>(BuildingType.Hatchery, level)?.Hatchery?.SpotUnlocked;
        // The title is found through the slot that this level unlocks. A level without one leaves
        // the key empty, so the description is hidden and the statistics may wrap. Lowering the
        // case invariantly keeps the key the same in every language of the device.
        var name = SlotsDatabase.Get().GetEntityByName(nest ?? "")?.GetComponent<SlotData>() is { } slot ? $"hatch_{slot.HatchType}_slot_title".ToLowerInvariant() : "";
        Show(AtLevel(HatcheryIcons, level), Localize(name), Localize(AtLevel(HatcheryLocKeys, level)));
    }

    public void ShowVip()
    {
        var level = ApplicationFacade.GetModel<PlayerModel>().SubscriptionData?.SubscriptionLevel ?? 0;
        var (now, before) = (OrvaneConfig.GetDailyRunesForSubscriptionLevel(level), OrvaneConfig.GetDailyRunesForSubscriptionLevel(level - 1));
        // The amount goes in as a whole phrase, because the shared format has no place for a unit.
        // Only the gain after it is a bare number.
        var runes = Format(Localize("vip_runes_a_day"), now);
        Show("Vip_Production", Localize("popup_production_upgraded"), Format(GeneratorStorFormat, IconOf(ResourceType.Rune), runes, now - before));
    }

    /// <summary>The unit of such a time, without a number.</summary>
    private static string UnitOf(string time) => Format(Localize(time), "").Trim();

    private static string IconOf(ResourceType resource) => FontUtil.GetFontIconStringFromResourceType(resource);

    /// <summary>
    /// An empty key means that there is nothing to say and is not looked up. The level tables and
    /// ShowHatchery rely on this.
    /// </summary>
    private static string Localize(string key) => key.Length == 0 ? "" : LocalizationManager.GetLocalizedValue(key);

    private static string Format(string format, params object[] values) => Numbers.Fill(format, values);

    /// <summary>Of the level that the building has, and the one before.</summary>
    private static (Generator Now, Generator Before) GetGenerators(BuildingType type)
    {
        var level = BuildingUtil.GetLevel(type);
        return (At(level), At(level - 1));

        // A level without data counts as a new Generator, so the callers can subtract without
        // checking for null.
        Generator At(int level) => BuildingDatabase.Get().Get<GeneratorBuildingData>(type, level)?.Generator ?? new Generator();
    }

    private void Show(string picture, string description, string statistics, string count = "")
    {
        // Adds to what already hangs on the anchor and removes nothing, so a row is meant to be
        // filled once.
        AssetDatabase.TemplateAsset.CreateInstance(picture, _iconAnchor);
        (_count.Text, _count.GameObject.Active) = (count, count.Length > 0);
        (_description.Text, _description.GameObject.Active) = (description, description.Length > 0);
        (_statistics.Text, _statistics.Wrap) = (statistics, description.Length == 0);
    }

    /// <param name="next">Of the breedery's next level instead of the one that it has.</param>
    /// <param name="percentage">By how much the level shortens the breeding; empty for one that doesn't.</param>
    public static string GetBreederyUpgradeDescription(bool next, out string percentage)
    {
        var level = BuildingUtil.GetLevel(BuildingType.Breedery) + (next ? 1 : 0);
        var (now, before) = (GetBreedery(level), GetBreedery(level - 1));
        // A rarity is announced only at the level that raises BestBreedLevel. If either level has
        // no data, the comparison is false and nothing is announced, which also makes the access
        // to now certain to succeed.
        var admitted = now?.BestBreedLevel > before?.BestBreedLevel ? Localize($"breed_unlock_{now!.BestBreedLevel}".ToLowerInvariant()) : "";
        if (GetQuickenedRarity(level) is not { } rarity)
        {
            percentage = "";
            return admitted;
        }

        // BreedTimes holds what remains of the time: 0.8 gives 20. Halves round to the even
        // number, so 0.875 gives 12 and not 13.
        var saved = (int)MathF.Round((1 - (float)(now?.BreedTimes?.GetValueOrDefault(rarity, 1) ?? 1)) * 100);
        percentage = "-" + Numbers.Percent(saved);
        // One level can both admit a rarity and quicken one, and the two texts then stand side by
        // side. Without the first, TrimStart takes away the space between them.
        return $"{admitted} {Format(Localize($"breed_unlock_{rarity}_speed".ToLowerInvariant()), saved)}".TrimStart();
    }

    private static Breedery? GetBreedery(int level) => BuildingDatabase.Get().Get<BreederyBuildingData>(BuildingType.Breedery, level)?.Breedery;

    /// <summary>
    /// Levels that aren't listed, such as 3 and 5, show no percentage, even if their BreedTimes
    /// differ from the level before.
    /// </summary>
    private static DragonRarity? GetQuickenedRarity(int breederyLevel) => breederyLevel switch
    {
        2 or 4 => DragonRarity.Uncommon,
        6 => DragonRarity.Rare,
        7 => DragonRarity.Epic,
        8 => DragonRarity.Legendary,
        _ => null,
    };

    private static string AtLevel(string[] table, int level) => table.ElementAtOrDefault(level - 1) ?? "";
}
