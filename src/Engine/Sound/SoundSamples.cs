using NVorbis;

namespace Kelvar.Engine;

/// <summary>The decoded sound of a clip. It can be played as soon as it exists: a worker thread decodes it, many times faster than it sounds.</summary>
public sealed class SoundSamples
{
    private readonly int _channels;
    private readonly int _frameCount;
    private short[] _samples = [];
    private volatile int _decoded;

    internal SoundSamples(byte[] ogg, int channels, int frameCount)
    {
        (_channels, _frameCount) = (channels, frameCount);
        Decoded = Task.Run(() => Decode(ogg));
    }

    internal SoundSamples(short[] samples, int channels)
    {
        _samples = samples;
        _channels = channels;
        _frameCount = samples.Length / channels;
        _decoded = _frameCount;
        Decoded = Task.CompletedTask;
    }

    /// <summary>Ends when the whole clip is decoded.</summary>
    public Task Decoded { get; }

    /// <summary>How loud the loudest moment is between two shares of the clip, from 0 to 1.</summary>
    public float GetPeak(float from, float to)
    {
        var peak = 0;
        for (var i = (int)(from * _frameCount) * _channels; i < (int)(to * _frameCount) * _channels; i++)
        {
            peak = Math.Max(peak, Math.Abs((int)_samples[i]));
        }

        return peak / 32768f;
    }

    internal bool IsReady(int frame) => frame < _decoded;

    /// <summary>The sound between two frames, left and right.</summary>
    internal (float Left, float Right) Read(int frame, int next, float between)
    {
        const float scale = 1f / 32768;
        float first = _samples[frame * _channels], second = _samples[next * _channels];
        var left = (first + (second - first) * between) * scale;
        if (_channels == 1)
        {
            return (left, left);
        }

        (first, second) = (_samples[frame * _channels + 1], _samples[next * _channels + 1]);
        return (left, (first + (second - first) * between) * scale);
    }

    private void Decode(byte[] ogg)
    {
        _samples = new short[_frameCount * _channels];
        try
        {
            using var reader = new VorbisReader(new MemoryStream(ogg));
            var buffer = new float[4096 * _channels];
            var done = 0;
            while (done < _samples.Length && reader.ReadSamples(buffer, 0, Math.Min(buffer.Length, _samples.Length - done)) is var read and > 0)
            {
                for (var i = 0; i < read; i++)
                {
                    _samples[done + i] = (short)(Math.Clamp(buffer[i], -1f, 1f) * 32767);
                }

                done += read;
                _decoded = done / _channels;
            }
        }
        finally
        {
            // A file that ends early, or is damaged, is silent from there on.
            _decoded = _frameCount;
        }
    }
}
