using System.Runtime.CompilerServices;

namespace OmbrelNet.Framework.Implementation;

internal static class TaskOutcome
{
    /// <summary>Waits for the end of the work on the caller's thread, however it ends.</summary>
    public static ConfiguredTaskAwaitable Ended(this Task task) =>
        task.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
}
