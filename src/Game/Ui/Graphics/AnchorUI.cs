using System.Numerics;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Keeps a part of the interface over something in the world. Its owner tells it each frame where that is.</summary>
public sealed partial class AnchorUI : Component
{
    private readonly AnchorStatus _anchor = new();

    /// <param name="targetNode">What is followed.</param>
    /// <param name="explorationUi">Holds the canvas in whose units it is sized; none takes the canvas around it.</param>
    public void Initialize(RectTransform targetNode, Component? explorationUi)
    {
        _anchor.MainCamera = ApplicationFacade.GetManager<CanvasManager>().CurrentCamera;
        _anchor.RectComponent = Transform;
        _anchor.NodeToFollow = targetNode;
        _anchor.CanvasScalerTransform = (explorationUi == null ? GetComponentInParent<Canvas>() : explorationUi.GetComponentInChildren<Canvas>())?.Transform;
    }

    /// <summary>Takes the size that an object of the world has on the screen; none while the camera doesn't see it.</summary>
    public void UpdateSize(RectTransform referenceMesh) =>
        Transform.SizeDelta = _anchor.MainCamera is { IsAlive: true } camera && SceneUtils.IsVisibleFrom(referenceMesh, camera)
            ? SceneUtils.GetBoundsRect(referenceMesh, camera, _anchor.CanvasScalerTransform).Size
            : Vector2.Zero;

    /// <param name="viewportPoint">From 0, 0 at the lower left to 1, 1.</param>
    public void UpdatePosition(Vector2 viewportPoint)
    {
        const float tolerance = 1e-6f;
        if (Vector2.Distance(viewportPoint, _anchor.LastViewportPoint) > tolerance)
        {
            Transform.AnchorMin = Transform.AnchorMax = _anchor.LastViewportPoint = viewportPoint;
        }
    }
}

/// <summary>What an <see cref="AnchorUI"/> follows, and where it stands.</summary>
public sealed class AnchorStatus
{
    public RectTransform? RectComponent { get; set; }

    public RectTransform? NodeToFollow { get; set; }

    public RectTransform? CanvasScalerTransform { get; set; }

    public Vector2 LastViewportPoint { get; set; }

    public Camera? MainCamera { get; set; }
}
