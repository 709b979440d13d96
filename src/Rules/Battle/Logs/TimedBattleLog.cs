/*
 * Collects lines stamped with the time passed, for derived logs that subscribe through Connections
 * and write through AddLog or AddDragonLog.
 */
using System.Diagnostics;
using Kelvar.Core;

namespace Kelvar.Battle;

/// <summary>A log of lines, each with the seconds since the battle began.</summary>
public abstract class TimedBattleLog
{
    /// <summary>
    /// Set before the constructor of a derived log runs, so the lines added there are already
    /// timed.
    /// </summary>
    private readonly long _initializationTimestamp = Stopwatch.GetTimestamp();

    public List<string> Logs { get; } = [];

    public string Text => string.Concat(Logs.Select(static line => line + "\n"));

    protected BusConnections Connections { get; } = new();

    /// <summary>
    /// Final for the recording: the subscriptions go along with the lines.
    /// </summary>
    public void Clear()
    {
        Logs.Clear();
        Connections.Dispose();
    }

    protected static string GetTag(bool isPlayer) => isPlayer ? "USER" : "AI";

    protected void AddLog(string log) => Logs.Add($"[{Stopwatch.GetElapsedTime(_initializationTimestamp).TotalSeconds:0.0}s] {log}");

    /// <summary>
    /// A null dragon drops the line, which callers use to leave events out.
    /// </summary>
    protected void AddDragonLog(BattleDragonModel? dragon, string log)
    {
        if (dragon != null)
        {
            AddLog($"{GetTag(dragon.IsPlayer)} {dragon.DragonId} {log}");
        }
    }
}
