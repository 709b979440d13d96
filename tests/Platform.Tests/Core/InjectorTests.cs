/*
 * Checks how ServiceProviderFactory.Make turns a map from service type to implementation type into
 * instances, and which message its InjectionException carries when it can't. The nested classes
 * are the services; those derived from Part write to the static Events list when they are built
 * and disposed, and the tests read order and counts from it. The list outlives a single test, so
 * the constructor empties it first.
 */
using Ombrel.Support;
using OmbrelNet.Framework;

namespace Kelvar.Platform.Tests.Core;

public sealed class InjectorTests
{
    private static readonly List<string> Events = [];

    public InjectorTests() => Events.Clear();

    [Fact]
    public void Services_are_built_once_after_those_they_need_and_closed_the_other_way_round()
    {
        // Two keys lead to House, yet one instance must stand behind both. House needs Ground, so
        // Ground is built first although it comes last in the map.
        var provider = ServiceProviderFactory.Make(
            new Dictionary<Type, Type> { [typeof(IRoof)] = typeof(House), [typeof(House)] = typeof(House), [typeof(Ground)] = typeof(Ground) },
            parent: null);

        Assert.Same(provider.GetService<IRoof>(), provider.GetService<House>());
        Assert.Same(provider.GetService<Ground>(), provider.GetService<House>()!.Ground);
        provider.Dispose();

        Assert.Equal(["build Ground", "build House", "close House", "close Ground"], Events);
    }

    [Theory]
    [InlineData("Injection dependency cycle trying to construct \"Hen\" again.", typeof(Hen), typeof(Egg))]
    [InlineData("Cannot find referenced service \"Ground\" from \"House\".", typeof(House))]
    [InlineData("There is no injectable or parameterless constructor on type \"Closed\".", typeof(Closed))]
    [InlineData("Injected instantiation failed for \"Broken\".", typeof(Ground), typeof(Broken))]
    public void What_cannot_be_built_is_named(string message, params Type[] types)
    {
        var failure = Assert.Throws<InjectionException>(() => ServiceProviderFactory.Make(types.ToDictionary(type => type), parent: null));

        Assert.Equal(message, failure.Message);
        // Make throws, so the caller gets no provider to dispose, and whatever was already built
        // has to be closed by Make itself. If Ground was built before Broken failed, the list must
        // hold one build and one close.
        Assert.Equal(Events.Count(line => line.StartsWith("build")), Events.Count(line => line.StartsWith("close")));
    }

    [Fact]
    public void A_service_that_the_parent_lacks_too_is_named()
    {
        var parent = ServiceProviderFactory.Make(new Dictionary<Type, Type>(), parent: null);

        var failure = Assert.Throws<InjectionException>(
            () => ServiceProviderFactory.Make(new Dictionary<Type, Type> { [typeof(House)] = typeof(House) }, parent));

        Assert.Equal("Cannot find external referenced service \"Ground\" from \"House\".", failure.Message);
    }

    private interface IRoof;

    private abstract class Part : IDisposable
    {
        protected Part() => Events.Add($"build {GetType().Name}");

        public void Dispose() => Events.Add($"close {GetType().Name}");
    }

    private sealed class Ground : Part;

    /// <summary>
    /// Egg isn't registered where House gets built, so unused arrives as null; an Egg passed in
    /// would make the Ground property throw.
    /// </summary>
    [method: Inject]
    private sealed class House(Ground ground, [Optional] Egg? unused) : Part, IRoof
    {
        public Ground Ground => unused is null ? ground : throw new InvalidOperationException();
    }

    [method: Inject]
    private sealed class Hen(Egg egg)
    {
        public Egg Egg => egg;
    }

    [method: Inject]
    private sealed class Egg(Hen hen)
    {
        public Hen Hen => hen;
    }

    private sealed class Closed
    {
        private Closed()
        {
        }
    }

    private sealed class Broken
    {
        public Broken() => throw new InvalidOperationException("broken");
    }
}
