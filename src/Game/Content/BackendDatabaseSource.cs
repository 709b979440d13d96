/*
 * Fetches a content database through the backend in an endless loop that ends with the data or
 * with a cancellation. Each round waits for a session, asks once, and pauses for longer after each
 * failure. All waiting goes through Pause, except the first delay for a repeated key, and Pause
 * throws when the backend that the download began with is no longer the current one. Callers
 * therefore get a database or an exception.
 */
using Kelvar.Engine;
using OmbrelNet.GameServer;
using Zodireru.Mvc;

namespace Kelvar.Data;

/// <summary>Downloads content databases from the game server, and tries again until it has them.</summary>
public sealed class BackendDatabaseSource : IDatabaseSource
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(40);
    private static readonly TimeSpan FirstPause = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan LongestPause = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan LookForSession = TimeSpan.FromSeconds(0.1);

    /// <summary>
    /// Keys asked for before from this instance. They are added before the download, so a failed or
    /// cancelled one counts too.
    /// </summary>
    private readonly HashSet<string> _downloaded = [];

    public async Task<DownloadedDatabase?> Download(string remoteKey)
    {
        var backend = ApplicationFacade.GetManager<IBackend>();
        if (!_downloaded.Add(remoteKey))
        {
            // What came before was no good, and the server has hardly anything better yet.
            await Task.Delay(FirstPause, FrameTime.Provider);
        }

        // The pause doubles up to the limit: 1, 2, 4, 8, 16, then 30 seconds, since 32 is cut to
        // 30.
        for (var pause = FirstPause; ; pause = Min(2 * pause, LongestPause))
        {
            await WaitForSession(backend);
            if (await Ask(backend, remoteKey) is { } response)
            {
                ApplicationFacade.GetEventBus<AnalyticsEventBus>().BootstrapOnlineDatabaseDownloaded.Invoke();
                return new DownloadedDatabase(response.GetConcatenatedCompressed(), response.Hash);
            }

            await Pause(pause, backend);
        }
    }

    /// <summary>While there is no session, asking would fail and only make the pauses longer.</summary>
    private static async Task WaitForSession(IBackend backend)
    {
        // A missing service doesn't match the pattern and ends the wait, just as a connected one
        // does.
        while (ApplicationFacade.GetService<IGameServer>() is { IsConnected: false })
        {
            await Pause(LookForSession, backend);
        }
    }

    private static async Task Pause(TimeSpan time, IBackend backend)
    {
        // The check has to follow the delay, as the game may have been restarted during it.
        // Without it, the loop would go on asking a backend that was replaced.
        await Task.Delay(time, FrameTime.Provider);
        if (!ApplicationFacade.TryGetManager<IBackend>(out var current) || current != backend)
        {
            throw new OperationCanceledException("The game has ended or begun anew.");
        }
    }

    /// <summary>
    /// Turns the promise into a task. A failure becomes null instead of an exception, which is what
    /// sends the loop in Download into its next pause.
    /// </summary>
    private static Task<GetDatabaseResponse?> Ask(IBackend backend, string remoteKey)
    {
        var answer = new TaskCompletionSource<GetDatabaseResponse?>();
        backend.GetDatabase(new GetDatabaseRequest { OptionId = remoteKey, CachedHash = "", TimeOut = Patience })
            .AddFulfilled(answer.SetResult)
            .AddFailed(error =>
            {
                Log.Warning($"The content database {remoteKey} did not come and is asked for again. {error.Message}");
                answer.SetResult(null);
            });
        return answer.Task;
    }

    private static TimeSpan Min(TimeSpan first, TimeSpan second) => first < second ? first : second;
}
