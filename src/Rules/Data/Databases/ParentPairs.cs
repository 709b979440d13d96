namespace Kelvar.Data;

/// <summary>Two dragons that can breed.</summary>
public readonly record struct ParentPair(DragonData Dominant, DragonData Recessive);

/// <summary>Works out which pairs of parents can produce each dragon. Unique dragons never come out of an egg of two parents.</summary>
internal static class ParentPairs
{
    public static Dictionary<string, List<ParentPair>> Find(BreedingDatabase rules, DragonDatabase dragons)
    {
        var pairs = new Dictionary<string, List<ParentPair>>();
        var parents = dragons.AllDragons.Where(dragon => dragon.Species.CanBeTrained() && !BreedingPair.KeepsToItself(dragons, dragon.Species)).ToArray();
        foreach (var first in parents)
        {
            foreach (var second in parents)
            {
                foreach (var child in BreedingPair.Of(rules, dragons, first, second)?.Children ?? [])
                {
                    if (!pairs.TryGetValue(child.Kind.Id!, out var ofChild))
                    {
                        pairs.Add(child.Kind.Id!, ofChild = []);
                    }

                    ofChild.Add(new ParentPair(first, second));
                }
            }
        }

        return pairs;
    }
}
