using Kelvar.Engine;

namespace AudioSystem;

/// <summary>A voice of the mixer and how far its sound is faded in. A fade takes the time that the sound itself takes.</summary>
public sealed class AudioSource(SoundVoice voice)
{
    private float _from;
    private float _to;
    private float _length;
    private float _passed;
    private float _lastTime;
    private DoneFadingDelegate? _done;

    public SoundVoice Voice { get; } = voice;

    /// <summary>From 0, silent, to 1, as loud as the sound's own volume.</summary>
    public float Level { get; private set; } = 1;

    public bool IsFading { get; private set; }

    /// <summary>Leads the level to another. A fade that is under way ends here, without its callback.</summary>
    /// <param name="level">The level to reach.</param>
    /// <param name="duration">In seconds.</param>
    /// <param name="done">Called once at the end.</param>
    public void Fade(float level, float duration, DoneFadingDelegate? done = null)
    {
        _from = Level;
        _to = level;
        _length = duration * Voice.Pitch;
        _passed = 0;
        _lastTime = Voice.Time;
        _done = done;
        IsFading = true;
    }

    /// <summary>Sets the level at once.</summary>
    public void SetLevel(float level) => (Level, IsFading, _done) = (level, false, null);

    /// <summary>Lets the sound play at that level; one that plays already goes on.</summary>
    public void Start(float level)
    {
        SetLevel(level);
        if (!Voice.IsPlaying)
        {
            Voice.Play();
        }
    }

    /// <summary>A fade ends with its sound at the latest, or whoever waits for it would wait for ever.</summary>
    public void UpdateFade()
    {
        if (!IsFading)
        {
            return;
        }

        // A loop that went round has gone back to its beginning.
        var step = Voice.Time - _lastTime;
        _passed += step < 0 ? step + (Voice.Clip?.Length ?? 0) : step;
        _lastTime = Voice.Time;
        var progress = _length <= 0 || !Voice.IsPlaying ? 1 : Math.Clamp(_passed / _length, 0, 1);
        Level = _from + ((_to - _from) * progress);
        if (progress >= 1)
        {
            IsFading = false;
            var done = _done;
            _done = null;
            done?.Invoke(this);
        }
    }

    /// <summary>Stops the sound and forgets all that was set for it.</summary>
    public void Reset()
    {
        Voice.Stop();
        Voice.Clip = null;
        Voice.Volume = 1;
        Voice.Pan = 0;
        Voice.Pitch = 1;
        Voice.Loop = false;
        Voice.Group = null;
        SetLevel(1);
    }
}
