/*
 * Looks up what a level brings in tables with one entry per level, read through AtLevel. For the
 * breedery, GetQuickenedRarity then decides whether the text also takes a percentage, worked out
 * from the BreedTimes of that level. BuildingUpgradePopupHandler asks for the level to come,
 * ShowBreeding for the one already reached.
 */
using Kelvar.Data;

namespace Kelvar;

/// <content>What each level of the breedery and of the hatchery brings, from level 1 on. The content's levels keep to this order.</content>
public sealed partial class BuildingUpgradeDetail
{
    private static readonly string[] BreedingLevelSuffix = ["", "Uncommon", "Epic", "Uncommon", "Legendary", "Rare", "Epic", "Legendary"];

    /// <summary>
    /// Has to agree with GetQuickenedRarity: the keys that end in _speed stand at levels 2, 4, 6, 7
    /// and 8, and only their texts are filled with a number.
    /// </summary>
    private static readonly string[] BreedingLocKeys =
    [
        "", "breed_unlock_uncommon_speed", "breed_unlock_epic", "breed_unlock_uncommon_speed", "breed_unlock_legendary",
        "breed_unlock_rare_speed", "breed_unlock_epic_speed", "breed_unlock_legendary_speed",
    ];

    private static readonly string[] HatcheryIcons =
    [
        "", "HatcherySlot_Green", "HatcherySlot_Blue", "HatcherySlot_Red", "HatcherySlot_2Eggs", "HatcherySlot_Yellow", "HatcherySlot_Purple",
        "HatcherySlot_Rare", "HatcherySlot_Green", "HatcherySlot_Blue", "HatcherySlot_Red", "HatcherySlot_Yellow", "HatcherySlot_Purple",
        "HatcherySlot_3Eggs", "HatcherySlot_Epic",
    ];

    /// <summary>
    /// Runs parallel to HatcheryIcons, so a new level needs an entry in both: level 5 takes index 4
    /// of each, HatcherySlot_2Eggs and hatch_2egg_slot_content.
    /// </summary>
    private static readonly string[] HatcheryLocKeys =
    [
        "hatch_uncommon_slot_content", "hatch_green_slot_content", "hatch_blue_slot_content", "hatch_red_slot_content", "hatch_2egg_slot_content",
        "hatch_yellow_slot_content", "hatch_purple_slot_content", "hatch_rare_slot_content", "hatch_raregreen_slot_content",
        "hatch_rareblue_slot_content", "hatch_rarered_slot_content", "hatch_rareyellow_slot_content", "hatch_rarepurple_slot_content",
        "hatch_3egg_slot_content", "hatch_epic_slot_content",
    ];

    /// <param name="next">Of the breedery's next level instead of the one that it has.</param>
    /// <param name="percentage">By how much the level shortens the breeding; empty for one that brings something else.</param>
    public static string GetBreederyUpgradeDescription(bool next, out string percentage)
    {
        var level = BuildingUtil.GetLevel(BuildingType.Breedery) + (next ? 1 : 0);
        var text = Localize(AtLevel(BreedingLocKeys, level));
        if (GetQuickenedRarity(level) is not { } rarity)
        {
            percentage = "";
            return text;
        }

        var times = BuildingDatabase.Get().Get<BreederyBuildingData>(BuildingType.Breedery, level)?.Breedery?.BreedTimes;
        // The stored value is the share of the time that remains, so 0.75 gives 25. A missing
        // level or rarity counts as 1 and gives 0.
        var saved = (int)MathF.Round((1 - (float)(times?.GetValueOrDefault(rarity, 1) ?? 1)) * 100);
        percentage = Format("-{0}%", saved);
        return Format(text, saved);
    }

    private static DragonRarity? GetQuickenedRarity(int breederyLevel) => breederyLevel switch
    {
        2 or 4 => DragonRarity.Uncommon,
        6 => DragonRarity.Rare,
        7 => DragonRarity.Epic,
        8 => DragonRarity.Legendary,
        _ => null,
    };

    /// <summary>
    /// Level 1 is index 0. Level 0, or one past the end of the table, gives an empty string instead
    /// of an exception.
    /// </summary>
    private static string AtLevel(string[] table, int level) => table.ElementAtOrDefault(level - 1) ?? "";
}
