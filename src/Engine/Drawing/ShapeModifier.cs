using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Turns or bends what the graphic beside it draws. Its rectangle, and with it layout and touch, stay as they are.</summary>
public abstract class ShapeModifier : Component
{
    private Graphic? _graphic;

    /// <summary>From what is drawn to what is seen, for a rectangle of that size. Zero is its upper left corner, y runs down.</summary>
    public abstract SKMatrix GetMatrix(SKSize size);

    protected override void OnEnabled()
    {
        _graphic = GetComponent<Graphic>() ?? throw new InvalidOperationException($"{this} stands beside nothing that is drawn.");
        (_graphic.Modifiers ??= []).Add(this);
    }

    protected override void OnDisabled() => _graphic?.Modifiers?.Remove(this);
}
