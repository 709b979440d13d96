/*
 * Puts a trainable dragon on a clipped nursery terrace and replays the level-up and training shows
 * on it at the tap of a button. Show builds the scene, gives the tester its dragon and starts the
 * first show; the show buttons then go through Play, which ends the running show before the next.
 * LevelUp and Train are routines that share Leap and keep their current effect in _effect, where
 * Clear finds it. Change alone sets the kind and age and redraws the dragon.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using static Kelvar.NurturingAnimView;
using static Kelvar.NurturingConfig;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Tries the effects of dragon care on any dragon of any age, without its screen.</summary>
internal sealed class DragonVfxTester : Component
{
    private const int Ages = 4;

    private readonly DragonData[] _kinds = [.. DragonDatabase.Get().AllDragons.Where(static kind => kind.Species.CanBeTrained())];

    private DragonFigure _dragon = null!;
    private GameObject? _effect;
    private int _kind;
    private int _age;

    private Animator Motions => _dragon.GetComponent<Animator>()!;

    public static void Show(Sheet sheet)
    {
        var window = sheet.Place("window", 576, 880, 1152, 1360);
        window.GameObject.AddComponent<Clip>();
        var terrace = new Sheet(window);
        terrace.Picture("nursery/care/scene_1_sky", 576, 250, 1232, 900);
        terrace.Picture("nursery/care/scene_3_far", 576, 480, 1232, 480);
        terrace.Picture("nursery/care/scene_4_terrace", 576, 1189, 1232, 1318);
        terrace.Picture("nursery/care/dais", 596, 856, 1100, 380);
        var tester = terrace.Place("effects", 576, 634, 1152, 2048).GameObject.AddComponent<DragonVfxTester>();
        tester._dragon = terrace.Use<DragonFigure>("DragonFigure", 586, 840);
        tester._dragon.Transform.LocalScale = new(1.44f);
        // The dragon must be assigned before this, because Change draws on it at once.
        tester.Change(kind: 0, age: 1);
        tester.Play(tester.LevelUp());

        Add("GreenButton", "Level up", 320, 1690, () => tester.Play(tester.LevelUp()));
        Add("GreenButton", "Train", 832, 1690, () => tester.Play(tester.Train()));
        Add("BlueButton", "Next dragon", 320, 1840, () => tester.Change(tester._kind + 1, tester._age));
        Add("BlueButton", "Next age", 832, 1840, () => tester.Change(tester._kind, tester._age + 1));

        void Add(string template, string text, float x, float y, Action click)
        {
            var button = sheet.Use<Button>(template, x, y);
            button.GetComponentsInChildren<Label>()[0].Text = text;
            button.Click.AddListener(click);
        }
    }

    /// <summary>
    /// Both numbers wrap, so callers may pass one more than the last: age 3 + 1 gives 4 % 4 = 0,
    /// the first age again.
    /// </summary>
    private void Change(int kind, int age)
    {
        (_kind, _age) = (kind % _kinds.Length, age % Ages);
        _dragon.Show(_kinds[_kind], _age);
    }

    /// <summary>
    /// A stopped show never reaches its own Clear, so its effect is removed here. The body of the
    /// new routine runs only once it is started, so this Clear does not touch the new effect.
    /// </summary>
    private void Play(IEnumerator show)
    {
        StopAllRoutines();
        Clear();
        StartRoutine(show);
    }

    private void Clear()
    {
        _effect?.Destroy();
        _effect = null;
    }

    private IEnumerator LevelUp()
    {
        _effect = Templates.Get<AnimationPlayer>("LevelUpEffect").Instantiate(Transform, active: true).GameObject;
        yield return Leap();
        Clear();
    }

    private IEnumerator Leap()
    {
        _dragon.Cheer();
        yield return Motions.WaitForEvent(TrainEvent);
        yield return Motions.WaitForStateEnd(LevelUpState);
    }

    /// <summary>The dragon changes in the middle of it, if it looks different a training later.</summary>
    private IEnumerator Train()
    {
        _dragon.Cheer();
        yield return Motions.WaitForEvent(TrainEvent);
        var background = Templates.Get<RankUpBackground>("RankUpBackground").Instantiate(Transform, active: true);
        _effect = background.GameObject;
        yield return background.Play(_kinds[_kind].ClassType);
        // Kind and age are read only now: after a tap on Next dragon or Next age during the
        // background, the step goes on from that choice.
        Change(_kind, _age + 1);
        yield return Leap();
        Clear();
    }
}
