using Kelvar.Data;

namespace Kelvar;

/// <summary>A kind that two parents can have.</summary>
public readonly record struct Offspring(DragonData Kind, BreedingOffspringType Type);

/// <summary>Two kinds that can breed, and what may come of it. The game shows these odds and the server draws by them.</summary>
public sealed class BreedingPair
{
    /// <summary>The one place for breeding that a village has.</summary>
    public const string SpotId = "bs_0";

    /// <summary>The steps of the boost.</summary>
    public const int MaxBoost = 5;

    private BreedingPair(DragonDatabase dragons, DragonData dominant, DragonData recessive, CrossBreedingData? rule, BreedingWeightData weights)
    {
        (Dominant, Recessive) = (dominant, recessive);
        Weights = new BreedingWeightData
        {
            DominantOdds = Admit(BreedingOffspringType.Dominant, dominant.Species, weights.DominantOdds),
            RecessiveOdds = HasTwoSpecies ? Admit(BreedingOffspringType.Recessive, recessive.Species, weights.RecessiveOdds) : null,
            CrossOdds = rule is null ? null : Admit(BreedingOffspringType.Crossbreed, rule.OutputSpecie, weights.CrossOdds),
            DragonATime = weights.DragonATime,
            DragonBTime = weights.DragonBTime,
        };
        Cost = weights.DragonACost + weights.DragonBCost;

        // A rarity that a species doesn't have leaves its chance to the others, or the odds would not add up.
        BreedingOdds? Admit(BreedingOffspringType type, DragonSpecies species, BreedingOdds? odds)
        {
            var weightOf = odds?.TierWeights ?? [];
            var kinds = (dragons.GetAllDragonsOfSpecies(species, includeUnique: false) ?? [])
                .Where(kind => weightOf.ElementAtOrDefault((int)kind.Rarity) > 0 && (!kind.IsElite || type == BreedingOffspringType.Crossbreed))
                .ToList();
            Children.AddRange(kinds.Select(kind => new Offspring(kind, type)));
            return kinds.Count == 0 ? null : new BreedingOdds
            {
                Weight = odds!.Weight,
                TierWeights = [.. weightOf.Select((weight, rarity) => kinds.Exists(kind => (int)kind.Rarity == rarity) ? weight : 0)],
            };
        }
    }

    private BreedingPair(BreedingPair pair)
    {
        (Dominant, Recessive, Cost) = (pair.Dominant, pair.Recessive, pair.Cost);
        Weights = new BreedingWeightData { CrossOdds = pair.Weights.CrossOdds, DragonATime = pair.Weights.DragonATime, DragonBTime = pair.Weights.DragonBTime };
        Children = pair.Children.FindAll(static child => child.Type == BreedingOffspringType.Crossbreed);
    }

    public DragonData Dominant { get; }

    public DragonData Recessive { get; }

    public BreedingWeightData Weights { get; }

    public List<Offspring> Children { get; } = [];

    public bool HasTwoSpecies => Dominant.Species != Recessive.Species;

    /// <summary>In fish.</summary>
    public int Cost { get; }

    public DragonRarity HighestRarity => Children.Max(child => child.Kind.Rarity);

    /// <summary>The same two as the player's first pair, whose child is a hybrid if they can have one. Their own kinds he has already.</summary>
    public BreedingPair AsFirst => Weights.CrossOdds == null ? this : new(this);

    /// <summary>None for two that cannot breed with each other.</summary>
    public static BreedingPair? Of(GameContent content, DragonData first, DragonData second) =>
        CanBeParent(content, first) && CanBeParent(content, second) ? Of(content.Breeding, content.Dragons, first, second) : null;

    /// <summary>The same without what the options ask of a parent: the game may not have them yet.</summary>
    internal static BreedingPair? Of(BreedingDatabase rules, DragonDatabase dragons, DragonData first, DragonData second)
    {
        var rule = rules.GetCrossBreedingData(first.Species, second.Species);
        var areOne = first.IsUnique && second.IsUnique && !DragonUtils.IsDifferentDragonMetaName(first, second);
        if (rule is null && (first.Species != second.Species || areOne))
        {
            return null;
        }

        var (dominant, recessive) = rule is { IsDominant: false } ? (second, first) : (first, second);
        return rules.GetWeightData(dominant, recessive) is { } weights
            && new BreedingPair(dragons, dominant, recessive, rule, weights) is { Children.Count: > 0 } pair ? pair : null;
    }

    /// <summary>Whether any kinds of the two species can breed with each other.</summary>
    public static bool Exists(GameContent content, DragonSpecies first, DragonSpecies second) =>
        KindsOf(content, first).Any(one => KindsOf(content, second).Any(other => Of(content, one, other) != null));

    public static bool CanBeParent(GameContent content, DragonData kind) =>
        kind.Species.CanBeTrained() && !KeepsToItself(content.Dragons, kind.Species)
        && kind.MaxTier >= content.Options.BreedingConfig?.MinBreedTier && kind.Rarity >= content.Options.BreedingConfig.MinBreedRarity;

    /// <summary>Two species never breed, and neither does one of which no kind can be born.</summary>
    public static bool KeepsToItself(DragonDatabase dragons, DragonSpecies species) =>
        species is DragonSpecies.Mossback or DragonSpecies.Jettyclaw
        || (dragons.GetAllDragonsOfSpecies(species) ?? []).All(kind => kind.IsUnique || kind.IsElite);

    public float GetSeconds(Breedery breedery) =>
        ((Factor(breedery, Dominant) * Weights.DragonATime) + (Factor(breedery, Recessive) * Weights.DragonBTime)) * 60;

    private static IReadOnlyList<DragonData> KindsOf(GameContent content, DragonSpecies species) => content.Dragons.GetAllDragonsOfSpecies(species) ?? [];

    private static float Factor(Breedery breedery, DragonData parent) => (float)(breedery.BreedTimes?.GetValueOrDefault(parent.Rarity, 1) ?? 1);
}
