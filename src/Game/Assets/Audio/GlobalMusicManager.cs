using Kelvar.Core;
using AudioSystem;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Keeps one piece of music and one background sound playing across screens, as long as the player wants music.</summary>
public sealed class GlobalMusicManager : IManager
{
    private readonly BusConnections _connections = new();
    private readonly LoginEventBus _loginEventBus = ApplicationFacade.GetEventBus<LoginEventBus>();
    private readonly MusicTrack _music = new(ApplicationFacade.GetManager<AudioManager>());
    private readonly MusicTrack _ambience = new(ApplicationFacade.GetManager<AudioManager>());
    private bool _musicEnabled = true;

    public GlobalMusicManager()
    {
        _connections.Connect(_loginEventBus.LoginSuccess, OnLogin);
        _connections.Connect(Silence, _ => Apply());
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

    public void Dispose() => _connections.Dispose();

    public void PlayMusic(AudioEvent audioEvent, float fadeDuration) => _music.Play(audioEvent, fadeDuration, MusicEnabled);

    public void PlayAmbience(AudioEvent audioEvent, float fadeDuration) => _ambience.Play(audioEvent, fadeDuration, MusicEnabled);

    public void StopMusic(float fadeDuration) => _music.Stop(fadeDuration);

    public void StopAmbience(float fadeDuration) => _ambience.Stop(fadeDuration);

    private void Apply()
    {
        foreach (var track in new[] { _music, _ambience })
        {
            if (MusicEnabled)
            {
                track.Resume();
            }
            else
            {
                track.Interrupt();
            }
        }
    }

    private void OnLogin() => MusicEnabled = GameSettings.Settings.MusicEnabled;
}
