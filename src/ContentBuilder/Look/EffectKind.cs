/*
 * Puts each effect file into the bundle with its bytes unchanged, after Check has run
 * EffectLibrary.Read on its data.
 */
using Kelvar.Engine;

namespace Kelvar.ContentBuilder.Look;

/// <summary>Particle effects.</summary>
public sealed class EffectKind : FileByFileKind
{
    public override string Folder => "effects";

    protected override int Version => 2;

    protected override IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file)
    {
        file.Check(data => EffectLibrary.Read(data));
        yield return (file.Name, file.Bytes);
    }
}
