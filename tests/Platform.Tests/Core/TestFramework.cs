/*
 * Runs the real framework for tests, with its content and data paths pointing into a temporary
 * folder. The constructor redirects the paths and writes a configuration; Get starts the framework
 * on first use, so a different configuration has to be written before that. Work that comes back
 * to the frames makes progress only while the stage runs, and so the Wait methods run frames until
 * it is done. Dispose closes everything and restores the static paths.
 */
using System.Collections.Concurrent;
using System.Text.Json.Nodes;
using Kelvar.Engine;
using Kelvar.Platform.Tests.GameServer;
using OmbrelNet.Framework;

namespace Kelvar.Platform.Tests.Core;

/// <summary>The real framework on a stage without a window, with folders and a configuration file of its own.</summary>
internal sealed class TestFramework : IDisposable
{
    /// <summary>
    /// Field initialisers run before the constructor body, so these hold the paths as they were
    /// before being redirected.
    /// </summary>
    private readonly string _oldContent = Device.ContentPath;
    private readonly string _oldData = Device.PersistentDataPath;
    private readonly string _folder = Directory.CreateTempSubdirectory("framework").FullName;

    public TestFramework()
    {
        // The content folder must exist at once because Configure writes into it; for the data
        // folder only the path is set.
        Device.ContentPath = Directory.CreateDirectory(Path.Combine(_folder, "content")).FullName;
        Device.PersistentDataPath = Path.Combine(_folder, "data");
        Configure(new JsonObject
        {
            ["Environment"] = "Local",
            ["GamePrefix"] = "kelvar",
            ["GameKey"] = "KELVAR",
            ["GameVersion"] = "2.0.0",
            ["Timeout"] = 15000,
        });
    }

    public TestStage Stage { get; } = new();

    public IFramework? Framework { get; private set; }

    public string ConfigurationFile => Path.Combine(Device.ContentPath, $"Configuration_{Device.PlatformName}.json");

    public string DataFile(string name) => Path.Combine(Device.PersistentDataPath, name);

    public void Configure(JsonObject configuration) => File.WriteAllText(ConfigurationFile, configuration.ToJsonString());

    /// <summary>Starts it as the game does: in the background, coming back to the frames.</summary>
    public IFramework Start()
    {
        var start = Initializer.InitializeAsync();
        // Blocking on the task here would stop the frames it waits for. Once it has completed,
        // GetResult throws the original exception, not an AggregateException.
        WaitUntil(() => start.IsCompleted);
        return Framework = start.GetAwaiter().GetResult();
    }

    public T Get<T>()
        where T : class => (Framework ?? Start()).GetService<T>() ?? throw new InvalidOperationException($"No {typeof(T).Name}.");

    /// <summary>Lets frames pass, and no time unless it is asked for, until the condition holds.</summary>
    public void WaitUntil(Func<bool> condition, float secondsPerFrame = 0)
    {
        var (endurance, isThere) = (new Endurance(), false);
        // A frame runs before each check, so even a condition that already holds costs one.
        // isThere tells success apart from running out of time, since both end the loop.
        SpinWait.SpinUntil(() =>
        {
            Stage.Run(seconds: secondsPerFrame);
            return (isThere = condition()) || endurance.IsOver();
        });
        Assert.True(isThere, "It took too long.");
    }

    public void Wait(Task work)
    {
        WaitUntil(() => work.IsCompleted);
        work.GetAwaiter().GetResult();
    }

    public T Wait<T>(Task<T> work)
    {
        // The cast picks the overload for plain tasks; without it this method would call itself
        // without end.
        Wait((Task)work);
        return work.Result;
    }

    /// <summary>The commands that the client sends to the game server from now on.</summary>
    public ConcurrentQueue<string?> WatchCommands()
    {
        var sent = new ConcurrentQueue<string?>();
        // A synchronous listener runs on the thread that posts the event, so a command is in the
        // queue by the time Post returns, and the queue has to bear several threads.
        Get<IDebugEventMediator>().Event += DebugEventDelegateExtensions.MakeSynchronous(debugEvent =>
        {
            if (debugEvent is SfcPacketEvent { Direction: Direction.Outgoing } packet)
            {
                sent.Enqueue(packet.Command);
            }
        });
        return sent;
    }

    public void Dispose()
    {
        // The framework goes first, while the stage can still run a frame for what its closing
        // leaves to do. The folder is deleted last, after its users are closed.
        Framework?.Dispose();
        Stage.Run();
        Stage.Dispose();
        Device.ContentPath = _oldContent;
        Device.PersistentDataPath = _oldData;
        Directory.Delete(_folder, recursive: true);
    }
}
