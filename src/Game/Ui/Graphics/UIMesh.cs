using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Shows a body of triangles in the interface, turned and fitted into its rectangle.</summary>
public sealed partial class UIMesh : MeshGraphic
{
    [Authored]
    public Mesh? Mesh
    {
        get;
        set
        {
            field = value;
            RebuildMesh();
        }
    }

    [Authored]
    public MeshOptions Options { get; set; } = new();

    [Authored]
    public PerspectiveOptions Perspective { get; set; } = new();

    public override Sprite? MainTexture => Material?.GetTexture(Material.MainTexture);

    /// <summary>The corners of the mesh about the middle of a rectangle of that size. Their depth begins at 0.</summary>
    public static List<UIVertex> ToVertexList(
        Mesh mesh, Color color, MeshOptions options, PerspectiveOptions perspective, Vector2 size, List<UIVertex>? vertices = null)
    {
        (vertices ??= []).Clear();
        var (turn, center) = (Angles.ToRotation(options.Rotation), options.PivotMode == Pivot.Center ? mesh.Center : Vector3.Zero);
        var extent = Vector3.Zero;
        for (var i = 0; i < mesh.Positions.Count; i++)
        {
            var turned = Vector3.Transform(mesh.Positions[i] - center, turn);
            extent = Vector3.Max(extent, Vector3.Abs(turned) * 2);
            vertices.Add(new UIVertex(turned, options.UseVertexColors ? mesh.Colors.ElementAtOrDefault(i) : color, mesh.Uv.ElementAtOrDefault(i)));
        }

        var (room, scale) = Fit(extent, size, options);
        scale *= new Vector3(perspective.Growth, perspective.Growth, 1);
        for (var i = 0; i < vertices.Count; i++)
        {
            vertices[i] = vertices[i] with { Position = (vertices[i].Position * scale) + new Vector3(0, 0, room.Z / 2) };
        }

        return vertices;
    }

    /// <summary>To be called after the options or the mesh's lists were changed.</summary>
    public void RebuildMesh() => SetVerticesDirty();

    protected override void OnPopulateMesh(List<UIVertex> vertices, List<int> indices)
    {
        if (Mesh != null)
        {
            ToVertexList(Mesh, Color, Options, Perspective, Transform.Size, vertices);
            indices.AddRange(Mesh.Triangles);
        }
    }

    /// <summary>The box that the mesh is given, and how much it must grow to fill it. Where it is flat, it stays so.</summary>
    private static (Vector3 Room, Vector3 Scale) Fit(Vector3 extent, Vector2 size, MeshOptions options)
    {
        var room = new Vector3(size, options.ZScaleMode switch { ZScaleMode.UseX => size.X, ZScaleMode.UseY => size.Y, _ => (size.X + size.Y) / 2 });
        if (options.PreserveAspect && MathF.Max(extent.X, extent.Y) is > 0 and var longest)
        {
            room = new Vector3(longest * MathF.Min(size.X / extent.X, size.Y / extent.Y));
            extent = new Vector3(longest);
        }

        return (room, new Vector3(Share(room.X, extent.X), Share(room.Y, extent.Y), Share(room.Z, extent.Z)));

        static float Share(float room, float extent) => extent > 1e-6f ? room / extent : 0;
    }

    /// <summary>What the mesh is turned about.</summary>
    public enum Pivot
    {
        Mesh = 0,
        Center = 1,
    }

    /// <summary>Which side of the rectangle gives the depth.</summary>
    public enum ZScaleMode
    {
        UseX = 0,
        UseY = 1,
        UseAverage = 2,
    }

    /// <summary>How the mesh stands in its rectangle.</summary>
    public sealed partial class MeshOptions
    {
        /// <summary>Whether it has its own colours; otherwise it takes the graphic's.</summary>
        [Authored]
        public bool UseVertexColors { get; set; }

        [Authored]
        public Pivot PivotMode { get; set; }

        [Authored]
        public ZScaleMode ZScaleMode { get; set; } = ZScaleMode.UseAverage;

        /// <summary>Degrees about each axis.</summary>
        [Authored]
        public Vector3 Rotation { get; set; }

        [Authored]
        public bool PreserveAspect { get; set; } = true;
    }

    /// <summary>Makes the mesh as large as an angle of sight would; what is farther away gets no smaller.</summary>
    public sealed partial class PerspectiveOptions
    {
        [Authored]
        public bool Enabled { get; set; }

        /// <summary>Degrees.</summary>
        [Authored]
        public float Fov { get; set; } = 60;

        internal float Growth => Enabled ? 1 / MathF.Tan(float.DegreesToRadians(Fov) / 2) : 1;
    }
}
