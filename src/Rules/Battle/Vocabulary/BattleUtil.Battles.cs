using Kelvar.Data;

namespace Kelvar.Battle;

/// <content>Scenes for battles that no content describes, and the check of those that it does.</content>
public static partial class BattleUtil
{
    /// <summary>Any environment, as the content names it.</summary>
    public static string RandomEnvironmentId() => PickAny<EnvironmentId>().ToString().ToLowerInvariant();

    public static BattleEnvironmentType RandomEnvironmentType(bool includeAlpha) => includeAlpha
        ? PickAny<BattleEnvironmentType>()
        : System.Random.Shared.NextDouble() > 0.5 ? BattleEnvironmentType.Ground : BattleEnvironmentType.Water;

    /// <summary>Whether every wave of the battle finds a formation; the out value names those that don't.</summary>
    public static bool ValidateBattle(BattleContent content, BattleData? data, out string invalidComponent)
    {
        invalidComponent = "";
        if (data is null)
        {
            return false;
        }

        var misfits = new List<string>();
        var wrapper = new BattleDataWrapper(content);
        wrapper.SetValidatedData(data, new Ombrel.Match3Engine.Random(), misfits);
        if (wrapper.Waves.Count == (data.Waves?.Count ?? 0))
        {
            return true;
        }

        invalidComponent = string.Concat(misfits.Select(misfit => $"{misfit}; "));
        return false;
    }

    // Only looks depend on these, so they leave the generators of battles alone.
    private static T PickAny<T>()
        where T : struct, Enum => System.Random.Shared.GetItems(Enum.GetValues<T>(), 1)[0];
}
