using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What the device's display keeps for itself, such as a notch. All numbers are pixels.</summary>
public interface ILayoutHelperImpl
{
    int GetSafeInsetTop();

    int GetSafeInsetBottom();

    int GetSafeInsetLeft();

    int GetSafeInsetRight();

    bool HasLayoutSupport();

    bool DoesSupportDisplayCutout();

    bool DoesSupportInsetDownsampling();

    List<Rect> GetCutoutBoundingRects();

    Vector2 GetRealResolution();
}

/// <summary>A plain display. The engine fits the stage into any window, so the stage is the whole screen.</summary>
public sealed class LayoutHelperImplStub : ILayoutHelperImpl
{
    public int GetSafeInsetTop() => 0;

    public int GetSafeInsetBottom() => 0;

    public int GetSafeInsetLeft() => 0;

    public int GetSafeInsetRight() => 0;

    public bool HasLayoutSupport() => true;

    public bool DoesSupportDisplayCutout() => false;

    public bool DoesSupportInsetDownsampling() => false;

    public List<Rect> GetCutoutBoundingRects() => [];

    public Vector2 GetRealResolution() => StageSpace.Size;
}
