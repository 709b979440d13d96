using System.Globalization;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Battle;

/// <summary>Who may stand where in a battle that restricts the team. The team screen and the server both go by this.</summary>
public static class TeamRestrictions
{
    private static readonly TeamRestrictionSlotData Free = new();

    /// <summary>A place that the restriction says nothing about is free.</summary>
    public static TeamRestrictionSlotData GetSlot(this TeamRestrictionData? restriction, int position) =>
        restriction?.TeamRestrictionSlots?.ElementAtOrDefault(position) ?? Free;

    public static bool IsDisabled(this TeamRestrictionSlotData slot) => slot.TeamRestrictionSlotType == TeamRestrictionSlotType.Disabled;

    /// <summary>Whether every place that asks for something has it.</summary>
    public static bool IsMetBy(this TeamRestrictionData? restriction, IReadOnlyList<PlayerDragonData?> team, DragonDatabase dragons) =>
        Enumerable.Range(0, PlayerTeamData.TeamSize).All(position =>
            restriction.GetSlot(position) is var slot && slot.TeamRestrictionSlotType <= TeamRestrictionSlotType.Disabled
            || (dragons.GetDragonById(team.ElementAtOrDefault(position)?.Id) is { } kind && slot.Admits(kind)));

    /// <summary>Whether any place is open to dragons of this kind.</summary>
    public static bool Admits(this TeamRestrictionData? restriction, DragonData kind) => Enumerable.Range(0, PlayerTeamData.TeamSize)
        .Select(position => restriction.GetSlot(position)).Any(slot => slot.TeamRestrictionSlotType != TeamRestrictionSlotType.Guest && slot.Admits(kind));

    /// <summary>The rarities here count the stars that a kind can reach.</summary>
    public static bool Admits(this TeamRestrictionSlotData slot, DragonData kind) => slot.TeamRestrictionSlotType switch
    {
        TeamRestrictionSlotType.Disabled => false,
        TeamRestrictionSlotType.Color => kind.ClassType == DragonUtils.GetDragonClassForColorString(slot.GetWord(0)),
        TeamRestrictionSlotType.Guest or TeamRestrictionSlotType.SpecificDragon => kind.Id == slot.GetWord(0),
        TeamRestrictionSlotType.MaxRarity => kind.MaxTier <= slot.GetNumber(0),
        TeamRestrictionSlotType.MinRarity => kind.MaxTier >= slot.GetNumber(0),
        TeamRestrictionSlotType.SpecificRarity => kind.MaxTier == slot.GetNumber(0),
        TeamRestrictionSlotType.Species => kind.Species == slot.GetSpecies(),
        _ => true,
    };

    /// <summary>Whether the species or the dragon that the place names exists. One that doesn't is reported.</summary>
    public static bool IsKnown(this TeamRestrictionSlotData slot, DragonDatabase dragons)
    {
        var mistake = slot.TeamRestrictionSlotType switch
        {
            TeamRestrictionSlotType.Species when slot.GetSpecies() == DragonSpecies.Invalid => $"Could not find dragon species with ID: {slot.Parameter}",
            TeamRestrictionSlotType.Guest or TeamRestrictionSlotType.SpecificDragon when dragons.GetDragonById(slot.GetWord(0)) == null =>
                $"Could not find dragon with ID: {slot.Parameter}",
            _ => null,
        };
        if (mistake != null)
        {
            Log.Warning(mistake);
        }

        return mistake == null;
    }

    /// <summary>The dragon that the battle lends the player for this place, if it does.</summary>
    public static PlayerDragonData? CreateGuest(this TeamRestrictionSlotData slot, GameContent content) =>
        slot.TeamRestrictionSlotType != TeamRestrictionSlotType.Guest || !slot.IsKnown(content.Dragons) ? null : new PlayerDragonData
        {
            Uid = Guid.NewGuid().ToString(),
            Id = slot.GetWord(0),
            Level = slot.GetNumber(1),
            Tier = content.GetTierForLevel(slot.GetNumber(1)),
            AbilityRank = slot.GetNumber(2),
            IsGuest = true,
        };

    public static DragonSpecies GetSpecies(this TeamRestrictionSlotData slot) => EnumExtensions.GetSpeciesFromCode(slot.GetWord(0).ToLowerInvariant());

    public static string GetWord(this TeamRestrictionSlotData slot, int index) => slot.Parameter?.Split(',').ElementAtOrDefault(index)?.Trim() ?? "";

    public static int GetNumber(this TeamRestrictionSlotData slot, int index) =>
        int.TryParse(slot.GetWord(index), CultureInfo.InvariantCulture, out var number) ? number : 0;
}
