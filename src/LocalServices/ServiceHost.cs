using System.Reflection;
using Kelvar.Engine;

namespace Kelvar.LocalServices;

/// <summary>All services over the accounts of one folder, which nobody else may serve at the same time.</summary>
public sealed class ServiceHost : IAsyncDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    private readonly FileStream _lock;

    private ServiceHost(FileStream @lock, GameServerHost gameServer, WebServices web)
    {
        _lock = @lock;
        GameServer = gameServer;
        Web = web;
    }

    public GameServerHost GameServer { get; }

    public WebServices Web { get; }

    /// <param name="port">The port of the game server; 0 for any free one, as with the next.</param>
    /// <param name="moreHandlers">Where else the game server looks for commands that it can carry out.</param>
    public static async Task<ServiceHost> StartAsync(
        string folder, TimeProvider clock, Random random, string secret, int port, int webPort, params Assembly[] moreHandlers)
    {
        AtomicFile.ExpectWritable(folder);
        var @lock = LockFolder(Path.GetFullPath(folder));
        try
        {
            var world = new ServiceWorld(folder, clock, random, secret);
            var gameServer = new GameServerHost(world, port, moreHandlers);
            try
            {
                var files = new ContentFiles(Path.Combine(folder, "Files"));
                return new ServiceHost(@lock, gameServer, await WebServices.StartAsync(world, files, gameServer.Port, webPort).ConfigureAwait(false));
            }
            catch
            {
                await gameServer.DisposeAsync().ConfigureAwait(false);
                throw;
            }
        }
        catch
        {
            await @lock.DisposeAsync().ConfigureAwait(false);
            throw;
        }
    }

    public async ValueTask DisposeAsync()
    {
        await Web.DisposeAsync().ConfigureAwait(false);
        await GameServer.DisposeAsync().ConfigureAwait(false);
        await _lock.DisposeAsync().ConfigureAwait(false);
    }

    /// <summary>Waits a moment, because the services of a game that has just ended may not be gone yet.</summary>
    private static FileStream LockFolder(string folder)
    {
        var path = Path.Combine(folder, "lock");
        FileStream? file = null;
        return SpinWait.SpinUntil(() => (file = TryOpen(path)) != null, Patience)
            ? file!
            : throw new UserErrorException(Device.Say(
                "The game is already open. Switch to its window, or close it before you start it again.",
                "Das Spiel ist schon offen. Wechsle in sein Fenster, oder beende es, bevor du es neu startest."));
    }

    private static FileStream? TryOpen(string path)
    {
        try
        {
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
        }
        catch (IOException)
        {
            return null;
        }
    }
}
