using System.Runtime.InteropServices;
using Kelvar.Engine;
using Ombrel.Support;
using Ombrel.Tasks;

namespace OmbrelNet.Framework;

/// <summary>
/// Starts the client framework. Its implementation is found by its identity alone, so that what programs refer to never
/// names it.
/// </summary>
public static class Initializer
{
    public const string RealInitializerGuid = "0183AC61-1279-470A-9E0C-A841175F7F42";

    /// <summary>
    /// Looks for the services in the background and builds them on the thread of the caller's context, the main thread.
    /// </summary>
    public static async Task<IFramework> InitializeAsync(IServiceProvider? parent = null)
    {
        var context = SynchronizationContext.Current;
        try
        {
            var types = await Reflector.GetInterestingTypesAsync().ConfigureAwait(TaskScheduler.Default, force: true);
            var initialize = Find<Func<IServiceProvider?, Task<IFramework>>>(types, nameof(InitializeAsync));
            if (context is not null)
            {
                await context;
            }

            return await initialize(parent);
        }
        catch (Exception error)
        {
            Report(error);
            throw;
        }
    }

    /// <summary>The same start, done before this call returns.</summary>
    public static IFramework Initialize(IServiceProvider? parent = null)
    {
        try
        {
            return Find<Func<IServiceProvider?, IFramework>>(Reflector.GetInterestingTypes(), nameof(Initialize))(parent);
        }
        catch (Exception error)
        {
            Report(error);
            throw;
        }
    }

    private static TDelegate Find<TDelegate>(IReadOnlyList<Type> types, string name)
        where TDelegate : Delegate
    {
        var identity = new Guid(RealInitializerGuid);
        var type = types.FirstOrDefault(type => type.IsDefined(typeof(GuidAttribute), false) && type.GUID == identity)
            ?? throw new InvalidOperationException("Cannot locate initialization type.");
        var method = type.GetMethod(name, [typeof(IServiceProvider)])
            ?? throw new InvalidOperationException("Cannot locate initialization method.");
        return method.ReturnType == typeof(TDelegate).GetMethod("Invoke")!.ReturnType
            ? method.CreateDelegate<TDelegate>()
            : throw new InvalidOperationException("Initialization method is wrong type.");
    }

    /// <summary>One line that names the service and what it lacks.</summary>
    private static void Report(Exception error)
    {
        var reasons = new List<string>();
        for (var reason = error; reason is not null; reason = reason.InnerException)
        {
            reasons.Add(reason.Message);
        }

        Log.Error($"The client framework cannot start. {string.Join(' ', reasons)}");
    }
}
