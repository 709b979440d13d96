using System.Runtime;
using Kelvar.Engine;

namespace Kelvar.Desktop.Services;

/// <summary>
/// Has the runtime note which code a run needs in its first minute. At the next start another core gets that code ready before it is
/// called, which is much of what starting and opening a screen for the first time consist of.
/// </summary>
internal static class StartProfile
{
    /// <param name="name">Runs of the same name do much the same.</param>
    public static void Begin(string name)
    {
        try
        {
            ProfileOptimization.SetProfileRoot(Directory.CreateDirectory(Device.TemporaryCachePath).FullName);
            ProfileOptimization.StartProfile(name + ".profile");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Those who need the folder tell the player what is wrong with it.
            Log.Info($"The start keeps no profile: {error.Message}");
        }
    }
}
