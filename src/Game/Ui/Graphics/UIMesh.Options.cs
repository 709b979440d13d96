using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

public sealed partial class UIMesh
{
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
