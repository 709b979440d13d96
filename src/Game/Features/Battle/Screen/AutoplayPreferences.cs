/*
 * Keeps the autoplay choice in the engine preferences as the number of its AutoplayMode. Saving
 * and loading both go through GetKey, so a type without a key is never stored and loads as Off.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Remembers for each family of battles whether the player lets them play themselves.</summary>
internal static class AutoplayPreferences
{
    private const string ExplorationAutoModeKey = "ExplorationAutoModeSetting";
    private const string QuestsAutoModeKey = "QuestsAutoModeSetting";
    private const string AlphaAutoModeKey = "AlphaAutoModeSetting";

    public static void SaveAutoPlayMode(AutoplayMode mode, BattleType battleType)
    {
        if (GetKey(battleType) is { } key)
        {
            EnginePreferences.Set(key, (int)mode);
        }
    }

    /// <summary>
    /// Only the exact number of Auto turns autoplay on; whatever else is stored reads as Off.
    /// </summary>
    public static AutoplayMode LoadSavedAutoPlayMode(BattleType battleType) =>
        GetKey(battleType) is { } key && EnginePreferences.GetInt(key) == (int)AutoplayMode.Auto ? AutoplayMode.Auto : AutoplayMode.Off;

    /// <summary>
    /// Exploration and Alpha share a key, so a choice made in one holds in the other.
    /// </summary>
    private static string? GetKey(BattleType battleType) => battleType switch
    {
        BattleType.Exploration or BattleType.Alpha => ExplorationAutoModeKey,
        BattleType.WorldAlpha => AlphaAutoModeKey,
        BattleType.TieredQuest => QuestsAutoModeKey,
        _ => null,
    };
}
