using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Sets a trigger of an animation again and again, after waits of chance.</summary>
/// <param name="interval">The least and the most seconds between two.</param>
public sealed class AnimationTicker(Animator animator, string param, Vector2 interval)
{
    private float _timeLeft = Draw(interval);

    public void Tick()
    {
        _timeLeft -= FrameTime.DeltaTime;
        if (_timeLeft <= 0)
        {
            _timeLeft = Draw(interval);
            animator.SetTrigger(param);
        }
    }

    private static float Draw(Vector2 interval) => float.Lerp(interval.X, interval.Y, Chance.Dice.NextSingle());
}
