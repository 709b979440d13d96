/*
 * Starts the framework, either blocking or in the background, and remembers the first running
 * instance. Both ways find the service definitions, turn them into descriptors and end in Build,
 * which makes the stage object, the services and the instance.
 */
using System.Runtime.InteropServices;
using Kelvar.Engine;
using Ombrel.Support;
using Ombrel.Tasks;

namespace OmbrelNet.Framework.Implementation;

[Interesting]
[Guid(Framework.Initializer.RealInitializerGuid)]
public static class Initializer
{
    private static IFramework? _currentFramework;

    /// <summary>The first framework that was started and still runs.</summary>
    public static IFramework? CurrentFramework => _currentFramework;

    public static async Task<IFramework> InitializeAsync(IServiceProvider? parent)
    {
        // Captured before the first await, as the discovery continues on the default scheduler.
        var context = SynchronizationContext.Current;
        TaskExceptionMonitor.Initialize();
        var definitions = await ReflectionServiceDiscovery.GetServiceDefinitionsAsync()
            .ConfigureAwait(TaskScheduler.Default, force: true);
        var services = new RuntimeServices(parent);
        var descriptors = Injector.CreateDescriptors(definitions, services);
        // Build creates engine objects and services, so it goes back to the caller's context
        // first.
        if (context is not null)
        {
            await context;
        }

        return Build(descriptors, services);
    }

    /// <summary>
    /// Holds up the calling thread until the marked types are found.
    /// </summary>
    public static IFramework Initialize(IServiceProvider? parent)
    {
        TaskExceptionMonitor.Initialize();
        var services = new RuntimeServices(parent);
        return Build(Injector.CreateDescriptors(ReflectionServiceDiscovery.GetServiceDefinitions(), services), services);
    }

    /// <summary>
    /// Clears the field only if it holds the sender. With A started before B, disposing B leaves A
    /// current; disposing A leaves null, and B does not move up.
    /// </summary>
    internal static void ClearCurrentFramework(IFramework sender) => Interlocked.CompareExchange(ref _currentFramework, null, sender);

    private static FrameworkInstance Build(IReadOnlyList<Descriptor> descriptors, RuntimeServices parent)
    {
        // Declared outside the try so that the catch can dispose it. It is still null if making
        // the services failed.
        MasterServiceProvider? provider = null;
        // Comes before the services, so that their constructors can already use the object on the
        // stage.
        var runtime = new EnginePlayerRuntime(parent.Objects);
        try
        {
            Injector.Instantiate(descriptors, out var services, out var tickables, out var disposables);
            provider = new MasterServiceProvider(parent, services, tickables, disposables);
            var autoTick = parent.GetService<IHostInformation>()!.AutoTick;
            runtime.Hook(autoTick ? provider : null, provider);
            var framework = new FrameworkInstance(runtime, provider, tickable: !autoTick);
            // Only the first framework gets in; a later one is returned to its caller but does not
            // become current.
            Interlocked.CompareExchange(ref _currentFramework, framework, null);
            parent.Accessor.Initialize(provider);
            return framework;
        }
        catch (Exception error)
        {
            // Undoes what was built, then hands the error to the accessor as well as to the
            // caller.
            provider?.Dispose();
            runtime.Dispose();
            parent.Accessor.Initialize(error);
            throw;
        }
    }
}
