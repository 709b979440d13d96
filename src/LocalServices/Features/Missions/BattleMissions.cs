using System.Globalization;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Counts what happened in a battle for the missions.</summary>
internal static class BattleMissions
{
    public static void Count(MissionBoard missions, BattleType type, BattleEndData result, RewardPayload rewards)
    {
        bool IsMode(string flags) => MissionUtils.GetBattleTypesFromFlags(int.Parse(flags, CultureInfo.InvariantCulture)).Contains(type);

        if (result.IsPlayerVictory)
        {
            missions.Count(MissionType.BattleWin, isMeant: variables => IsMode(variables[0]));
            missions.Count(MissionType.BattleWinColor, isMeant: variables => HasColor(result.TeamColors, variables[0]));
        }

        missions.Count(MissionType.DragonDefeat, (result.DefeatedDragons ?? []).Values.Sum(), variables => IsMode(variables[0]));
        missions.Count(MissionType.DragonDefeatBoss, result.DefeatedBosses);
        missions.Count(MissionType.UseSpecialTiles, result.SpecialTilesUsed);
        foreach (var (color, count) in result.AbilitiesUsed ?? [])
        {
            missions.Count(MissionType.DragonColorAbility, count, variables => IsSame(color, variables[0]));
        }

        foreach (var (resource, amount) in rewards.RawResourcesGiven)
        {
            missions.Count(MissionType.EarnResourcesBattle, amount, variables => IsSame(((ResourceType)resource).ToString(), variables[0]) && IsMode(variables[1]));
        }
    }

    private static bool HasColor(List<string>? colors, string wanted) => colors?.Exists(color => IsSame(color, wanted)) ?? false;

    private static bool IsSame(string first, string second) => string.Equals(first, second, StringComparison.OrdinalIgnoreCase);
}
