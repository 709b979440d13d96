/*
 * Looks up the player's region once, when the component is created, and uses its number as the
 * index into RegionMusic. Play and Stop then run on request from the audio event bus, and Play at
 * once if _playOnAwake is set. Subclasses change the choice of piece through GetTrack.
 */
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Plays the music of the landscape in which the player is on the map. The village's background sounds stay behind.</summary>
public partial class RegionalMusicPlayer : Component
{
    [Authored] private bool _playOnAwake = true;

    private readonly BusConnections _connections = new();
    private EnvironmentId _currentEnvironmentId;

    /// <summary>One piece for each landscape, in their order.</summary>
    [Authored]
    public List<AudioEvent> RegionMusic { get; set; } = [];

    /// <summary>In seconds.</summary>
    [Authored]
    public float FadeTime { get; set; } = 1;

    private static GlobalMusicManager Music => ApplicationFacade.GetManager<GlobalMusicManager>();

    public void Play()
    {
        var environment = (int)_currentEnvironmentId;
        // Both bounds are checked here, so GetTrack gets only an index that is valid for
        // RegionMusic. An override with a list of its own must check that list itself.
        if (environment < 0)
        {
            Log.Error("Music for region of given index not found!");
        }
        else if (environment >= RegionMusic.Count)
        {
            Log.Error("Current region index exceeds assigned audio events!");
        }
        else
        {
            Music.PlayMusic(GetTrack(environment), FadeTime);
            // This also makes the manager forget the background sound, so switching music back on
            // doesn't revive it.
            Music.StopAmbience(FadeTime);
        }
    }

    public void Stop() => Music.StopMusic(FadeTime);

    protected virtual AudioEvent GetTrack(int environment) => RegionMusic[environment];

    protected override void OnCreated()
    {
        var events = ApplicationFacade.GetEventBus<AudioEventBus>();
        _connections.Connect(events.PlayMusic, Play);
        _connections.Connect(events.StopMusic, Stop);
        _currentEnvironmentId = ApplicationFacade.GetModel<ExplorationModelV2>().GetCurrentRegionData()?.EnvironmentId ?? EnvironmentId.Forest;
        if (_playOnAwake)
        {
            Play();
        }
    }

    /// <summary>
    /// Only the bus connections end here. The music belongs to the manager and plays on.
    /// </summary>
    protected override void OnDestroyed() => _connections.Dispose();
}
