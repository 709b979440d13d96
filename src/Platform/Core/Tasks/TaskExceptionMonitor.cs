using Kelvar.Engine;

namespace Ombrel.Tasks;

/// <summary>Keeps failures of work that nobody waited for from getting lost.</summary>
public static class TaskExceptionMonitor
{
    static TaskExceptionMonitor() => TaskScheduler.UnobservedTaskException += (_, fault) =>
    {
        Log.Warning($"Work in the background failed: {fault.Exception.GetBaseException()}");
        fault.SetObserved();
    };

    /// <summary>Makes sure that the monitor watches.</summary>
    public static void Initialize()
    {
    }
}
