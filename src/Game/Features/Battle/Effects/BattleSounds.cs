using AudioSystem;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How the views of a battle make their sounds.</summary>
internal static class BattleSounds
{
    /// <summary>Many strikes land in the same moment. What they have in common is heard once, or it would drown all else.</summary>
    public static void Play(AudioEvent? sound)
    {
        if (sound is not null && ApplicationFacade.GetManager<AudioManager>() is var audio && !audio.IsStarting(sound))
        {
            audio.PlayAudioEventOneOff(sound);
        }
    }
}
