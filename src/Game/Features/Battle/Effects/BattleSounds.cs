using AudioSystem;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How the views of a battle make their sounds.</summary>
internal static class BattleSounds
{
    public static void Play(AudioEvent? sound)
    {
        if (sound is not null)
        {
            ApplicationFacade.GetManager<AudioManager>().PlayAudioEventOneOff(sound);
        }
    }
}
