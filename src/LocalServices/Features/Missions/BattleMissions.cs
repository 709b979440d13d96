/*
 * Turns the result of a battle into calls of MissionBoard.Count, each with a mission type, an
 * amount and, where needed, a test of the mission's variables. The board then advances the
 * unfinished missions of that type that pass the test. It hands over the variables without the
 * leading amount, so index 0 here is the first one after it. Count takes a whole battle, and
 * CountEarnings can also be called alone for its rewards.
 */
using System.Globalization;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Counts what happened in a battle for the missions.</summary>
internal static class BattleMissions
{
    public static void Count(MissionBoard missions, BattleType type, BattleEndData result, RewardPayload rewards)
    {
        // Practice against one's own defenders costs nothing, so it is worth nothing.
        if (type == BattleType.DefenseTest)
        {
            return;
        }

        if (result.IsPlayerVictory)
        {
            CountVictory(missions, type, result.TeamColors ?? []);
        }

        foreach (var (species, count) in result.DefeatedDragons ?? [])
        {
            missions.Count(MissionType.DragonDefeat, count, variables => Covers(variables[0], type));
            // The same defeats count for this type as well as the one above. Here the species
            // comes first and the battle types second, while the plain mission has its battle
            // types first.
            missions.Count(MissionType.DragonDefeatSpecies, count, variables => IsSame<DragonSpecies>(species, variables[0]) && Covers(variables[1], type));
        }

        foreach (var (color, count) in result.AbilitiesUsed ?? [])
        {
            missions.Count(MissionType.DragonColorAbility, count, variables => IsSame<TileColor>(color, variables[0]));
        }

        // Zero needs no check, as the board ignores amounts that are not above 0.
        missions.Count(MissionType.DragonDefeatBoss, result.DefeatedBosses);
        missions.Count(MissionType.UseSpecialTiles, result.SpecialTilesUsed);
        CountEarnings(missions, type, rewards);
    }

    /// <summary>
    /// Does not ask who won, so what a lost battle has paid counts too. The exception for
    /// DefenseTest is made in Count, not here.
    /// </summary>
    public static void CountEarnings(MissionBoard missions, BattleType type, RewardPayload rewards)
    {
        foreach (var (resource, amount) in rewards.RawResourcesGiven)
        {
            missions.Count(MissionType.EarnResourcesBattle, amount, variables => ((ResourceType)resource).ToString() == variables[0] && Covers(variables[1], type));
        }
    }

    private static void CountVictory(MissionBoard missions, BattleType type, List<string> team)
    {
        // Each colour that the mission names must be in the team, in any order, and further
        // colours do no harm. The list may hold one colour or two, so both missions below share
        // this test.
        bool AreInTeam(IReadOnlyList<string> colors) => colors.All(color => team.Exists(member => IsSame<TileColor>(member, color)));

        missions.Count(MissionType.BattleWin, isMeant: variables => Covers(variables[0], type));
        missions.Count(MissionType.BattleWinColor, isMeant: AreInTeam);
        missions.Count(MissionType.BattleWinTwoColors, isMeant: AreInTeam);
        // As many different colours are needed as a full team has members, so one repeated colour
        // in a full team fails it.
        missions.Count(MissionType.BattleRainbow, isMeant: _ => team.Distinct().Count() >= PlayerTeamData.TeamSize);
        missions.Count(MissionType.BattleWinPvp, isMeant: _ => type == BattleType.PvP);
        missions.Count(MissionType.CompleteQuest, isMeant: _ => type == BattleType.TieredQuest);
    }

    /// <summary>
    /// One number, written as text, stands for a set of battle types. Text that is no whole number
    /// throws.
    /// </summary>
    private static bool Covers(string flags, BattleType type) => MissionUtils.GetBattleTypesFromFlags(int.Parse(flags, CultureInfo.InvariantCulture)).Contains(type);

    /// <summary>Battles report some values by number and some by name.</summary>
    private static bool IsSame<T>(string first, string second)
        where T : struct, Enum =>
        Enum.TryParse<T>(first, ignoreCase: true, out var one) && Enum.TryParse<T>(second, ignoreCase: true, out var other) && one.Equals(other);
}
