/*
 * Exercises the static registry of managers, controllers and event buses: the order of updates,
 * changes made during a pass, lookup by type and disposal. Each nested Part writes its type name
 * to Updates when the facade updates it, and the tests compare that list with the expected order.
 * Both the registry and the list are static and outlive a test, so the constructor clears the list
 * and Dispose clears the registry.
 */
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Core;

public sealed class ApplicationFacadeTests : IDisposable
{
    /// <summary>
    /// Static because the facade creates most parts itself from their type, so they have no
    /// reference to the running test.
    /// </summary>
    private static readonly List<string> Updates = [];

    public ApplicationFacadeTests() => Updates.Clear();

    public void Dispose() => ApplicationFacade.ClearAll();

    [Fact]
    public void Controllers_are_updated_first_and_a_vacated_place_is_taken_by_the_next_to_come()
    {
        ApplicationFacade.RegisterManager<A>();
        ApplicationFacade.RegisterManager<B>();
        ApplicationFacade.RegisterManager<C>();
        ApplicationFacade.RegisterManager<D>();
        ApplicationFacade.RegisterController<Controller>();
        ApplicationFacade.UnregisterManager<B>();
        ApplicationFacade.UnregisterManager<C>();
        ApplicationFacade.RegisterManager<E>();
        ApplicationFacade.RegisterManager<F>();

        ApplicationFacade.Update();

        // A, B, C and D take places 0 to 3. After B and then C leave, E gets the place vacated
        // last, which is C's, and F gets B's. That gives A, F, E, D, with the controller in front
        // although it was registered last.
        Assert.Equal(["Controller", "A", "F", "E", "D"], Updates);
    }

    [Fact]
    public void What_is_registered_during_an_update_waits_for_the_next_and_what_is_removed_has_its_last()
    {
        ApplicationFacade.RegisterManager(new A
        {
            OnUpdate = () =>
            {
                ApplicationFacade.UnregisterManager<B>();
                ApplicationFacade.RegisterManager<C>();
            },
        });
        ApplicationFacade.RegisterManager<B>();

        ApplicationFacade.Update();

        // B was unregistered before its turn but still gets this update, while C has to wait for
        // the next pass.
        Assert.Equal(["A", "B"], Updates);
    }

    [Fact]
    public void A_failing_controller_ends_the_pass_and_the_next_one_visits_everyone_once()
    {
        var fails = true;
        ApplicationFacade.RegisterController(new Controller
        {
            OnUpdate = () =>
            {
                if (fails)
                {
                    throw new InvalidOperationException("broken");
                }
            },
        });
        ApplicationFacade.RegisterManager<A>();

        Assert.Throws<InvalidOperationException>(ApplicationFacade.Update);
        fails = false;
        ApplicationFacade.Update();

        // The first pass ends at the controller, which has logged its name before throwing, so A
        // is not reached. The second pass visits both, and neither is skipped or repeated because
        // of the broken one.
        Assert.Equal(["Controller", "Controller", "A"], Updates);
    }

    [Fact]
    public void A_taken_key_keeps_its_event_bus_but_refuses_another_manager()
    {
        // The second registration hands back the bus that is already there, so callers must use
        // the returned object and not the one they passed in.
        var first = ApplicationFacade.RegisterEventBus(new Bus());
        Assert.Same(first, ApplicationFacade.RegisterEventBus(new Bus()));
        Assert.Same(first, ApplicationFacade.GetEventBus<Bus>());

        ApplicationFacade.RegisterManager<A>();
        Assert.Throws<ArgumentException>(() => ApplicationFacade.RegisterManager<A>());
    }

    [Fact]
    public void An_entry_is_found_by_the_type_it_was_registered_under_only()
    {
        ApplicationFacade.RegisterManager<IManager, A>();

        // The key is the first type argument, here IManager. The concrete type A finds nothing,
        // although the stored object is an A.
        Assert.IsType<A>(ApplicationFacade.GetManager<IManager>());
        Assert.False(ApplicationFacade.TryGetManager<A>(out _));
        var error = Assert.Throws<KeyNotFoundException>(() => ApplicationFacade.GetManager<A>());
        Assert.Equal("The given key was not present in the dictionary.", error.Message);
    }

    [Fact]
    public void A_controller_being_disposed_still_finds_the_others()
    {
        var found = false;
        ApplicationFacade.RegisterEventBus<Bus>();
        // The lookup runs inside the controller's own Dispose, so the bus must still be registered
        // at that moment.
        ApplicationFacade.RegisterController(new Controller { OnDispose = () => found = ApplicationFacade.HasEventBus<Bus>() });

        ApplicationFacade.ClearAllControllers();
        ApplicationFacade.Update();

        Assert.True(found);
        Assert.Empty(Updates);
    }

    /// <summary>
    /// Implements both interfaces, so that the same behaviour can be registered as a manager or as
    /// a controller.
    /// </summary>
    private abstract class Part : IManager, IController
    {
        public Action? OnUpdate { get; init; }

        public Action? OnDispose { get; init; }

        public void Update()
        {
            // The name is logged before the callback runs, so a part whose callback throws still
            // shows up in the list.
            Updates.Add(GetType().Name);
            OnUpdate?.Invoke();
        }

        public void Dispose() => OnDispose?.Invoke();
    }

    private sealed class A : Part;

    private sealed class B : Part;

    private sealed class C : Part;

    private sealed class D : Part;

    private sealed class E : Part;

    private sealed class F : Part;

    private sealed class Controller : Part;

    private sealed class Bus : IEventBus
    {
        public void ClearEvents()
        {
        }
    }
}
