using Kelvar.Engine;

namespace Kelvar;

/// <summary>How soon the game logs in again by itself: at once, then after growing pauses, and then no more until the player asks.</summary>
internal sealed class ReloginPace
{
    /// <summary>Seconds that a session must have lasted for its end to count as a new trouble.</summary>
    private const double SoundSession = 30;

    private static readonly float[] Pauses = [0, 1, 2, 4, 8];

    private int _tries;
    private double? _soundSince;

    public void OnSessionReady() => _soundSince = FrameTime.RealtimeSinceStartup;

    /// <summary>The seconds to wait before the next try; none when it is the player's turn, after which the count begins anew.</summary>
    public float? TakePause()
    {
        if (FrameTime.RealtimeSinceStartup - _soundSince >= SoundSession)
        {
            _tries = 0;
        }

        _soundSince = null;
        _tries = (_tries + 1) % (Pauses.Length + 1);
        return _tries == 0 ? null : Pauses[_tries - 1];
    }
}
