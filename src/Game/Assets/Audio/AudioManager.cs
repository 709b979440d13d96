using Kelvar.Core;
using Kelvar;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace AudioSystem;

public delegate void AudioIdCallback(int id);

/// <summary>
/// Plays all sounds of the game. It knows how many may sound at once and which gives way. A caller that keeps the id of a sound
/// can stop it later; an id whose place has been taken by another sound does nothing.
/// </summary>
public sealed class AudioManager : IManager
{
    /// <summary>The id that is given while sound effects are switched off.</summary>
    public const int SwitchedOff = -1;

    /// <summary>Seconds between two beginnings that are heard as one.</summary>
    private const float OneToTheEar = 0.1f;

    private readonly BusConnections _connections = new();
    private readonly AudioEventHandle[] _handles = [.. Sound.Mixer.Voices.Select(static (voice, index) => new AudioEventHandle(new AudioSource(voice), index))];
    private readonly LoginEventBus _loginEventBus = ApplicationFacade.GetEventBus<LoginEventBus>();

    public AudioManager()
    {
        _connections.Connect(_loginEventBus.LoginSuccess, OnLogin);
        _connections.Connect(Silence, _ => TellSfxEnabled());
        Widget.Sounded += OnWidgetSounded;
        Widget.Refused += OnWidgetRefused;
    }

    /// <summary>No effect sounds while it is held.</summary>
    public LeasedSwitch Silence { get; } = new();

    /// <summary>Switching effects off refuses new ones; those that play go on, and so does music.</summary>
    public bool SfxEnabled
    {
        get => field && !Silence.IsHeld;
        set;
    } = true;

    public void Update()
    {
        foreach (var handle in _handles)
        {
            if (!handle.IsInUse)
            {
                continue;
            }

            handle.Event!.UpdateSource(handle.Source);
            if (handle.IsInUse && !handle.Source.Voice.IsPlaying)
            {
                handle.RaiseDonePlaying();
            }
        }
    }

    public void Dispose()
    {
        _connections.Dispose();
        Widget.Sounded -= OnWidgetSounded;
        Widget.Refused -= OnWidgetRefused;
        foreach (var handle in _handles)
        {
            handle.Free();
        }
    }

    /// <summary>Plays a sound and forgets it.</summary>
    public void PlayAudioEventOneOff(AudioEvent? audioEvent, Action? done = null)
    {
        if (SfxEnabled && TryStart(audioEvent) is { } handle)
        {
            var id = handle.UniqueId;
            handle.OnDonePlaying += () =>
            {
                done?.Invoke();
                Release(id);
            };
        }
    }

    /// <summary>Plays a sound and keeps its place until <see cref="Release"/>. From its end on, it reports that every frame.</summary>
    /// <returns>0 when it can't be played.</returns>
    public int PlayAudioEvent(AudioEvent? audioEvent, Action? done = null, bool music = false)
    {
        if (!SfxEnabled && !music)
        {
            return SwitchedOff;
        }

        if (TryStart(audioEvent) is not { } handle)
        {
            return 0;
        }

        handle.OnDonePlaying += done;
        return handle.UniqueId;
    }

    /// <summary>Stops a sound, which keeps its place.</summary>
    public void Stop(int id, float fadeOutTime = 0, AudioIdCallback? callback = null)
    {
        if (GetHandle(id) is not { } handle)
        {
            WarnOfUnknown(id, nameof(Stop));
        }
        else if (fadeOutTime > 0 && handle.Source.Voice.IsPlaying)
        {
            handle.Event!.FadeOut(handle.Source, fadeOutTime, _ => StopNow());
        }
        else
        {
            StopNow();
        }

        void StopNow()
        {
            handle.Source.Voice.Stop();
            callback?.Invoke(id);
        }
    }

    /// <summary>Starts a sound again that has kept its place.</summary>
    public void Play(int id, float fadeInTime = 0)
    {
        if (GetHandle(id) is not { } handle)
        {
            WarnOfUnknown(id, nameof(Play));
            return;
        }

        if (fadeInTime > 0)
        {
            handle.Event!.FadeIn(handle.Source, fadeInTime, 1);
        }
        else
        {
            handle.Source.Start(level: 1);
        }

        handle.Event!.UpdateSource(handle.Source);
    }

