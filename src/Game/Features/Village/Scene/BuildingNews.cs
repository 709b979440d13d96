using Kelvar.Data;
using Social;

namespace Kelvar;

/// <summary>What the player has watched being built. It's news only once, though the village is made anew after each battle and at each start of the game.</summary>
internal static class BuildingNews
{
    private const string SeenLevels = "Seen levels";
    private const string SeenWork = "Seen work";

    /// <summary>None in the gallery, where nobody has an account.</summary>
    private static ISocialServicesMediator? Notes => SocialManager.Services;

    /// <summary>The level at which the player has seen the building last.</summary>
    public static int? FindSeenLevel(BuildingType building) => GetLevels().TryGetValue(building.ToString(), out var level) ? level : null;

    public static void NoteLevel(BuildingType building, int level)
    {
        if (FindSeenLevel(building) != level)
        {
            Notes?.SetPreference(SeenLevels, new Dictionary<string, int>(GetLevels()) { [building.ToString()] = level });
        }
    }

    /// <summary>Whether the player has seen the scaffold go up for the work that began then.</summary>
    public static bool IsWorkSeen(long begun) => Notes?.GetPreference<long>(SeenWork) == begun;

    public static void NoteWork(long begun) => Notes?.SetPreference(SeenWork, begun);

    private static Dictionary<string, int> GetLevels() => Notes?.GetPreference<Dictionary<string, int>>(SeenLevels) ?? [];
}
