using System.Numerics;

namespace Kelvar.Engine;

/// <summary>What is seen of an object: a tinted thing that fills its rectangle and can catch the pointer.</summary>
public abstract partial class Graphic : Component
{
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
}
