using System.Numerics;

namespace Kelvar.Engine;

/// <summary>What is seen of an object: a tinted thing that fills its rectangle and can catch the pointer.</summary>
public abstract partial class Graphic : Component
{
    private Color _tintFrom = Color.White;
    private Color _tint = Color.White;
    private double _tintStart;
    private float _tintTime;

    /// <summary>Tint and opacity; white leaves the graphic as it was drawn.</summary>
    [Authored]
    public virtual Color Color { get; set; } = Color.White;

    /// <summary>Whether it catches the pointer. What lies behind is then out of reach.</summary>
    [Authored]
    public bool CatchesPointer { get; set; } = true;

    /// <summary>Those that turn or bend what is drawn; none most of the time.</summary>
    internal List<ShapeModifier>? Modifiers { get; set; }

    /// <summary>How far it may paint beyond its rectangle, such as a glow or a shadow.</summary>
    public virtual float Overflow => 0;

    /// <summary>Draws into a space whose zero is the rectangle's upper left corner, with y downward and <c>Transform.Size</c> as its size.</summary>
    public abstract void Draw(Painter painter);

    /// <summary>To be called when the room that the content needs has changed, such as after a new text.</summary>
    protected void OnContentResized() => Transform.MarkSize();

    /// <summary>Whether a point of the object's own space belongs to it.</summary>
    public virtual bool Contains(Vector2 point) => Transform.Rect.Contains(point);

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
        _tint = tint;
        _tintTime = seconds;
        _tintStart = seconds > 0 ? FrameTime.RealtimeSinceStartup : 0;
    }
}
