/*
 * Checks which attack animation a dragon species gets and that the special attacks keep within the
 * timing of the usual one. The tests read the real battle controller, so a change to the animation
 * data can break them as well as a change to the code.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Assets;

public sealed class SpeciesWaysTests
{
    private readonly AnimationController _motions = Animations.Get("dragon/battle");

    /// <summary>
    /// TwinwispVanewing finds "attack_Twinwisp" through the start of its name. Stormcrown matches
    /// no state and gets null.
    /// </summary>
    [Theory]
    [InlineData(DragonSpecies.Ramhorn, "attack_Ramhorn")]
    [InlineData(DragonSpecies.TwinwispVanewing, "attack_Twinwisp")]
    [InlineData(DragonSpecies.Stormcrown, null)]
    public void A_species_attacks_like_the_parent_that_its_name_begins_with(DragonSpecies species, string? way) =>
        Assert.Equal(way, SpeciesWays.Find(_motions, species, "attack_"));

    /// <summary>The battle goes on when the attack hits, and would wait for ever for one that never throws.</summary>
    [Fact]
    public void Nobody_waits_longer_for_the_attack_of_one_species_than_for_that_of_another()
    {
        var usual = _motions.FindState("attack")!;
        var ways = _motions.Layers[0].States.Where(state => state.Name.StartsWith("attack_", StringComparison.Ordinal)).ToList();

        Assert.NotEmpty(ways);
        Assert.All(ways, way =>
        {
            // What follows the prefix has to be a species name, as "Ramhorn" in "attack_Ramhorn";
            // a misspelt state would never be found by its species.
            Assert.True(Enum.TryParse<DragonSpecies>(way.Name["attack_".Length..], out _));
            // The usual attack sets the upper limits: its first event for the moment of the hit,
            // and its duration for the whole.
            Assert.InRange(Assert.Single(way.Events, reached => reached.Name == "spawn_vfx").Time, 0, usual.Events[0].Time);
            Assert.InRange(way.Duration, 0, usual.Duration);
            Assert.Equal(_motions.Layers[0].IndexOf("idle_fight"), Assert.Single(way.Transitions).To);
        });
    }
}
