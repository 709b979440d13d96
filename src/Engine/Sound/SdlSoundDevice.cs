using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Kelvar.Engine;

/// <summary>Plays a mixer on the machine's sound device, which asks for more on a thread of its own.</summary>
internal sealed unsafe class SdlSoundDevice : IDisposable
{
    private const int Rate = 48000;
    private const int FramesAtOnce = 512;

    private readonly SoundMixer _mixer;
    private readonly float[] _buffer = new float[FramesAtOnce * 2];
    private readonly GCHandle _self;
    private SDL_AudioStream* _stream;

    private SdlSoundDevice(SoundMixer mixer)
    {
        _mixer = mixer;
        _self = GCHandle.Alloc(this);
    }

    /// <summary>None when the machine has no sound device.</summary>
    public static SdlSoundDevice? TryOpen(SoundMixer mixer)
    {
        var device = new SdlSoundDevice(mixer);
        if (device.Open())
        {
            return device;
        }

        Log.Info($"No sound device, so there is nothing to hear: {SDL3.SDL_GetError()}");
        device.Dispose();
        return null;
    }

    public void Dispose()
    {
        if (_stream != null)
        {
            SDL3.SDL_DestroyAudioStream(_stream);
            _stream = null;
        }

        _self.Free();
    }

    private bool Open()
    {
        if (OperatingSystem.IsLinux() && !Directory.Exists("/dev/snd"))
        {
            // Without a sound card only a sound server can play; asking the card's library would fill the console with its complaints.
            SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "pipewire,pulseaudio"u8);
        }

        // A busy machine comes too late for a shorter buffer, which is heard as crackling. This one delays a sound by 43 milliseconds.
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "2048"u8);
        if (!SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            return false;
        }

        var format = new SDL_AudioSpec { format = SDL3.SDL_AUDIO_F32, channels = 2, freq = Rate };
        _stream = SDL3.SDL_OpenAudioDeviceStream(SDL3.SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &GiveMore, GCHandle.ToIntPtr(_self));
        return _stream != null && SDL3.SDL_ResumeAudioStreamDevice(_stream);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void GiveMore(nint self, SDL_AudioStream* stream, int missing, int total)
    {
        var device = (SdlSoundDevice)GCHandle.FromIntPtr(self).Target!;
        fixed (float* samples = device._buffer)
        {
            for (var left = missing; left > 0; left -= device._buffer.Length * sizeof(float))
            {
                device._mixer.Mix(device._buffer, Rate);
                SDL3.SDL_PutAudioStreamData(stream, (nint)samples, device._buffer.Length * sizeof(float));
            }
        }
    }
}
