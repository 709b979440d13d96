using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// Turns what lies below it round, when a track of "side" or <see cref="Face"/> asks for it. Its object is for that alone, since it sets
/// place, scale and rotation.
/// </summary>
public sealed partial class SidedFigure : Component, IAnimated
{
    private const float Seconds = 0.34f;

    /// <summary>How the figure is drawn.</summary>
    [Authored] private bool _looksLeft;

    /// <summary>Of the figure, which hops by a share of it.</summary>
    [Authored] private float _height = 100;

    private float _side = 1;
    private float _wanted = 1;

    public AnimatedValue? FindValue(string part, string property, IReadOnlyList<string> choices) => (part, property) is ("", "side") ? new Side(this) : null;

    /// <summary>Nobody watches it turn while it is hidden.</summary>
    public void Face(bool left)
    {
        _wanted = left == _looksLeft ? 1 : -1;
        if (!GameObject.ActiveInHierarchy)
        {
            Show(_wanted);
        }
    }

    protected override void OnFrame()
    {
        if (_side != _wanted)
        {
            var step = 2 * FrameTime.DeltaTime / Seconds;
            Show(_side + Math.Clamp(_wanted - _side, -step, step));
        }
    }

    private void Show(float side)
    {
        _side = side;
        var turn = new Turn(side);
        Transform.LocalScale = new Vector3(turn.Stretch * new Vector2(turn.IsTurned ? -1 : 1, 1), 1);
        Transform.LocalEulerAngles = new Vector3(0, 0, turn.IsTurned == _looksLeft ? turn.Rearing : -turn.Rearing);
        Transform.AnchoredPosition = new Vector2(0, turn.Rise * _height);
    }

    private sealed class Side(SidedFigure figure) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(figure._side);
            set
            {
                figure._wanted = value.X;
                figure.Show(value.X);
            }
        }
    }
}
