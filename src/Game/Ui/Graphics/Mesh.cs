using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A small body of triangles.</summary>
public sealed partial class Mesh
{
    [Authored]
    public List<Vector3> Positions { get; set; } = [];

    /// <summary>One for each position, or none at all.</summary>
    [Authored]
    public List<Color> Colors { get; set; } = [];

    /// <summary>Places in the material's drawing; one for each position, or none at all.</summary>
    [Authored]
    public List<Vector2> Uv { get; set; } = [];

    /// <summary>Each three indices of positions are a triangle.</summary>
    [Authored]
    public List<int> Triangles { get; set; } = [];

    /// <summary>The middle of the box around it.</summary>
    public Vector3 Center => Positions.Count == 0 ? Vector3.Zero : (Positions.Aggregate(Vector3.Min) + Positions.Aggregate(Vector3.Max)) / 2;
}
