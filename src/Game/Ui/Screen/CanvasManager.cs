using System.Numerics;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Keeps the content of all canvases inside the safe area of the display, and knows the camera through which the world is seen:
/// that of the active scene if it has one, else that of the interface.
/// </summary>
public sealed class CanvasManager(ILayoutHelperImpl layoutHelper) : IManager
{
    /// <summary>Share of the display's height that is left free beside a notch.</summary>
    private const float MarginShare = 0.01f;

    private readonly List<ManagedCanvas> _canvases = [];
    private readonly (Vector2 Min, Vector2 Max) _safeArea = FindSafeArea(layoutHelper);
    private Camera? _canvasCamera;
    private Camera? _overrideCamera;

    public CanvasManager() : this(new LayoutHelperImplStub())
    {
    }

    /// <summary>A scene that went away without a word takes its camera with it.</summary>
    public Camera? CurrentCamera => _overrideCamera.IsAlive ? _overrideCamera : _canvasCamera;

    public void Update()
    {
        if (_overrideCamera is not null && !_overrideCamera.IsAlive)
        {
            SetOverrideCamera(null);
        }
    }

    public void Dispose()
    {
    }

    public void RegisterCanvas(ManagedCanvas toRegister)
    {
        _canvases.Add(toRegister);
        if (toRegister.IPhoneXRoot is { } root)
        {
            (root.AnchorMin, root.AnchorMax) = _safeArea;
            root.SizeDelta = Vector2.Zero;
        }
    }

    public void UnregisterCanvas(ManagedCanvas toUnregister) => _canvases.Remove(toUnregister);

    /// <summary>Sets the camera of the interface.</summary>
    public void SetCamera(Camera newCamera) => _canvasCamera = newCamera;

    /// <summary>Makes a scene's camera the one to look through. The interface's own rests meanwhile.</summary>
    public void SetOverrideCamera(Camera? newOverride)
    {
        _overrideCamera = newOverride;
        if (_canvasCamera.IsAlive)
        {
            _canvasCamera.Enabled = newOverride is null;
        }
    }

    /// <summary>Gives the view back, unless another scene has taken it over already.</summary>
    public void UnsetOverrideCamera(Camera toUnset)
    {
        if (_overrideCamera == toUnset)
        {
            SetOverrideCamera(null);
        }
    }

    /// <summary>Maps a point of the screen, as shares of its size, to shares of the safe area.</summary>
    public Vector2 FixViewportValue(Vector2 normalized) => (normalized - _safeArea.Min) / (_safeArea.Max - _safeArea.Min);

    private static (Vector2 Min, Vector2 Max) FindSafeArea(ILayoutHelperImpl helper)
    {
        var height = helper.GetRealResolution().Y;
        var margin = MathF.Round(height * MarginShare, MidpointRounding.ToEven);
        return (new Vector2(0, ShareOf(helper.GetSafeInsetBottom())), new Vector2(1, 1 - ShareOf(helper.GetSafeInsetTop())));

        float ShareOf(int inset) => inset == 0 ? 0 : (inset + margin) / height;
    }
}
