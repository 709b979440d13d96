using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// The first battles of the map want a player who thinks, so until they are won autoplay fights nowhere. Then it is open everywhere and for good.
/// </summary>
internal static class AutoplayLock
{
    /// <summary>Set while somebody has fought without it and has yet to hear that it is there.</summary>
    private const string NewsKey = "AutoplayNewsDue";

    private static int BattlesWithout => AssetDatabase.BattleConfig.BattlesWithoutAutoplay;

    /// <summary>Without end for whoever has left the first region behind.</summary>
    private static int BattlesWon
    {
        get
        {
            var map = ApplicationFacade.GetModel<ExplorationModelV2>();
            if (map.ExplorationState is not { CurrentExplorationMode: ExplorationMode.Normal, CurrentRegionNumber: 1 })
            {
                return int.MaxValue;
            }

            map.GetRegionProgress(out var won, out _);
            return won;
        }
    }

    public static bool IsShut => BattlesWon < BattlesWithout;

    public static void PromiseNews() => EnginePreferences.Set(NewsKey, 1);

    /// <summary>Whether this is the first battle that autoplay may fight, and the player hasn't heard of it.</summary>
    public static bool TakeNews()
    {
        if (EnginePreferences.GetInt(NewsKey) == 0)
        {
            return false;
        }

        EnginePreferences.Remove(NewsKey);
        return BattlesWon == BattlesWithout;
    }
}
