/*
 * Hands the music and background sound set on a component to GlobalMusicManager, whose tracks
 * outlive the screen. OnCreated and OnEnabled both lead to Play, each behind its own flag, and
 * other code may call Play and Stop directly.
 */
using AudioSystem;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Brings the music and the background sounds of a screen. They go on until another screen brings its own.</summary>
public sealed partial class PlayMenuMusic : Component
{
    [Authored]
    public AudioEvent? Music { get; set; }

    [Authored]
    public AudioEvent? Ambience { get; set; }

    [Authored]
    public bool PlayOnAwake { get; set; }

    [Authored]
    public bool PlayOnEnable { get; set; }

    /// <summary>In seconds.</summary>
    [Authored]
    public float FadeTime { get; set; } = 1;

    /// <summary>
    /// Where no manager is registered this is null, and Play and Stop then do nothing.
    /// </summary>
    private static GlobalMusicManager? Manager => ApplicationFacade.TryGetManager<GlobalMusicManager>(out var manager) ? manager : null;

    public void Play()
    {
        if (Music is not null)
        {
            Manager?.PlayMusic(Music, FadeTime);
        }

        if (Ambience is not null)
        {
            Manager?.PlayAmbience(Ambience, FadeTime);
        }
    }

    public void Stop()
    {
        // Only the tracks this screen has a piece for are stopped. What is stopped there is
        // whatever plays now, even if another screen asked for it.
        if (Music is not null)
        {
            Manager?.StopMusic(FadeTime);
        }

        if (Ambience is not null)
        {
            Manager?.StopAmbience(FadeTime);
        }
    }

    protected override void OnCreated()
    {
        if (PlayOnAwake)
        {
            Play();
        }
    }

    protected override void OnEnabled()
    {
        if (PlayOnEnable)
        {
            Play();
        }
    }
}
