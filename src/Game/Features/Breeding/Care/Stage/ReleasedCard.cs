using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The card of a released dragon: it comes into the fan, and leaves as a light that flies to the pupil. A sheep trots home.</summary>
public sealed partial class ReleasedCard : Component
{
    private const float WidestPitch = 176;
    private const float FanWidth = 760;
    private const float Radius = 1000;

    /// <summary>How far above the middle of the fan the lights meet.</summary>
    private const float PupilHeight = 720;

    [Authored] private RectTransform _lean;
    [Authored] private RectTransform _slot;
    [Authored] private RectTransform _way;
    [Authored] private Picture _wisp;
    [Authored] private DragonFigure _sheep;

    [Authored, AnimationNeeds(States = ["come", "go"])]
    private AnimationPlayer _animation;

    private DragonCardUI? _card;

    public void Come(DragonData kind, int index, int count)
    {
        var x = (index - ((count - 1) / 2f)) * Math.Min(WidestPitch, FanWidth / Math.Max(count - 1, 1));
        Transform.AnchoredPosition = new Vector2(x, -x * x / (2 * Radius));
        _lean.LocalEulerAngles = new Vector3(0, 0, -float.RadiansToDegrees(x / Radius));
        _way.LocalEulerAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(x, PupilHeight)));
        _wisp.Color = Swatches.DragonClasses.GetTrail(kind.ClassType);
        _card = CardAnchors.Fill(_slot);
        _card.ShowDragonBasics(kind);
        if (kind.Species == DragonSpecies.Sheep)
        {
            _sheep.Show(kind, tier: 0);
        }

        _animation.Play("come");
    }

    public void Go() => _animation.Play("go");

    public void Discard()
    {
        DragonCardPool.GiveBack(ref _card);
        GameObject.Destroy();
    }
}
