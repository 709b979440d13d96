using System.Text;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Core.Chains;

/// <summary>Advances every running root chain once a frame and drops it when it has completed or is to be removed.</summary>
public sealed class ChainUpdater : IManager
{
    private const string ReportFile = "Bootflow.txt";

    private readonly List<IChain> _chains = [];

    public void Add(IChain chain)
    {
        _chains.Add(chain);
        chain.EnterStep();
    }

    /// <summary>Drops the chain at its next update.</summary>
    public void Remove(IChain? chain)
    {
        if (chain != null && _chains.Contains(chain))
        {
            chain.IsFlaggedForRemoval = true;
        }
    }

    public IChain? GetChain(string name) => _chains.Find(chain => chain.Name == name);

    public void Update()
    {
        for (var i = 0; i < _chains.Count;)
        {
            var chain = _chains[i];
            chain.Update(FrameTime.DeltaTime);
            if (chain.IsCompleted || chain.IsFlaggedForRemoval)
            {
                chain.LeaveStep();
                _chains.Remove(chain);
            }
            else
            {
                i++;
            }
        }
    }

    public void Dispose() => _chains.Clear();

    /// <summary>Writes the timing report of a chain to the log and to a file in the data folder.</summary>
    public static void LogCompletedChain(IChain chain)
    {
        var builder = new StringBuilder();
        chain.LogToBuilder(builder, 0);
        var report = builder.ToString();
        Log.Info(report);
        AtomicFile.WriteText(Path.Combine(Device.PersistentDataPath, ReportFile), report);
    }
}
