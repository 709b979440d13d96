namespace Kelvar.Engine;

public abstract partial class Graphic
{
    private Color _tintFrom = Color.White;
    private Color _tint = Color.White;
    private double _tintStart;
    private float _tintTime;

    /// <summary>The colour to draw with: its own, multiplied by what its widget lays over it at the moment.</summary>
    public Color DrawnColor => Color * Tint;

    /// <summary>What a widget lays over the colour to show its state, such as "pressed".</summary>
    public Color Tint
    {
        get
        {
            var share = _tintTime <= 0 ? 1 : (float)((FrameTime.RealtimeSinceStartup - _tintStart) / _tintTime);
            return share >= 1 ? _tint : Color.Lerp(_tintFrom, _tint, share);
        }
    }

    /// <summary>Changes the tint over some seconds of real time.</summary>
    public void FadeTint(Color tint, float seconds)
    {
        _tintFrom = Tint;
        (_tint, _tintTime, _tintStart) = (tint, seconds, seconds > 0 ? FrameTime.RealtimeSinceStartup : 0);
    }
}
