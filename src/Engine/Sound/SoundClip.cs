namespace Kelvar.Engine;

/// <summary>A recording, read from an Ogg file.</summary>
public sealed class SoundClip
{
    /// <summary>Seconds. Music takes 10 MB a minute once it is decoded, so what is longer is decoded for those who play it, and goes with the last of them.</summary>
    private const float LongestKept = 10;

    private readonly byte[] _ogg = [];
    private readonly WeakReference<SoundSamples?> _inUse = new(null);

    /// <summary>Only keeps them from going.</summary>
    private SoundSamples? _kept;

    /// <param name="name">For messages.</param>
    /// <exception cref="InvalidDataException">The data is no Ogg Vorbis recording.</exception>
    public SoundClip(string name, byte[] ogg)
    {
        Name = name;
        (Channels, Rate, FrameCount) = OggHeader.Read(ogg) ?? throw new InvalidDataException($"The sound \"{name}\" is no Ogg Vorbis recording.");
        _ogg = ogg;
    }

    public SoundClip(string name, short[] samples, int channels, int rate)
    {
        Name = name;
        Rate = rate;
        Channels = channels;
        FrameCount = samples.Length / channels;
        _kept = new SoundSamples(samples, channels);
        _inUse.SetTarget(_kept);
    }

    public string Name { get; }

    /// <summary>Seconds at normal pitch.</summary>
    public float Length => (float)FrameCount / Rate;

    public int Rate { get; }

    public int Channels { get; }

    internal int FrameCount { get; }

    /// <summary>The decoded sound, for as long as the caller holds on to it.</summary>
    public SoundSamples Open()
    {
        lock (_inUse)
        {
            if (!_inUse.TryGetTarget(out var samples))
            {
                _inUse.SetTarget(samples = new SoundSamples(_ogg, Channels, FrameCount));
                _kept = Length <= LongestKept ? samples : null;
            }

            return samples;
        }
    }
}
