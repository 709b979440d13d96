/*
 * Checks the framework as a whole: that it starts with all its services, follows the frames of the
 * stage, reports a bad configuration and shuts down cleanly. TestFramework writes the
 * configuration file and starts the framework on Start or on the first Get, so whatever a test
 * changes beforehand must come before that call. Provider is static and has a current framework
 * only between a successful start and Dispose, which is why several tests end by resolving through
 * it.
 */
using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.ServiceProvider;

namespace Kelvar.Platform.Tests.Core;

public sealed class FrameworkStartTests : IDisposable
{
    private readonly TestFramework _test = new();

    [Fact]
    public void Every_service_of_the_client_libraries_can_be_had()
    {
        var framework = _test.Start();

        // The query runs only when Assert.Empty walks it, and a failure then names the interfaces
        // that gave no service.
        var missing = ReflectionServiceDiscovery.GetServiceDefinitions()
            .Select(definition => definition.Interface)
            .Where(service => service is not null && framework.GetService(service) is null);

        Assert.Empty(missing);
        Assert.Equal("2.0.0 (27.5.0)", Provider.Resolve<IBuildInformation>().CompositeVersion);
    }

    [Fact]
    public void Services_follow_the_frames_until_the_framework_ends()
    {
        var framework = _test.Start();
        var probe = _test.Get<TickProbe>();
        var before = probe.Ticks;

        _test.Stage.Run(3);
        framework.Tick(TimeSpan.FromSeconds(1));
        // Three frames and the direct Tick add three ticks together, not four.
        Assert.Equal(before + 3, probe.Ticks);
        Assert.True(probe.FindsOthers);

        framework.Dispose();
        _test.Stage.Run(3);

        Assert.True(probe.Disposed);
        Assert.Equal(before + 3, probe.Ticks);
        Assert.Null(framework.GetService<IConfiguration>());
        Assert.Equal("There is no current provider.", Assert.Throws<InvalidOperationException>(Provider.Resolve<IConfiguration>).Message);
    }

    [Theory]
    [InlineData(null, "No configuration detected!")]
    [InlineData("{ \"Environment\": ", "Error loading configuration.")]
    [InlineData("[]", "Error loading configuration.")]
    [InlineData("{ \"Environment\": \"Local\" }", "GamePrefix is undefined")]
    public void A_bad_configuration_is_named_in_one_line(string? content, string reason)
    {
        // The file is deleted first, so that null stands for a missing configuration.
        File.Delete(_test.ConfigurationFile);
        if (content is not null)
        {
            File.WriteAllText(_test.ConfigurationFile, content);
        }

        var lines = new List<string>();
        var sink = Log.Sink;
        Log.Sink = (_, line) => lines.Add(line);
        try
        {
            Assert.Throws<InjectionException>(_test.Start);
        }
        finally
        {
            Log.Sink = sink;
        }

        // Single also fails if the same problem is logged twice.
        var line = Assert.Single(lines);
        Assert.StartsWith("The client framework cannot start.", line);
        Assert.Contains(reason, line);
        Assert.DoesNotContain('\n', line);
        // A failed start must not leave a half-built provider behind as the current one.
        Assert.Throws<InvalidOperationException>(Provider.Resolve<IConfiguration>);
    }

    [Fact]
    public void What_the_host_sets_counts_before_the_packaged_configuration()
    {
        // Overrides have to be in place before Get starts the framework. They are static, so the
        // finally block clears them for the tests that follow.
        ConfigurationOverrides.Set("GameServerUrl", "127.0.0.1");
        ConfigurationOverrides.Set("GameServerPort", 4711);
        try
        {
            Assert.Equal(new AddressInformation("127.0.0.1", 4711, false), _test.Get<INetworkInformation>().GameServer);
        }
        finally
        {
            ConfigurationOverrides.Clear();
        }
    }

    [Fact]
    public void The_life_cycle_keeps_its_order_and_routines_end_with_the_framework()
    {
        var lifeCycle = _test.Get<ILifeCycleManager>();
        var events = new List<string>();
        // Never recorded: Get has already started the framework, so the start event is over before
        // this handler is attached.
        lifeCycle.Start += () => events.Add("start");
        lifeCycle.Resume += () => events.Add("resume");
        lifeCycle.Pause += () => events.Add("pause");
        lifeCycle.Stop += () => events.Add("stop");
        // A thousand steps are far more than the test runs, so the routine cannot end by itself.
        var routine = _test.Get<IRoutineManager>().StartRoutine(Enumerable.Repeat<object?>(null, 1000).GetEnumerator());

        _test.Stage.Stage.ChangePause(false);
        _test.Stage.Stage.ChangePause(true);
        _test.Stage.Stage.ChangePause(false);
        _test.Stage.Stage.Quit();
        // The first ChangePause(false) changes nothing and raises no event. The second "pause"
        // comes from Quit, which pauses before it stops.
        Assert.Equal(["pause", "resume", "pause", "stop"], events);

        Assert.True(routine.IsRunning);
        _test.Framework!.Dispose();
        _test.Stage.Run();
        Assert.False(routine.IsRunning);
    }

    public void Dispose() => _test.Dispose();
}
