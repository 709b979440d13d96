using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>A corner of a triangle.</summary>
/// <param name="Position">In the object's own space; z leads away from the viewer.</param>
/// <param name="Color">Multiplied by the drawing.</param>
/// <param name="Uv">The place in the drawing, as shares of it from the lower left.</param>
public readonly record struct UIVertex(Vector3 Position, Color Color, Vector2 Uv);

/// <summary>A graphic that is made of triangles. They are asked for anew when its rectangle or colour has changed, and drawn far to near.</summary>
public abstract partial class MeshGraphic : Graphic
{
    private readonly List<UIVertex> _vertices = [];
    private readonly List<int> _indices = [];
    private (Rect Rect, Color Color, Sprite? Texture)? _madeFor;
    private SKVertices? _triangles;

    [Authored]
    public Material? Material { get; set; }

    /// <summary>What lies on the triangles; none leaves them in their colours.</summary>
    public abstract Sprite? MainTexture { get; }

    /// <summary>To be called when something else has changed that the triangles depend on.</summary>
    public void SetVerticesDirty() => _madeFor = null;

    public override void Draw(Painter painter)
    {
        if (_madeFor != (Transform.Rect, Color, MainTexture))
        {
            _madeFor = (Transform.Rect, Color, MainTexture);
            _triangles?.Dispose();
            _triangles = MakeTriangles();
        }

        if (_triangles is not null)
        {
            painter.Draw(_triangles, MainTexture, Tint, Material);
        }
    }

    /// <summary>Fills the empty lists; each three indices are a triangle.</summary>
    protected abstract void OnPopulateMesh(List<UIVertex> vertices, List<int> indices);

    protected override void OnDestroyed() => _triangles?.Dispose();

    private SKVertices? MakeTriangles()
    {
        _vertices.Clear();
        _indices.Clear();
        OnPopulateMesh(_vertices, _indices);
        var (rect, size) = (Transform.Rect, MainTexture?.Size ?? Vector2.One);
        var corners = _indices.Select(index => _vertices[index]).Chunk(3)
            .OrderByDescending(static triangle => triangle.Sum(static corner => corner.Position.Z))
            .SelectMany(static triangle => triangle).ToList();
        return corners.Count == 0 ? null : SKVertices.CreateCopy(
            SKVertexMode.Triangles,
            [.. corners.Select(corner => new SKPoint(corner.Position.X - rect.Min.X, rect.Max.Y - corner.Position.Y))],
            [.. corners.Select(corner => new SKPoint(corner.Uv.X * size.X, (1 - corner.Uv.Y) * size.Y))],
            [.. corners.Select(static corner => (SKColor)corner.Color.ToSkia())]);
    }
}
