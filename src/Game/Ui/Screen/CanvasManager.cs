using System.Numerics;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Keeps the content of all canvases inside the safe area of the display, and knows the camera through which the world is seen:
/// that of the active scene if it has one, else that of the interface. Scaling is the engine's, which fits the stage into any window.
/// </summary>
public sealed class CanvasManager : IManager
{
    /// <summary>Height over width of the stage. A thinner screen is filled by its width, a wider one by its height.</summary>
    public const float ThinnestRatio = 1.7777778f;

    public static readonly Vector2 GameResolution = StageSpace.Size;

    /// <summary>Share of the display's height that is left free beside a notch.</summary>
    private const float MarginShare = 0.01f;

    private readonly List<ManagedCanvas> _canvases = [];
    private readonly ILayoutHelperImpl _layoutHelperImpl;
    private Camera? _canvasCamera;
    private Camera? _overrideCamera;
    private Vector2 _anchorMin;
    private Vector2 _anchorMax;

    public CanvasManager() : this(new LayoutHelperImplStub())
    {
    }

    public CanvasManager(ILayoutHelperImpl layoutHelper)
    {
        _layoutHelperImpl = layoutHelper;
        UpdateAnchors();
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
        SetCameraOnCanvas(toRegister);
    }

    public void UnregisterCanvas(ManagedCanvas toUnregister) => _canvases.Remove(toUnregister);

    /// <summary>Sets the camera of the interface.</summary>
    public void SetCamera(Camera newCamera)
    {
        _canvasCamera = newCamera;
        UpdateCanvasCameras();
    }

    /// <summary>Makes a scene's camera the one to look through. The interface's own rests meanwhile.</summary>
    public void SetOverrideCamera(Camera? newOverride)
    {
        if (newOverride == _overrideCamera)
        {
            return;
        }

        _overrideCamera = newOverride;
        if (_canvasCamera.IsAlive)
        {
            _canvasCamera.Enabled = newOverride is null;
        }

        UpdateCanvasCameras();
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
    public Vector2 FixViewportValue(Vector2 normalized) => (normalized - _anchorMin) / (_anchorMax - _anchorMin);

    /// <summary>Pixels.</summary>
    public int GetTopSafeArea() => _layoutHelperImpl.GetSafeInsetTop();

    /// <summary>Pixels of the display for one unit of the interface.</summary>
    public float GetRatio()
    {
        var display = _layoutHelperImpl.GetRealResolution();
        return display.Y / display.X > ThinnestRatio ? display.X / GameResolution.X : display.Y / GameResolution.Y;
    }

    /// <summary>Reads the safe area anew. Canvases follow at the next change of camera.</summary>
    public void UpdateAnchors()
    {
        var height = _layoutHelperImpl.GetRealResolution().Y;
        var margin = MathF.Round(height * MarginShare, MidpointRounding.ToEven);
        _anchorMin = new Vector2(0, ShareOf(_layoutHelperImpl.GetSafeInsetBottom()));
        _anchorMax = new Vector2(1, 1 - ShareOf(_layoutHelperImpl.GetSafeInsetTop()));

        float ShareOf(int inset) => inset == 0 ? 0 : (inset + margin) / height;
    }

    /// <summary>Lets the content of a canvas fill exactly the safe area.</summary>
    public void SetupIPhoneX(ManagedCanvas canvas)
    {
        if (canvas.IPhoneXRoot is { IsAlive: true } root)
        {
            (root.AnchorMin, root.AnchorMax) = (_anchorMin, _anchorMax);
            root.SizeDelta = Vector2.Zero;
        }
    }

    private void UpdateCanvasCameras() => _canvases.ForEach(SetCameraOnCanvas);

    /// <summary>What stands in a scene is no part of the screen.</summary>
    private void SetCameraOnCanvas(ManagedCanvas canvas)
    {
        if (canvas.GetComponent<Canvas>() is not { InWorld: true })
        {
            SetupIPhoneX(canvas);
        }
    }
}
