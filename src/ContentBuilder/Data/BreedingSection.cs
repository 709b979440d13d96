using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>
/// Breeding, by the highest tier that a parent's kind can reach: the weights of the rarities among its children, and what it adds to
/// the time (minutes) and the cost (fish). All pairs follow from that.
/// </summary>
public sealed class BreedingSection : Section
{
    private const int DominantWeight = 60;
    private const int RecessiveWeight = 40;

    private readonly record struct Parent(int Tier, List<int> Rarities, int Minutes, int Fish);

    public override string Name => "breeding";

    public override void Read(DataNode entries, ContentDraft draft)
    {
        var parents = entries.Fields.Select(entry => ReadParent(entry.Name, entry.Value)).ToList();
        foreach (var type in Enum.GetValues<BreedType>())
        {
            foreach (var (dominant, recessive) in parents.SelectMany(_ => parents, (one, other) => (one, other)))
            {
                draft.Add<BreedingDatabase>(entries, $"{type} {dominant.Tier} with {recessive.Tier}", Pair(type, dominant, recessive));
            }
        }
    }

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft) => throw new NotSupportedException();

    private static Parent ReadParent(DataNode tier, DataNode value)
    {
        T Field<T>(string name) => (T)RecordBinder.Value(value.Field(name) ?? throw tier.Mistake($"\"{name}\" is missing."), typeof(T))!;
        var rarities = Field<List<int>>("rarities");
        return rarities.Count == 5
            ? new Parent((int)RecordBinder.Value(tier, typeof(int))!, rarities, Field<int>("minutes"), Field<int>("fish"))
            : throw tier.Mistake("\"rarities\" needs one weight for each of the five rarities.");
    }

    private static BreedingWeightData Pair(BreedType type, Parent dominant, Parent recessive) => new()
    {
        BreedType = type,
        DragonATier = dominant.Tier,
        DragonBTier = recessive.Tier,
        DominantOdds = new BreedingOdds { Weight = DominantWeight, TierWeights = dominant.Rarities },
        RecessiveOdds = new BreedingOdds { Weight = RecessiveWeight, TierWeights = recessive.Rarities },
        DragonATime = dominant.Minutes,
        DragonBTime = recessive.Minutes,
        DragonACost = dominant.Fish,
        DragonBCost = recessive.Fish,
    };
}
