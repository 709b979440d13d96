/*
 * Checks which implementations ReflectionServiceDiscovery picks from a list of types for a named
 * pool, and how it names contradictions. The nested classes carry PooledAttribute, which puts them
 * into the pool "discovery", and differ in priority and filter. The types are passed in
 * explicitly, so these cases don't depend on what else the assembly holds.
 */
using Ombrel.Support;
using OmbrelNet.Framework;

namespace Kelvar.Platform.Tests.Core;

public sealed class ServiceDiscoveryTests
{
    private const string Pool = "discovery";

    [Fact]
    public void The_highest_priority_among_those_that_take_part_wins()
    {
        // Elsewhere has the highest priority, 2, but its filter keeps it out, so High wins with 1.
        // Alone names no service and is listed with null in its place.
        var found = ReflectionServiceDiscovery.GetServiceDefinitions([typeof(Low), typeof(High), typeof(Elsewhere), typeof(Alone)], Pool);

        Assert.Equal([new(null, typeof(Alone)), new(typeof(IThing), typeof(High))], found);
        // Without the pool's name the same kind of types are not found.
        Assert.Empty(ReflectionServiceDiscovery.GetServiceDefinitions([typeof(Low), typeof(High)]));
    }

    [Theory]
    [InlineData("Duplicate implementations of interface \"IThing\" with same priority 0 (\"Low\" and \"LowToo\").", typeof(LowToo), typeof(Low))]
    [InlineData(
        "Service filter method \"Missing\" on type \"Misled\" (referenced from type \"Misled\") does not exist or has the wrong signature.",
        typeof(Misled))]
    public void Contradictions_are_named(string message, params Type[] types)
    {
        var failure = Assert.Throws<InvalidOperationException>(() => ReflectionServiceDiscovery.GetServiceDefinitions(types, Pool));

        Assert.Equal(message, failure.Message);
    }

    private interface IThing;

    private sealed class PooledAttribute : ServiceAttribute
    {
        /// <summary>
        /// Inside the attribute, Pool means the inherited property, so the constant needs its class
        /// name in front.
        /// </summary>
        public PooledAttribute(Type? service = null, int priority = 0)
            : base(service, priority) => Pool = ServiceDiscoveryTests.Pool;
    }

    [Pooled(typeof(IThing))]
    private sealed class Low : IThing;

    [Pooled(typeof(IThing))]
    private sealed class LowToo : IThing;

    [Pooled(typeof(IThing), 1)]
    private sealed class High : IThing;

    [Pooled(typeof(IThing), 2)]
    [Filter(typeof(Condition.Standalone))]
    private sealed class Elsewhere : IThing;

    [Pooled]
    private sealed class Alone;

    /// <summary>
    /// With null as the type, the method is looked up on the marked class itself, which is why the
    /// message names Misled twice.
    /// </summary>
    [Pooled(typeof(IThing))]
    [Filter(null, "Missing")]
    private sealed class Misled : IThing;
}
