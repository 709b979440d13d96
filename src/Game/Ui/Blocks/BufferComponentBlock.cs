/*
 * Sets a spacer's height and keeps its width, without activating an object that is hidden.
 */
using System.Numerics;

namespace Kelvar;

/// <summary>Room between other blocks.</summary>
public sealed partial class BufferComponentBlock : ComponentBlockBase
{
    public void Show(float height) => Transform.SizeDelta = new Vector2(Transform.SizeDelta.X, height);

    public override void ResetState()
    {
    }
}
