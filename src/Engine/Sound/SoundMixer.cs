namespace Kelvar.Engine;

/// <summary>Adds up all voices. The sound device asks for the next stretch on its own thread.</summary>
public sealed class SoundMixer
{
    public const int VoiceCount = 15;

    /// <summary>Frames in which a stopped sound dies away: about five milliseconds.</summary>
    private const int FadeLength = 256;

    /// <summary>Seconds in which everything dies away when it is hushed, and comes back afterwards.</summary>
    private const float HushLength = 1;

    private readonly Lock _mixing = new();
    private readonly Playhead[] _fading = [.. Enumerable.Range(0, VoiceCount * 2).Select(_ => new Playhead())];
    private readonly SoundVoice[] _voices;
    private int _nextFading;
    private float _level = 1;

    public SoundMixer()
    {
        _voices = [.. Enumerable.Range(0, VoiceCount).Select(_ => new SoundVoice(_mixing, FadeAway))];
    }

    public IReadOnlyList<SoundVoice> Voices => _voices;

    /// <summary>While it is set, all voices play on unheard.</summary>
    public bool IsHushed { get; set; }

    /// <summary>Fills the stretch with left and right samples between -1 and 1.</summary>
    public void Mix(Span<float> stereo, int rate)
    {
        stereo.Clear();
        lock (_mixing)
        {
            foreach (var voice in _voices)
            {
                voice.Mix(stereo, rate);
            }

            foreach (var head in _fading)
            {
                MixFading(head, stereo[..Math.Min(stereo.Length, FadeLength * 2)], rate);
            }
        }

        FadeAll(stereo, rate);
        foreach (ref var sample in stereo)
        {
            sample = Limit(sample);
        }
    }

    /// <summary>Lets time pass where nothing can be heard.</summary>
    public void Skip(double seconds)
    {
        lock (_mixing)
        {
            foreach (var voice in _voices)
            {
                voice.Skip(seconds);
            }
        }
    }

    private void FadeAll(Span<float> stereo, int rate)
    {
        var (target, step) = (IsHushed ? 0f : 1f, 1 / (HushLength * rate));
        for (var i = 0; i < stereo.Length && (_level < 1 || target < 1); i += 2)
        {
            _level += Math.Clamp(target - _level, -step, step);
            stereo[i] *= _level;
            stereo[i + 1] *= _level;
        }
    }

    private static void MixFading(Playhead head, Span<float> stereo, int rate)
    {
        if (!head.IsSilent)
        {
            head.Glide(0, 0);
            head.Mix(stereo, rate);
            head.Silence();
            head.Clip = null;
        }
    }

    private void FadeAway(Playhead head)
    {
        _fading[_nextFading].CopyFrom(head);
        _nextFading = (_nextFading + 1) % _fading.Length;
    }

    /// <summary>Bends peaks that would be cut off. All others stay as they are.</summary>
    private static float Limit(float sample)
    {
        const float knee = 0.9f;
        var size = MathF.Abs(sample);
        return size <= knee ? sample : MathF.CopySign(knee + (1 - knee) * MathF.Tanh((size - knee) / (1 - knee)), sample);
    }
}
