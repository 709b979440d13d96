/*
 * Puts a battle's slot restrictions into one localized sentence, or gives null if it finds nothing
 * to tell. Tell looks for a rarity cap first, then for needs that DescribeNeed can word, and last
 * for closed places, and only the first that applies is told. Nothing is kept between calls.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Social;

namespace Kelvar;

/// <summary>What a battle asks of the player's dragons. Guests speak for themselves.</summary>
public static class TeamRule
{
    /// <summary>None when any dragon may come.</summary>
    public static string? Tell(TeamRestrictionData? restriction)
    {
        var slots = restriction?.TeamRestrictionSlots ?? [];
        if (slots.Find(static slot => slot.TeamRestrictionSlotType == TeamRestrictionSlotType.MaxRarity) is { } modest)
        {
            return Localization.Format("battle_rule_stars", modest.GetWord(0));
        }

        var needs = slots.Select(DescribeNeed).OfType<string>().ToList();
        var gems = slots.Count(static slot => slot.TeamRestrictionSlotType == TeamRestrictionSlotType.Color);
        // Gems alone stand side by side; with one need of another kind among them, commas part
        // them all.
        var all = string.Join(gems == needs.Count ? "" : ", ", needs);
        var closed = slots.Count(static slot => slot.IsDisabled());
        // Some places ask for a colour, but fewer than a full team, and none is of type None.
        var isClosedToOthers = gems is > 0 and < PlayerTeamData.TeamSize && slots.TrueForAll(static slot => slot.TeamRestrictionSlotType != TeamRestrictionSlotType.None);
        // A single need means that the list isn't empty, so the index holds: of five slots it is
        // 2.
        var key = isClosedToOthers ? "battle_rule_colours_only"
            : needs.Count == 1 && DescribeNeed(slots[slots.Count / 2]) != null ? "battle_rule_middle"
            : "battle_rule_colours";
        return needs.Count > 0 ? Localization.Format(key, all)
            : closed > 0 ? Localization.Format("battle_rule_places", slots.Count - closed)
            : null;
    }

    private static string? DescribeNeed(TeamRestrictionSlotData slot) => slot.TeamRestrictionSlotType switch
    {
        TeamRestrictionSlotType.Color => $"<sprite={(int)FontUtil.GetFontIconFromClass(DragonUtils.GetDragonClassForColorString(slot.GetWord(0)))}>",
        TeamRestrictionSlotType.SpecificDragon => LocalizationUtils.GetDragonName(slot.GetWord(0)),
        TeamRestrictionSlotType.Species => LocalizationUtils.GetDragonSpecies(slot.GetSpecies()),
        TeamRestrictionSlotType.MinRarity => $"{slot.GetWord(0)}+ <sprite=7>",
        TeamRestrictionSlotType.SpecificRarity => $"{slot.GetWord(0)} <sprite=7>",
        _ => null,
    };
}
