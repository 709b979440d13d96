/*
 * Turns two sections of hand-written data into entries of the BreedingDatabase. BreedingSection
 * replaces Read as a whole, because its entries have to be known together before they can be
 * paired: it reads one Parent per tier, checks the order of their minutes and fish, and writes a
 * rule for each breed type and ordered pair. CrossBreedingSection goes entry by entry and writes
 * two rules per hybrid. It finds an earlier hybrid by the same "A with B" key under which it
 * stores its own, so both places must build that key alike.
 */
using Kelvar.ContentBuilder.Data.Checks;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>
/// Breeding, by the highest tier that a parent's kind can reach: the weights of the rarities among its children, and what it adds to
/// the odds of a hybrid, the time (minutes) and the cost (fish). All pairs follow from that.
/// </summary>
public sealed class BreedingSection : Section
{
    /// <summary>
    /// The shares of the two parents are the same for all pairs. Of the weights, just that of the
    /// hybrid depends on the tiers.
    /// </summary>
    private const int DominantWeight = 60;
    private const int RecessiveWeight = 40;

    private readonly record struct Parent(int Tier, List<int> Rarities, int Cross, List<int> CrossRarities, int Minutes, int Fish);

    public override string Name => "breeding";

    public override void Read(DataNode entries, ContentDraft draft)
    {
        var parents = entries.Fields.Select(entry => ReadParent(entry.Name, entry.Value)).ToList();
        foreach (var (name, numbers) in new[] { ("minutes", parents.ConvertAll(static parent => (double)parent.Minutes)), ("fish", parents.ConvertAll(static parent => (double)parent.Fish)) })
        {
            if (NumberCheck.FindTurn(numbers) is var (before, after))
            {
                // The lists keep the order of the fields, so the index of a number is that of its
                // field. The search starts at 1 because the first number has none before it: in
                // 10, 20, 10 it finds the last 10 and not the first.
                throw entries.Fields.ElementAt(numbers.IndexOf(after, 1)).Value.Mistake($"Better parents take more time and fish, and here come {after} {name} after {before}. Check both.");
            }
        }

        foreach (var type in Enum.GetValues<BreedType>())
        {
            // Pairs are ordered and include a tier with itself, so three tiers give nine pairs for
            // each breed type. "1 with 2" and "2 with 1" differ in who is dominant.
            foreach (var (dominant, recessive) in parents.SelectMany(_ => parents, (one, other) => (one, other)))
            {
                draft.Add<BreedingDatabase>(entries, $"{type} {dominant.Tier} with {recessive.Tier}", Pair(type, dominant, recessive));
            }
        }
    }

    /// <summary>
    /// Read does the whole section by itself and doesn't come here.
    /// </summary>
    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft) => throw new NotSupportedException();

    private static Parent ReadParent(DataNode tier, DataNode value)
    {
        // A missing field has no node of its own, so the mistake is reported at the tier.
        T Field<T>(string name) => (T)RecordBinder.Value(value.Field(name) ?? throw tier.Mistake($"\"{name}\" is missing."), typeof(T))!;
        List<int> Rarities(string name) => Field<List<int>>(name) is { Count: 5 } weights
            ? weights
            : throw tier.Mistake($"\"{name}\" needs one weight for each of the five rarities.");

        return new Parent(
            (int)RecordBinder.Value(tier, typeof(int))!, Rarities("rarities"), Field<int>("cross"), Rarities("crossRarities"), Field<int>("minutes"), Field<int>("fish"));
    }

    /// <summary>
    /// Regular breeding has no odds of a hybrid. Otherwise both parents add to them: cross 5 and 10
    /// give a weight of 15, and the rarities are summed place by place, which relies on both lists
    /// having five. Time and cost stay separate for each parent.
    /// </summary>
    private static BreedingWeightData Pair(BreedType type, Parent dominant, Parent recessive) => new()
    {
        BreedType = type,
        DragonATier = dominant.Tier,
        DragonBTier = recessive.Tier,
        DominantOdds = new BreedingOdds { Weight = DominantWeight, TierWeights = dominant.Rarities },
        RecessiveOdds = new BreedingOdds { Weight = RecessiveWeight, TierWeights = recessive.Rarities },
        CrossOdds = type == BreedType.Regular ? null : new BreedingOdds
        {
            Weight = dominant.Cross + recessive.Cross,
            TierWeights = [.. dominant.CrossRarities.Zip(recessive.CrossRarities, (one, other) => one + other)],
        },
        DragonATime = dominant.Minutes,
        DragonBTime = recessive.Minutes,
        DragonACost = dominant.Fish,
        DragonBCost = recessive.Fish,
    };
}

/// <summary>The two species that a hybrid comes from, the dominant one first. They give it whichever of them is chosen first.</summary>
public sealed class CrossBreedingSection : Section
{
    public override string Name => "crossBreeding";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        if ((List<DragonSpecies>)RecordBinder.Value(value, typeof(List<DragonSpecies>))! is not [var dominant, var recessive])
        {
            throw place.Mistake("A hybrid has two species as its parents.");
        }

        var hybrid = (DragonSpecies)RecordBinder.Value(place, typeof(DragonSpecies))!;
        // Looking up one order is enough, since each hybrid is stored under both.
        if (draft.Content.Get<BreedingDatabase>().GetEntity($"{dominant} with {recessive}")?.GetComponent<CrossBreedingData>() is { } other)
        {
            throw place.Mistake($"{hybrid} has the parents of {other.OutputSpecie}, {dominant} and {recessive}. Check both.");
        }

        foreach (var (first, second) in ((DragonSpecies, DragonSpecies)[])[(dominant, recessive), (recessive, dominant)])
        {
            var rule = new CrossBreedingData { SourceSpecie = first, TargetSpecie = second, OutputSpecie = hybrid, IsDominant = first == dominant };
            draft.Add<BreedingDatabase>(place, $"{first} with {second}", rule);
        }
    }
}
