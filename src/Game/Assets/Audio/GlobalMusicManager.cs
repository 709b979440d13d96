using Kelvar.Core;
using AudioSystem;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Keeps one piece of music and one background sound playing across screens, as long as the player wants music.</summary>
public sealed class GlobalMusicManager : IManager
{
    /// <summary>Seconds in which the music leaves with the window and comes back with it.</summary>
    private const float SightFade = 1;

    private readonly BusConnections _connections = new();
    private readonly LoginEventBus _loginEventBus = ApplicationFacade.GetEventBus<LoginEventBus>();
    private readonly MusicTrack _music = new(ApplicationFacade.GetManager<AudioManager>());
    private readonly MusicTrack _ambience = new(ApplicationFacade.GetManager<AudioManager>());
    private bool _musicEnabled = true;
    private bool _isOutOfSight;

    public GlobalMusicManager()
    {
        _connections.Connect(_loginEventBus.LoginSuccess, OnLogin);
        _connections.Connect(Silence, _ => Apply());
        RuntimeHook.OnApplicationPaused += OnApplicationPaused;
    }

    /// <summary>Held by what has a sound of its own, whatever the player switches on or off meanwhile.</summary>
    public LeasedSwitch Silence { get; } = new();

    /// <summary>Switching music on plays what was last asked for.</summary>
    public bool MusicEnabled
    {
        get => _musicEnabled && !Silence.IsHeld;
        set
        {
            _musicEnabled = value;
            Apply();
        }
    }

    public void Update()
    {
    }

    public void Dispose()
    {
        _connections.Dispose();
        RuntimeHook.OnApplicationPaused -= OnApplicationPaused;
    }

    public void PlayMusic(AudioEvent audioEvent, float fadeDuration) => Play(_music, audioEvent, fadeDuration);

    public void PlayAmbience(AudioEvent audioEvent, float fadeDuration) => Play(_ambience, audioEvent, fadeDuration);

    public void StopMusic(float fadeDuration) => _music.Stop(fadeDuration);

    public void StopAmbience(float fadeDuration) => _ambience.Stop(fadeDuration);

    private void Play(MusicTrack track, AudioEvent audioEvent, float fadeDuration)
    {
        track.Play(audioEvent, fadeDuration, MusicEnabled);
        HushOutOfSight(track);
    }

    /// <summary>A battle that goes on by itself also changes the music while nobody looks.</summary>
    private void HushOutOfSight(MusicTrack track)
    {
        if (_isOutOfSight)
        {
            track.Fade(0, 0);
        }
    }

    private void Apply()
    {
        foreach (var track in new[] { _music, _ambience })
        {
            if (MusicEnabled)
            {
                track.Resume();
                HushOutOfSight(track);
            }
            else
            {
                track.Stop(0);
            }
        }
    }

    /// <summary>Nobody wants to search for the window that plays.</summary>
    private void OnApplicationPaused(bool paused)
    {
        _isOutOfSight = paused;
        _music.Fade(paused ? 0 : 1, SightFade);
        _ambience.Fade(paused ? 0 : 1, SightFade);
    }

    private void OnLogin() => MusicEnabled = GameSettings.Settings.MusicEnabled;
}