    /// <summary>Fades from one piece of music to another and frees the place of the first.</summary>
    /// <returns>The id of the new one; 0 when it can't be played.</returns>
    public int CrossFade(AudioEvent? audioEvent, int fadeOutId, float duration)
    {
        if (audioEvent is null)
        {
            Log.Warning("AudioManager.CrossFade called with null event.");
            return 0;
        }

        if (AlreadyPlaying(fadeOutId, audioEvent))
        {
            Log.Warning("Trying to crossfade the same instance of AudioEvent with itself. ");
            return 0;
        }

        var id = PlayAudioEvent(audioEvent, music: true);
        if (IsIdValid(id))
        {
            Play(id, duration);
        }
        else
        {
            Log.Warning("AudioManager.CrossFade could not reserve audio source.");
        }

        // The new sound may have taken the old one's place.
        if (IsIdValid(fadeOutId))
        {
            Stop(fadeOutId, duration, Release);
        }

        return id;
    }

    /// <summary>Frees the place of a sound.</summary>
    public void Release(int id) => GetHandle(id)?.Free();

    public bool IsIdValid(int id) => GetHandle(id) is not null;

    public bool AlreadyPlaying(int id, AudioEvent audioEvent) => GetHandle(id)?.Event == audioEvent;

    /// <summary>How far a sound is faded in: from 0, silent or unknown, to 1.</summary>
    public float GetLevel(int id) => GetHandle(id)?.Source.Level ?? 0;

    /// <summary>True from its start until it has been heard for a moment. The same sound again would only make this one louder.</summary>
    public bool IsStarting(AudioEvent audioEvent) =>
        Array.Exists(_handles, handle => handle.Event == audioEvent && handle.Source.Voice is { IsPlaying: true, Time: < OneToTheEar });

    /// <summary>What plays, for a look behind the scenes.</summary>
    public string ListActiveSources()
    {
        var inUse = _handles.Where(static handle => handle.IsInUse).ToList();
        return $"Sources in use: {inUse.Count} of {_handles.Length}\n"
            + string.Concat(inUse.Select(static handle => (handle.Source.Voice.IsPlaying ? "[Playing]" : "[Stopped]") + handle.Event));
    }

    private static void WarnOfUnknown(int id, string operation)
    {
        if (id != 0)
        {
            Log.Warning($"AudioManager.{operation} could not find specified id.");
        }
    }

    private void TellSfxEnabled()
    {
        var audio = ApplicationFacade.GetEventBus<AudioEventBus>();
        (SfxEnabled ? audio.SfxEnabled : audio.SfxDisabled).Invoke();
    }

    private void OnLogin() => SfxEnabled = GameSettings.Settings.SfxEnabled;

    private void OnWidgetSounded(SoundClip sound) => PlayAudioEventOneOff(AudioEventLibrary.Find(sound.Name));

    private void OnWidgetRefused() => PlayAudioEventOneOff(AudioEventLibrary.Find("ui/refused"));

    private AudioEventHandle? TryStart(AudioEvent? audioEvent)
    {
        if (audioEvent is null || !CheckPlayLimit(audioEvent) || GetOrEvictHandle(audioEvent) is not { } handle)
        {
            return null;
        }

        handle.Claim(audioEvent);
        audioEvent.Play(handle.Source);
        return handle;
    }

    private bool CheckPlayLimit(AudioEvent audioEvent)
    {
        int ofEvent = 0, ofGroup = 0;
        foreach (var handle in _handles)
        {
            ofEvent += handle.Event == audioEvent ? 1 : 0;
            ofGroup += handle.Event is { Group: { } group } && group == audioEvent.Group ? 1 : 0;
        }

        return IsBelow(ofEvent, audioEvent.MaxSimultaneousSounds) && IsBelow(ofGroup, audioEvent.Group?.MaxSimultaneousSounds ?? 0);
    }

    private static bool IsBelow(int count, int limit) => limit < 1 || count < limit;

    /// <summary>A sound can only push out one of its own group that is no more important.</summary>
    private AudioEventHandle? GetOrEvictHandle(AudioEvent audioEvent)
    {
        if (Array.Find(_handles, static handle => !handle.IsInUse) is { } free)
        {
            return free;
        }

        var lowest = GetLowestPriorityHandle(audioEvent.Group);
        if (lowest is null || lowest.Event!.Priority > audioEvent.Priority)
        {
            return null;
        }

        lowest.Free();
        return lowest;
    }

    private AudioEventHandle? GetLowestPriorityHandle(AudioGroup? group) =>
        _handles.Where(handle => handle.Event!.Group == group).MinBy(static handle => handle.Event!.Priority);

    private AudioEventHandle? GetHandle(int id)
    {
        var index = AudioEventHandle.GetIndexFromId(id);
        return id != 0 && index < _handles.Length && _handles[index] is { IsInUse: true } handle && handle.UniqueId == id ? handle : null;
    }
}
