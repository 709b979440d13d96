namespace Kelvar.Engine;

/// <summary>A place that moves through a clip, and the loudness it has reached on each side.</summary>
internal sealed class Playhead
{
    private float _left;
    private float _right;
    private float _targetLeft;
    private float _targetRight;

    /// <summary>None until the first stretch where there is no device, because nobody may ever listen.</summary>
    private SoundSamples? _samples;

    /// <summary>None when nothing is to be played any more, so that its samples can go.</summary>
    public SoundClip? Clip
    {
        get;
        set => (field, _samples) = (value, value == field ? _samples : Sound.IsAudible ? value?.Open() : null);
    }

    /// <summary>Place in frames of the clip.</summary>
    public double Frame { get; set; }

    /// <summary>Seconds before the start.</summary>
    public double Delay { get; set; }

    public float Pitch { get; set; } = 1;

    public bool Loop { get; set; }

    public bool IsSilent => _left == 0 && _right == 0;

    public void Silence() => _left = _right = 0;

    /// <summary>Sets the loudness to reach by the end of the next stretch. A clip's own beginning needs no softening.</summary>
    public void Glide(float left, float right)
    {
        (_targetLeft, _targetRight) = (left, right);
        if (Frame == 0 && IsSilent)
        {
            (_left, _right) = (left, right);
        }
    }

    public void CopyFrom(Playhead other)
    {
        Clip = other.Clip;
        Frame = other.Frame;
        Delay = other.Delay;
        Pitch = other.Pitch;
        Loop = other.Loop;
        (_left, _right) = (other._left, other._right);
    }

    /// <summary>Adds the next stretch of sound. False when the clip is over.</summary>
    public bool Mix(Span<float> stereo, int rate)
    {
        var start = TakeDelay((double)stereo.Length / 2 / rate);
        var first = (int)(start * rate) * 2;
        var (clip, samples) = (Clip!, _samples ??= Clip!.Open());
        var step = (double)Pitch * clip.Rate / rate;
        float stepLeft = (_targetLeft - _left) * 2 / stereo.Length, stepRight = (_targetRight - _right) * 2 / stereo.Length;
        for (var i = first; i < stereo.Length; i += 2)
        {
            if (Frame >= clip.FrameCount && !Wrap())
            {
                return false;
            }

            var frame = (int)Frame;
            if (!samples.IsReady(frame))
            {
                return true;
            }

            var next = frame + 1 < clip.FrameCount ? frame + 1 : Loop ? 0 : frame;
            var (left, right) = samples.Read(frame, next, (float)(Frame - frame));
            _left += stepLeft;
            _right += stepRight;
            stereo[i] += left * _left;
            stereo[i + 1] += right * _right;
            Frame = Math.Max(0, Frame + step);
        }

        (_left, _right) = first < stereo.Length ? (_targetLeft, _targetRight) : (_left, _right);
        return true;
    }

    /// <summary>Moves on without a sound. False when the clip is over.</summary>
    public bool Skip(double seconds)
    {
        Frame += (seconds - TakeDelay(seconds)) * Pitch * Clip!.Rate;
        return Frame < Clip.FrameCount || Wrap();
    }

    private double TakeDelay(double seconds)
    {
        var taken = Math.Min(Delay, seconds);
        Delay -= taken;
        return taken;
    }

    private bool Wrap()
    {
        if (!Loop || Clip!.FrameCount == 0)
        {
            return false;
        }

        Frame %= Clip.FrameCount;
        return true;
    }
}
