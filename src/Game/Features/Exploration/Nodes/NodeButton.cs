using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A button of the interface that stands over a place of the chapter's scene.</summary>
public sealed partial class NodeButton : Component
{
    [Authored]
    public Button Button { get; set; }

    /// <summary>From 0, 0 at the lower left to 1, 1.</summary>
    public Vector2 ViewportPoint { get; private set; }

    /// <summary>Buttons are only seen while the camera rests, so the place within the scene is that on the screen.</summary>
    public void Initialize(RectTransform nodeToFollow)
    {
        ViewportPoint = (nodeToFollow.AnchoredPosition / StageSpace.Size) + new Vector2(0.5f);
        Transform.AnchorMin = Transform.AnchorMax = ViewportPoint;
    }
}
