using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar;

/// <content>What is open to the player: the server switches features on, the player's level unlocks them.</content>
public sealed partial class PlayerModel
{
    private readonly Dictionary<Feature, bool> _featuresAvailability = [];
    private readonly Dictionary<DragonSpecies, bool> _alphaRulesSeen = [];

    private static OrderedDictionary<Feature, int> UnlockLevels => OrvaneConfig.LoadedConfig?.ProgressionConfig?.FeaturesUnlockLevel ?? [];

    public static int GetUnlockLevelForFeature(Feature feature) => UnlockLevels.GetValueOrDefault(feature);

    /// <summary>A feature without a level never unlocks.</summary>
    public bool IsFeatureUnlocked(Feature feature) => UnlockLevels.TryGetValue(feature, out var level) && GetCurrentLevel() >= level;

    public void SetFeatureAvailability(IReadOnlyDictionary<string, bool>? features) => Refill(_featuresAvailability, features);

    public bool IsFeatureAvailable(Feature feature) => _featuresAvailability.GetValueOrDefault(feature, true);

    /// <summary>Switched on and unlocked.</summary>
    public bool IsFeatureOpen(Feature feature) => IsFeatureAvailable(feature) && IsFeatureUnlocked(feature);

    public void SetAlphaRulesSeen(IReadOnlyDictionary<string, bool>? species) => Refill(_alphaRulesSeen, species);

    /// <summary>Whether the player has been shown how an alpha of this species fights.</summary>
    public bool IsAlphaRuleSeen(DragonSpecies species) => _alphaRulesSeen.GetValueOrDefault(species);

    // A newer server may name things that this version doesn't know.
    private static void Refill<TName>(Dictionary<TName, bool> flags, IReadOnlyDictionary<string, bool>? received) where TName : struct, Enum
    {
        flags.Clear();
        foreach (var (text, flag) in received ?? new Dictionary<string, bool>())
        {
            if (Enum.TryParse<TName>(text, ignoreCase: true, out var name))
            {
                flags[name] = flag;
            }
        }
    }
}
