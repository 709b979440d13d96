namespace Kelvar.Engine;

/// <summary>
/// Plays one clip at a time. The main thread sets it up; the mixer's thread moves it on, so that it plays through stalled frames.
/// </summary>
public sealed class SoundVoice
{
    private readonly Lock _mixing;
    private readonly Action<Playhead> _fadeAway;
    private readonly Playhead _head = new();
    private SoundClip? _clip;
    private bool _paused;

    internal SoundVoice(Lock mixing, Action<Playhead> fadeAway)
    {
        _mixing = mixing;
        _fadeAway = fadeAway;
    }

    /// <summary>What is played. A new clip ends the one before.</summary>
    public SoundClip? Clip
    {
        get => _clip;
        set
        {
            if (value != _clip)
            {
                Stop();
                _clip = value;
            }
        }
    }

    public float Volume { get; set; } = 1;

    /// <summary>Speed and height of the sound: 2 is twice as fast and an octave higher.</summary>
    public float Pitch { get; set; } = 1;

    /// <summary>From -1, left, to 1, right.</summary>
    public float Pan { get; set; }

    public bool Loop { get; set; }

    public SoundGroup? Group { get; set; }

    private bool Playing
    {
        get;
        set
        {
            (field, _head.Clip) = (value, value ? _clip : null);
            if (!value)
            {
                // Or the next sound would begin as loud as this one was.
                _head.Silence();
            }
        }
    }

    /// <summary>True from the call that starts it on, a delayed start included, until its end or a pause.</summary>
    public bool IsPlaying
    {
        get
        {
            lock (_mixing)
            {
                return Playing && !_paused;
            }
        }
    }

    /// <summary>Place in the clip, in seconds. It moves at the speed of the pitch.</summary>
    public float Time
    {
        get
        {
            lock (_mixing)
            {
                return _clip is null ? 0 : (float)(_head.Frame / _clip.Rate);
            }
        }
        set
        {
            lock (_mixing)
            {
                FadeAway();
                _head.Frame = _clip is null ? 0 : Math.Clamp(value * _clip.Rate, 0, _clip.FrameCount);
            }
        }
    }

    /// <summary>Starts the clip: again when it is playing, at <see cref="Time"/> when that was set after it had stopped.</summary>
    public void Play() => Play(0);

    /// <summary>Starts after a time that runs on while frames stall.</summary>
    public void Play(float delay)
    {
        lock (_mixing)
        {
            _paused = false;
            if (_clip is null)
            {
                return;
            }

            if (Playing)
            {
                FadeAway();
                _head.Frame = 0;
            }

            Playing = true;
            _head.Delay = delay;
            if (_head.Frame >= _clip.FrameCount)
            {
                _head.Frame = 0;
            }
        }
    }

    public void Stop()
    {
        lock (_mixing)
        {
            FadeAway();
            Playing = _paused = false;
            _head.Frame = 0;
        }
    }

    public void Pause()
    {
        lock (_mixing)
        {
            _paused = true;
        }
    }

    public void Resume()
    {
        lock (_mixing)
        {
            _paused = false;
        }
    }

    /// <summary>Adds the next stretch of sound. Volume and pan glide to their new values over its length.</summary>
    internal void Mix(Span<float> stereo, int rate)
    {
        if (!Playing)
        {
            return;
        }

        var volume = _paused ? 0 : Volume * (Group?.Volume ?? 1);
        (_head.Loop, _head.Pitch) = (Loop, Pitch);
        _head.Glide(volume * Math.Min(1, 1 - Pan), volume * Math.Min(1, 1 + Pan));
        if (_paused && _head.IsSilent)
        {
            return;
        }

        Playing = _head.Mix(stereo, rate);
    }

    /// <summary>Moves on without a sound.</summary>
    internal void Skip(double seconds)
    {
        if (Playing && !_paused)
        {
            (_head.Loop, _head.Pitch) = (Loop, Pitch);
            Playing = _head.Skip(seconds);
        }
    }

    /// <summary>What still sounds is left to the mixer, so that this voice is free at once and nothing clicks.</summary>
    private void FadeAway()
    {
        if (Playing && !_head.IsSilent)
        {
            _fadeAway(_head);
            _head.Silence();
        }
    }
}
