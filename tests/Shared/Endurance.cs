namespace Kelvar.Tests;

/// <summary>
/// Says when a wait has been in vain. Only the time in which this process has had a processor counts against it: where many others run,
/// everything takes long.
/// </summary>
internal sealed class Endurance
{
    private static readonly TimeSpan Shortest = TimeSpan.FromSeconds(60);
    private static readonly TimeSpan OwnWork = TimeSpan.FromSeconds(30);

    private readonly long _start = TimeProvider.System.GetTimestamp();
    private readonly TimeSpan _workBefore = Environment.CpuUsage.TotalTime;

    public bool IsOver => TimeProvider.System.GetElapsedTime(_start) > Shortest && Environment.CpuUsage.TotalTime - _workBefore > OwnWork;
}
