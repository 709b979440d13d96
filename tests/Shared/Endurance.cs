namespace Kelvar.Tests;

/// <summary>
/// Says when a wait has been in vain. Time alone doesn't tell: where many processes run, everything takes long. So this one must have had its
/// turn often enough too.
/// </summary>
internal sealed class Endurance
{
    private const int FewestTurns = 5000;

    private static readonly TimeSpan ShortestTime = TimeSpan.FromSeconds(60);

    private readonly long _start = TimeProvider.System.GetTimestamp();
    private int _turns;

    /// <summary>To be asked once a turn.</summary>
    public bool IsOver() => ++_turns > FewestTurns && TimeProvider.System.GetElapsedTime(_start) > ShortestTime;
}
