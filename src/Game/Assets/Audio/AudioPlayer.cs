using Zodireru.Mvc;

namespace AudioSystem;

/// <summary>The way of scene components to the sound player. Templates are also shown where no game runs, and are silent there.</summary>
internal static class AudioPlayer
{
    public static AudioManager? Current => ApplicationFacade.TryGetManager<AudioManager>(out var manager) ? manager : null;

    public static void PlayOnce(AudioEvent? audioEvent) => Current?.PlayAudioEventOneOff(audioEvent);
}
