using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lets an object grow or shrink as the main camera rises above the height that it had at the start.</summary>
public sealed partial class ScaleByCamera : Component
{
    private Camera? _camera;
    private float _baseScale;
    private float _baseHeight;

    /// <summary>Whether it grows; otherwise it shrinks until it is gone.</summary>
    [Authored]
    public bool ScaleDirection { get; set; } = true;

    [Authored]
    public float ScaleFactor { get; set; } = 1;

    /// <summary>Whether it is gone as soon as it is smaller than <see cref="HideUnderScale"/>.</summary>
    [Authored]
    public bool HideObject { get; set; }

    [Authored]
    public float HideUnderScale { get; set; } = 0.1f;

    /// <summary>By now the camera runs, also one that comes later in the same scene.</summary>
    protected override void OnStart()
    {
        _camera = Camera.Main;
        (_baseScale, _baseHeight) = (Transform.LocalScale.X, _camera?.Transform.Position.Y ?? 0);
    }

    protected override void OnFrame()
    {
        if (_camera.IsAlive && _baseHeight != 0)
        {
            var height = _camera.Transform.Position.Y / _baseHeight;
            Transform.LocalScale = new Vector3(ScaleDirection ? height * _baseScale * ScaleFactor : Shrink(height));
        }
    }

    private float Shrink(float height)
    {
        var scale = _baseScale + ((1 - height) * _baseScale * ScaleFactor);
        var isSeen = scale > 0 && !(HideObject && scale < HideUnderScale);
        for (var i = 0; i < Transform.Children.Count; i++)
        {
            Transform.Children[i].GameObject.Active = isSeen;
        }

        return isSeen ? scale : 0;
    }
}
