namespace Kelvar.Tweens;

/// <summary>Plays clips one after another.</summary>
public sealed class ClipSequence : Clip
{
    private readonly List<Clip> _clips = [];
    private int _current;
    private bool _finished;

    public event Action OnFinish = static () => { };

    public float Duration => _clips.Sum(static clip => clip.Duration);

    public void Append(Clip clip) => _clips.Add(clip);

    /// <summary>The next clip begins in the call after the one in which a clip ended.</summary>
    public bool Play(float elapsed, bool reverse)
    {
        if (_finished)
        {
            return false;
        }

        if (_current < _clips.Count)
        {
            var clip = _clips[reverse ? _clips.Count - 1 - _current : _current];
            if (clip.Play(elapsed, reverse) || ++_current < _clips.Count)
            {
                return true;
            }
        }

        _finished = true;
        OnFinish();
        return false;
    }

    /// <summary>Counts from the front, also for a sequence that is then played backwards.</summary>
    public void Seek(float progress)
    {
        _finished = false;
        _current = 0;
        _clips.ForEach(static clip => clip.Seek(0));
        var time = Math.Clamp(progress, 0, 1) * Duration;
        while (_current < _clips.Count - 1 && time >= _clips[_current].Duration)
        {
            time -= _clips[_current++].Duration;
        }

        if (_current < _clips.Count && _clips[_current].Duration > 0)
        {
            _clips[_current].Seek(time / _clips[_current].Duration);
        }
    }
}
