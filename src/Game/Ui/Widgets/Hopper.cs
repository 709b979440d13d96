using System.Collections;
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Something in the scenery that looks as if it could be touched. It leads nowhere, but it hops.</summary>
public sealed partial class Hopper : Button
{
    private const float Seconds = 0.5f;
    private const int Hops = 2;

    /// <summary>Of the first hop, as a share of its own height. What is heavy or afloat barely leaves its place.</summary>
    [Authored] private float _height = 0.4f;

    private bool _isHopping;

    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        if (!_isHopping)
        {
            StartRoutine(Hop());
        }
    }

    private IEnumerator Hop()
    {
        var ground = Transform.AnchoredPosition;
        _isHopping = true;
        try
        {
            for (var progress = 0f; progress < 1; progress += FrameTime.DeltaTime / Seconds)
            {
                var height = _height * Transform.Size.Y * (1 - (progress * 0.7f)) * MathF.Abs(MathF.Sin(progress * Hops * MathF.PI));
                Transform.AnchoredPosition = ground + new Vector2(0, height);
                yield return null;
            }
        }
        finally
        {
            Transform.AnchoredPosition = ground;
            _isHopping = false;
        }
    }
}
