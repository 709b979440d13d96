namespace Kelvar.ContentBuilder;

/// <summary>Sounds and music: Ogg files, stored as they are. The scripts that make them lie beside them and stay behind.</summary>
public sealed class SoundKind : FileByFileKind
{
    public override string Folder => "sound";

    protected override int Version => 1;

    protected override IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file) =>
        file.Extension == ".ogg" ? [(file.Name, file.Bytes)] : [];
}
