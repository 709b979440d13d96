using System.Numerics;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery;

/// <summary>Turns the mesh beside it round and round.</summary>
internal sealed partial class SampleSpin : Component
{
    protected override void OnFrame()
    {
        var mesh = GetComponent<UIMesh>()!;
        mesh.Options.Rotation = new Vector3(-25, (float)(FrameTime.GameTime * 70 % 360), 20);
        mesh.RebuildMesh();
    }
}
