using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery;

/// <summary>A dragon that plays one of its motions again and again. Each tap shows the next one of all that dragons have.</summary>
internal sealed class DragonShow : Component
{
    private const float Pause = 2.6f;

    private static readonly (string Animation, string State)[] Motions =
    [
        .. new[] { "dragon/battle", "dragon/care", "dragon/flight" }
            .SelectMany(name => Animations.Get(name).Layers[0].States.Select(state => (name, state.Name))),
    ];

    private Animator _animator = null!;
    private int _motion;

    public static void Add(Sheet sheet, string kind, DragonForm form, string state, float x, float y, float width)
    {
        var place = sheet.Place(kind, x, y, width, width * 5 / 6).GameObject;
        place.AddComponent<Puppet>().Model = DragonArt.GetModel(kind, form);
        var show = place.AddComponent<DragonShow>();
        show._animator = place.AddComponent<Animator>();
        show.Play(Array.FindIndex(Motions, motion => motion.State == state), startAt: state == "idle_fight" ? (x + y) / 700 % 1 : 0);
        place.AddComponent<Button>().Click.AddListener(() => show.Play((show._motion + 1) % Motions.Length));
    }

    private void Play(int motion, float startAt = 0)
    {
        StopAllRoutines();
        _motion = motion;
        _animator.Controller = Animations.Get(Motions[motion].Animation);
        if (Motions[motion].State == "petting")
        {
            _animator.SetBool("pet", true);
        }

        _animator.Play(Motions[motion].State, 0, startAt);
        if (!_animator.Timeline.GetState().State.Loop)
        {
            StartRoutine(Repeat(Motions[motion].State));
        }
    }

    private IEnumerator Repeat(string state)
    {
        while (true)
        {
            yield return new WaitForSeconds(Pause);
            _animator.Play(state);
        }
    }
}
