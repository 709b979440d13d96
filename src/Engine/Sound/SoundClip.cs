using NVorbis;

namespace Kelvar.Engine;

/// <summary>
/// A recording, read from an Ogg file. It can be played as soon as it exists: a worker thread decodes it, many times faster than
/// it sounds.
/// </summary>
public sealed class SoundClip
{
    private readonly short[] _samples;
    private volatile int _decoded;

    /// <param name="name">For messages.</param>
    /// <exception cref="InvalidDataException">The data is no Ogg Vorbis recording.</exception>
    public SoundClip(string name, byte[] ogg)
    {
        Name = name;
        var reader = OpenReader(name, ogg);
        Rate = reader.SampleRate;
        Channels = reader.Channels;
        FrameCount = (int)reader.TotalSamples;
        _samples = new short[FrameCount * Channels];
        Decoded = Task.Run(() => Decode(reader));
    }

    public SoundClip(string name, short[] samples, int channels, int rate)
    {
        Name = name;
        Rate = rate;
        Channels = channels;
        FrameCount = samples.Length / channels;
        _samples = samples;
        _decoded = FrameCount;
        Decoded = Task.CompletedTask;
    }

    public string Name { get; }

    /// <summary>Seconds at normal pitch.</summary>
    public float Length => (float)FrameCount / Rate;

    public int Rate { get; }

    public int Channels { get; }

    /// <summary>Ends when the whole clip is decoded.</summary>
    public Task Decoded { get; }

    internal int FrameCount { get; }

    /// <summary>How loud the loudest moment is between two shares of the clip, from 0 to 1.</summary>
    public float GetPeak(float from, float to)
    {
        var peak = 0;
        for (var i = (int)(from * FrameCount) * Channels; i < (int)(to * FrameCount) * Channels; i++)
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
        float first = _samples[frame * Channels], second = _samples[next * Channels];
        var left = (first + (second - first) * between) * scale;
        if (Channels == 1)
        {
            return (left, left);
        }

        (first, second) = (_samples[frame * Channels + 1], _samples[next * Channels + 1]);
        return (left, (first + (second - first) * between) * scale);
    }

    private static VorbisReader OpenReader(string name, byte[] ogg)
    {
        try
        {
            return new VorbisReader(new MemoryStream(ogg));
        }
        catch (Exception error) when (error is ArgumentException or InvalidDataException or EndOfStreamException)
        {
            throw new InvalidDataException($"The sound \"{name}\" is no Ogg Vorbis recording.", error);
        }
    }

    private void Decode(VorbisReader reader)
    {
        using (reader)
        {
            var buffer = new float[4096 * Channels];
            var done = 0;
            while (done < _samples.Length && reader.ReadSamples(buffer, 0, Math.Min(buffer.Length, _samples.Length - done)) is var read and > 0)
            {
                for (var i = 0; i < read; i++)
                {
                    _samples[done + i] = (short)(Math.Clamp(buffer[i], -1f, 1f) * 32767);
                }

                done += read;
                _decoded = done / Channels;
            }
        }

        // A file that ends early is silent from there on.
        _decoded = FrameCount;
    }
}
