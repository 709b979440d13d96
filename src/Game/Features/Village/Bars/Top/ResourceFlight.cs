/*
 * Sends seven copies of a resource's icon from one world position to another in a staggered burst.
 * Fly converts both positions to this component's space, starts a Move routine for each piece and
 * hands back the first routine, so that a caller can wait for the first arrival. Move borrows a
 * Picture through Take and puts it into _idle when it is done, where later flights find it.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Shows resources on their way to their counter.</summary>
public sealed partial class ResourceFlight : Component
{
    private const int Pieces = 7;
    private const float Duration = 0.7f;
    /// <summary>
    /// Piece i sets off i * 0.05 s late, so the last one, i = 6, waits 0.3 s and lands about 1 s
    /// after the launch.
    /// </summary>
    private const float Delay = 0.05f;
    private const float Spread = 110;
    private const float Size = 64;

    private readonly List<Picture> _idle = [];

    /// <summary>Both places are in the world.</summary>
    /// <returns>The flight of the first piece.</returns>
    public Routine Fly(ResourceType type, Vector3 from, Vector3 to)
    {
        var art = AssetDatabase.ResourceIcons.GetIcon(type)?.Icon;
        var (start, end) = (Transform.InverseTransformPoint(from).AsVector2(), Transform.InverseTransformPoint(to).AsVector2());
        var pieces = Enumerable.Range(0, Pieces).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / Pieces);
            return StartRoutine(Move(art, start, start + (new Vector2(cos, sin) * Spread), end, i * Delay));
        });
        // Select is lazy: ToList is what starts all seven routines, and indexing the query alone
        // would start just the first.
        return pieces.ToList()[0];
    }

    /// <summary>Bursts out of the building first, and then falls into the bar faster and faster.</summary>
    private IEnumerator Move(Sprite? art, Vector2 start, Vector2 over, Vector2 end, float delay)
    {
        var piece = Take(art);
        // Time starts below zero and t is clamped, so a piece rests at start until its delay is
        // over.
        for (var time = -delay; time < Duration; time += FrameTime.DeltaTime)
        {
            var t = Math.Clamp(time / Duration, 0, 1);
            var burst = Vector2.Lerp(start, over, Easing.Apply(Ease.Out, MathF.Min(t * 2, 1)));
            piece.Transform.AnchoredPosition = Vector2.Lerp(burst, end, Easing.Apply(Ease.In, t));
            piece.Transform.LocalScale = new Vector3(new Vector2(1 - (0.4f * t)), 1);
            yield return null;
        }

        piece.GameObject.Active = false;
        _idle.Add(piece);
    }

    private Picture Take(Sprite? art)
    {
        Picture piece;
        if (_idle.Count > 0)
        {
            piece = _idle[^1];
            _idle.RemoveAt(_idle.Count - 1);
            piece.GameObject.Active = true;
        }
        else
        {
            piece = new GameObject("piece", Transform).AddComponent<Picture>();
            piece.CatchesPointer = false;
            piece.KeepsShape = true;
            piece.Transform.SizeDelta = new Vector2(Size, Size);
        }

        // Set on both paths, since a reused piece still carries the icon of its last flight.
        piece.Art = art;
        return piece;
    }
}
