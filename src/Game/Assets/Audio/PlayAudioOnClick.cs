using AudioSystem;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Plays a sound whenever its object is clicked.</summary>
public sealed partial class PlayAudioOnClick : Component, IPointerClickHandler
{
    [Authored]
    public AudioEvent? Audio { get; set; }

    public void OnPointerClick(PointerEvent pointer) => AudioPlayer.PlayOnce(Audio);
}
