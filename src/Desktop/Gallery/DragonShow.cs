/*
 * Shows one dragon and plays a motion on it until a tap moves on to the next. Add builds the
 * object, its puppet and its animator, and starts the first motion; Play switches to another.
 * Motions that loop are left to the animator, the others are started anew by the routine Repeat.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery;

/// <summary>A dragon that plays one of its motions again and again. Each tap shows the next one of all that dragons have.</summary>
internal sealed class DragonShow : Component
{
    public const string Idle = "idle_fight";
    public const string Flight = "Flight";

    private const float Round = 3;

    private static readonly (string Animation, string State)[] Motions =
    [
        .. new[] { "dragon/battle", "dragon/care", "dragon/flight", "dragon/arrival" }
            .SelectMany(name => Animations.Get(name).Layers[0].States.Select(state => (name, state.Name))),
    ];

    private Puppet _puppet = null!;
    private Animator _animator = null!;
    private int _motion;

    /// <param name="late">Seconds that a motion waits, or by which one that goes round lags.</param>
    public static void Add(Sheet sheet, string kind, DragonForm form, string state, float x, float y, float width, float late = 0)
    {
        var place = sheet.Place(kind, x, y, width, width * 5 / 6).GameObject;
        var show = place.AddComponent<DragonShow>();
        (show._puppet, show._animator) = (place.AddComponent<Puppet>(), place.AddComponent<Animator>());
        show._puppet.Model = DragonArt.GetModel(kind, form);
        // The state must be one of Motions, because FindIndex gives -1 otherwise and Play would
        // index with it. Idle dragons lag by their place, so that neighbours don't breathe in
        // step.
        show.Play(Array.FindIndex(Motions, motion => motion.State == state), state == Idle ? (x + y) / 97 : late);
        place.AddComponent<Button>().Click.AddListener(() => show.Play((show._motion + 1) % Motions.Length, 0));
    }

    private void Play(int motion, float late)
    {
        // Otherwise the Repeat of the motion before would go on and break into the new one.
        StopAllRoutines();
        _motion = motion;
        var (animation, name) = (Animations.Get(Motions[motion].Animation), Motions[motion].State);
        (_puppet.HasContour, _puppet.HasShadow) = (name == Flight, name != Flight);
        _animator.Controller = animation;
        if (name == "petting")
        {
            _animator.SetBool("pet", true);
        }

        if (animation.FindState(name) is { Loop: true } state)
        {
            // Turns the lag into a starting point within the loop. Half a second late in a loop of
            // two seconds gives 1 - 0.25 = 0.75; no lag gives 1, which the last remainder turns
            // into 0.
            _animator.Play(name, 0, (1 - (late / state.Duration % 1)) % 1);
        }
        else
        {
            StartRoutine(Repeat(name, late));
        }
    }

    private IEnumerator Repeat(string state, float late)
    {
        yield return new WaitForSeconds(late);
        while (true)
        {
            _animator.Play(state);
            yield return new WaitForSeconds(Round);
        }
    }
}
