namespace Kelvar.Engine;

internal enum Axis
{
    Horizontal,
    Vertical,
}

/// <summary>The room that something needs along one axis.</summary>
internal readonly record struct LayoutSize(float Min, float Preferred, float Flexible)
{
    public static LayoutSize Fixed(float size) => new(size, size, 0);
}
