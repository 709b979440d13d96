namespace Kelvar.Data;

/// <summary>Two dragons that can breed.</summary>
public readonly record struct ParentPair(DragonData Dominant, DragonData Recessive);

/// <summary>Works out which pairs of parents can produce each dragon. Unique dragons never come out of an egg of two parents.</summary>
internal static class ParentPairs
{
    public static Dictionary<string, List<ParentPair>> Find(BreedingDatabase rules, DragonDatabase dragons)
    {
        var pairs = new Dictionary<string, List<ParentPair>>();
        var parents = dragons.AllDragons.Where(dragon => dragon.Species.CanBeOwned()).ToArray();
        foreach (var dominant in parents)
        {
            foreach (var recessive in parents)
            {
                if (rules.GetWeightData(dominant, recessive) is { } weights && !AreTheSameUniqueDragon(dominant, recessive))
                {
                    AddOffspring(new ParentPair(dominant, recessive), weights, rules, dragons, pairs);
                }
            }
        }

        return pairs;
    }

    private static bool AreTheSameUniqueDragon(DragonData one, DragonData other) =>
        one.IsUnique && other.IsUnique && !DragonUtils.IsDifferentDragonMetaName(one, other);

    private static void AddOffspring(
        ParentPair pair, BreedingWeightData weights, BreedingDatabase rules, DragonDatabase dragons, Dictionary<string, List<ParentPair>> pairs)
    {
        if (rules.GetCrossBreedingData(pair.Dominant.Species, pair.Recessive.Species) is { } rule)
        {
            var (first, second) = rule.IsDominant ? (rule.SourceSpecie, rule.TargetSpecie) : (rule.TargetSpecie, rule.SourceSpecie);
            AddGroup(rule.OutputSpecie, weights.CrossOdds);
            AddGroup(first, weights.DominantOdds);
            AddGroup(second, weights.RecessiveOdds);
        }
        else if (pair.Dominant.Species == pair.Recessive.Species)
        {
            AddGroup(pair.Dominant.Species, weights.DominantOdds);
        }

        void AddGroup(DragonSpecies species, BreedingOdds? odds)
        {
            foreach (var child in dragons.GetAllDragonsOfSpecies(species, includeUnique: false) ?? [])
            {
                if (odds?.TierWeights?.ElementAtOrDefault((int)child.Rarity) > 0)
                {
                    if (!pairs.TryGetValue(child.Id!, out var ofChild))
                    {
                        pairs.Add(child.Id!, ofChild = []);
                    }

                    ofChild.Add(pair);
                }
            }
        }
    }
}
