namespace Kelvar.Engine;

/// <summary>The program's one mixer, and the device it plays on.</summary>
public static class Sound
{
    private static SdlSoundDevice? _device;
    private static double _skippedUntil;

    public static SoundMixer Mixer { get; private set; } = new();

    /// <summary>False when there is nothing to hear with. Sounds then take their time in silence.</summary>
    public static bool IsAudible => _device is not null;

    /// <summary>Starts in silence, with all voices free.</summary>
    public static void Open()
    {
        Close();
        Mixer = new SoundMixer();
        _skippedUntil = FrameTime.RealtimeSinceStartup;
    }

    /// <summary>Lets the voices be heard, if there is a device. What plays goes on.</summary>
    public static void OpenDevice()
    {
        Close();
        _device = SdlSoundDevice.TryOpen(Mixer);
    }

    /// <summary>Called once a frame. An audible device needs no frames.</summary>
    internal static void Update()
    {
        var now = FrameTime.RealtimeSinceStartup;
        if (!IsAudible)
        {
            Mixer.Skip(now - _skippedUntil);
        }

        _skippedUntil = now;
    }

    public static void Close()
    {
        _device?.Dispose();
        _device = null;
    }
}
