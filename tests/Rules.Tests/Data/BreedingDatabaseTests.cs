/*
 * Checks which pairs of parents can produce a dragon, and how species, rarity, tier and uniqueness
 * limit them. Each test fills the two databases through AddDragon and AddOdds, then calls Load,
 * which brings the dragons into _content and sets off the pairing. Dragons, odds and rules must
 * therefore be complete before Load.
 */
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Data;

public class BreedingDatabaseTests
{
    private readonly GameContent _content = new();
    private readonly DragonDatabase _dragons = new();
    private readonly BreedingDatabase _breeding = new();

    public BreedingDatabaseTests()
    {
        // The dragons first join a content of their own, so that the tests can fill them while
        // _content holds only the breeding half. Adding them to _content here would pair them
        // before there are any.
        new GameContent().Add(_dragons);
        _content.Add(_breeding);
    }

    [Fact]
    public void Parents_of_one_species_produce_the_rarities_with_a_weight()
    {
        AddDragon("father", DragonSpecies.Sailwing, DragonRarity.Common);
        AddDragon("mother", DragonSpecies.Sailwing, DragonRarity.Uncommon);
        AddDragon("rare", DragonSpecies.Sailwing, DragonRarity.Rare);
        AddDragon("unique", DragonSpecies.Sailwing, DragonRarity.Common).IsUnique = true;
        AddDragon("stranger", DragonSpecies.Vanewing, DragonRarity.Common);
        // The weights stand in order of rarity, starting with Common. A child needs a weight above
        // zero, so Common and Uncommon can be bred here and Rare can't.
        AddOdds(BreedType.Regular).DominantOdds = new BreedingOdds { TierWeights = [3, 1, 0, 0, 0] };
        AddOdds(BreedType.Cross).DominantOdds = new BreedingOdds { TierWeights = [3, 1, 0, 0, 0] };
        Load();

        // Order counts and a dragon may pair with itself, so four Sailwings make 16 pairs. The
        // rare and the unique one serve as parents although neither can be bred.
        Assert.Equal(4 * 4, _breeding.GetParentsPairs("father")!.Count);
        Assert.Equal(["father", "mother", "rare", "unique"], _breeding.GetAllUniqueParents("mother").Select(parent => parent.Id));
        // Cross odds alone don't join two species: without a rule the Vanewing is left with
        // itself.
        Assert.Equal(["stranger"], _breeding.GetAllUniqueParents("stranger").Select(parent => parent.Id));
        Assert.Null(_breeding.GetParentsPairs("rare"));
        Assert.Null(_breeding.GetParentsPairs("unique"));
        // An unknown id gives an empty list of parents, whereas a dragon that no pair produces
        // gives null pairs.
        Assert.Empty(_breeding.GetAllUniqueParents("nobody"));
    }

    [Theory]
    [InlineData(true, "sailwing", "vanewing")]
    [InlineData(false, "vanewing", "sailwing")]
    public void A_rule_for_two_species_says_whose_odds_count(bool isDominant, string dominant, string recessive)
    {
        AddDragon("sailwing", DragonSpecies.Sailwing, DragonRarity.Common);
        AddDragon("vanewing", DragonSpecies.Vanewing, DragonRarity.Common);
        AddDragon("child", DragonSpecies.Twinwisp, DragonRarity.Rare);
        var odds = AddOdds(BreedType.Cross);
        // Each outcome has its own odds: the Rare child comes from the cross odds, the Common
        // parent species from the dominant ones, and the zeros keep the recessive species from
        // being produced.
        odds.CrossOdds = new BreedingOdds { TierWeights = [0, 0, 1, 0, 0] };
        odds.DominantOdds = new BreedingOdds { TierWeights = [1, 0, 0, 0, 0] };
        odds.RecessiveOdds = new BreedingOdds { TierWeights = [0, 0, 0, 0, 0] };
        var rule = _breeding.CreateEntity().AddComponent<CrossBreedingData>()!;
        rule.SourceSpecie = DragonSpecies.Sailwing;
        rule.TargetSpecie = DragonSpecies.Vanewing;
        rule.OutputSpecie = DragonSpecies.Twinwisp;
        rule.IsDominant = isDominant;
        Load();

        var pair = Assert.Single(_breeding.GetParentsPairs("child")!);
        // The pair keeps the rule's source and target order in both cases; IsDominant only moves
        // the odds from one species to the other.
        Assert.Equal(("sailwing", "vanewing"), (pair.Dominant.Id, pair.Recessive.Id));
        Assert.Equal([pair], _breeding.GetParentsPairs(dominant)!);
        Assert.Null(_breeding.GetParentsPairs(recessive));
    }

    [Fact]
    public void Two_forms_of_one_unique_dragon_do_not_pair()
    {
        // "Gale" and "gale" count as one name, which rules out aa, ab, ba and bb. An empty name
        // matches nothing, not even itself, so cc stays.
        foreach (var (id, metaName) in new[] { ("a", "Gale"), ("b", "gale"), ("c", "") })
        {
            var dragon = AddDragon(id, DragonSpecies.Sailwing, DragonRarity.Epic);
            (dragon.IsUnique, dragon.MetaName) = (true, metaName);
        }

        // The odds are for parents of tier 4, so a MaxTier of 5 keeps the child from being a
        // parent and adding pairs of its own.
        AddDragon("child", DragonSpecies.Sailwing, DragonRarity.Common).MaxTier = 5;
        AddOdds(BreedType.Regular).DominantOdds = new BreedingOdds { TierWeights = [1, 0, 0, 0, 0] };
        Load();

        Assert.Equal(["ac", "bc", "ca", "cb", "cc"], _breeding.GetParentsPairs("child")!.Select(pair => pair.Dominant.Id + pair.Recessive.Id));
    }

    // The pairs are worked out as soon as both databases are there.
    private void Load() => _content.Add(_dragons);

    private DragonData AddDragon(string id, DragonSpecies species, DragonRarity rarity)
    {
        var dragon = _dragons.CreateEntity().AddComponent<DragonData>()!;
        dragon.Id = id;
        dragon.Species = species;
        dragon.Rarity = rarity;
        dragon.MaxTier = 4;
        dragon.InRelease = true;
        return dragon;
    }

    /// <summary>
    /// Both tiers must match the MaxTier that AddDragon sets, or the odds find no parents.
    /// </summary>
    private BreedingWeightData AddOdds(BreedType type)
    {
        var odds = _breeding.CreateEntity().AddComponent<BreedingWeightData>()!;
        odds.BreedType = type;
        odds.DragonATier = 4;
        odds.DragonBTier = 4;
        return odds;
    }
}
