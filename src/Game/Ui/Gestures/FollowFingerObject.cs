using System.Collections;
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Shows something of the scene under the finger, always as far from the camera.</summary>
public sealed partial class FollowFingerObject : Component
{
    [Authored] private GameObject _template;
    [Authored] private Camera _camera;

    /// <summary>World units in front of the camera.</summary>
    [Authored] private float _distance = 15;

    public GameObject? activeObject { get; private set; }

    /// <summary>Shows a new one in the middle of the screen.</summary>
    public void Show()
    {
        activeObject = _template.Instantiate(Transform, active: true);
        UpdatePosition(Vector2.Zero);
    }

    /// <param name="screenPosition">In stage units about the middle, as the pointer tells it.</param>
    public void UpdatePosition(Vector2 screenPosition) => activeObject?.Transform.Position = PointAt(screenPosition);

    /// <summary>Lets it go at once, and removes it after some seconds.</summary>
    public void Hide(float delay)
    {
        if (activeObject is { } old)
        {
            activeObject = null;
            if (delay > 0)
            {
                StartRoutine(DestroyLater(old, delay));
            }
            else
            {
                old.Destroy();
            }
        }
    }

    public bool ObjectIsAt(Vector2 screenPosition)
    {
        if (activeObject?.GetComponent<Graphic>() is not { } graphic)
        {
            return false;
        }

        var local = activeObject.Transform.InverseTransformPoint(PointAt(screenPosition));
        return graphic.Contains(new Vector2(local.X, local.Y));
    }

    private Vector3 PointAt(Vector2 screenPosition) =>
        _camera.ViewportToWorld(new Vector3((screenPosition / StageSpace.Size) + new Vector2(0.5f), _distance));

    private static IEnumerator DestroyLater(GameObject old, float delay)
    {
        yield return new WaitForSeconds(delay);
        old.Destroy();
    }
}
