/*
 * Counts elapsed seconds up to its duration, then raises OnFinish and returns false until Seek
 * rearms it; the direction makes no difference.
 */
namespace Kelvar.Tweens;

/// <summary>A pause.</summary>
public sealed class Silence(float duration) : Clip
{
    private float _time;
    private bool _finished;

    public event Action OnFinish = static () => { };

    public float Duration { get; } = duration;

    public bool Play(float elapsed, bool reverse)
    {
        if (_finished)
        {
            return false;
        }

        _time += elapsed;
        if (_time < Duration)
        {
            return true;
        }

        _finished = true;
        OnFinish();
        return false;
    }

    public void Seek(float progress)
    {
        _finished = false;
        // Seek(0.25) on a 2-second pause sets 0.5, which leaves 1.5 seconds.
        _time = Math.Clamp(progress, 0, 1) * Duration;
    }
}
