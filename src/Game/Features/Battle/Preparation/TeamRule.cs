using Kelvar.Battle;
using Kelvar.Data;
using Social;

namespace Kelvar;

/// <summary>What a battle asks of the player's dragons. Guests speak for themselves.</summary>
/// <param name="Sign">Says it where there is little room; empty when it takes more.</param>
public sealed record TeamRule(string Text, string Sign)
{
    private const int MostColorsInSign = 2;

    /// <summary>None when any dragon may come.</summary>
    public static TeamRule? Find(TeamRestrictionData? restriction)
    {
        var slots = restriction?.TeamRestrictionSlots ?? [];
        if (slots.Find(static slot => slot.TeamRestrictionSlotType == TeamRestrictionSlotType.MaxRarity) is { } modest)
        {
            // Golden stars would ask for those that a dragon has won. What counts is how many places it has for them.
            var places = string.Concat(Enumerable.Repeat("<sprite=95>", modest.GetNumber(0)));
            return new(Localization.Format("battle_rule_stars", modest.GetWord(0)), Localization.Format("quest_team_rule_stars", places));
        }

        var needs = slots.Select(DescribeNeed).OfType<string>().ToList();
        var gems = slots.Count(static slot => slot.TeamRestrictionSlotType == TeamRestrictionSlotType.Color);
        var all = string.Join(gems == needs.Count ? "" : ", ", needs);
        var closed = slots.Count(static slot => slot.IsDisabled());
        var isClosedToOthers = gems is > 0 and < PlayerTeamData.TeamSize && slots.TrueForAll(static slot => slot.TeamRestrictionSlotType != TeamRestrictionSlotType.None);
        var key = isClosedToOthers ? "battle_rule_colours_only"
            : needs.Count == 1 && DescribeNeed(slots[slots.Count / 2]) != null ? "battle_rule_middle"
            : "battle_rule_colours";
        return needs.Count > 0 ? new(Localization.Format(key, all), gems == needs.Count && gems <= MostColorsInSign ? Localization.Format("quest_team_rule", all) : "")
            : closed > 0 ? new(Localization.Format("battle_rule_places", slots.Count - closed), "")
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
