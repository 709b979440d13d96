/*
 * Sets up a source's voice for one clip and starts it. UpdateSource then repeats SetUp while the
 * voice plays, so the soft ends follow the playing position, and a changed Pitch or source level
 * takes effect on the next update.
 */
using Kelvar.Engine;

namespace AudioSystem;

/// <summary>Plays one recording, with soft ends if need be.</summary>
public sealed class SimpleAudioEvent(string name) : AudioEvent(name)
{
    public SoundClip? Clip { get; init; }

    public float Volume { get; init; } = 1;

    public float Pitch { get; set; } = 1;

    public float Pan { get; init; }

    public float FadeInTime { get; init; }

    public float FadeOutTime { get; init; }

    /// <summary>Seconds before the start.</summary>
    public float Delay { get; init; }

    /// <summary>Share of the recording to leave out at the beginning.</summary>
    public float NormalizedStartTime { get; set; }

    public bool Loop { get; init; }

    public override void Play(AudioSource source)
    {
        var voice = source.Voice;
        voice.Clip = Clip;
        voice.Loop = Loop;
        voice.Group = OutputMixer;
        if (Clip is not null)
        {
            // The remainder drops whole rounds: a start of 2.25 in a clip of 10 seconds begins at
            // 2.5 seconds.
            voice.Time = Clip.Length * (NormalizedStartTime % 1);
        }

        // Must follow the setting of the time, from which the envelope is worked out.
        SetUp(source);
        voice.Play(Math.Max(0, Delay));
    }

    public override void UpdateSource(AudioSource source)
    {
        source.UpdateFade();
        if (source.Voice.IsPlaying)
        {
            SetUp(source);
        }
    }

    public override string ToString() => $"[{(Loop ? 'L' : '-')}] {Name}\n";

    private void SetUp(AudioSource source)
    {
        var voice = source.Voice;
        voice.Volume = Volume * Math.Clamp(GetEnvelope(voice.Time), 0, 1) * source.Level;
        (voice.Pitch, voice.Pan) = (Pitch, Pan);
    }

    /// <summary>
    /// With a fade-in of 2 seconds, 0.5 seconds in gives 0.25. With a fade-out of 4, one second
    /// before the end also gives 0.25. Where both overlap, the fade-in wins.
    /// </summary>
    private float GetEnvelope(float time)
    {
        var left = (Clip?.Length ?? 0) - time;
        return time < FadeInTime ? time / FadeInTime
            : left < FadeOutTime ? left / FadeOutTime
            : 1;
    }
}
