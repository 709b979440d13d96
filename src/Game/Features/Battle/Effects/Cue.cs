using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lets a routine wait for a callback: hand <see cref="Give"/> out, then yield the cue.</summary>
internal sealed class Cue(int expected = 1) : Waitable
{
    private int _missing = expected;

    public override bool KeepWaiting => _missing > 0;

    /// <summary>One more callback to wait for.</summary>
    public Action Expect()
    {
        _missing++;
        return Give;
    }

    public void Give() => _missing--;
}
