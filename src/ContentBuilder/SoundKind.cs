using Kelvar.Engine;

namespace Kelvar.ContentBuilder;

/// <summary>Sounds and music: Ogg files, stored as they are. The scripts that make them lie beside them and stay behind.</summary>
public sealed class SoundKind : FileByFileKind
{
    private const string Scripts = "make/";

    public override string Folder => "sound";

    protected override int Version => 2;

    protected override IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file)
    {
        if (file.Name.StartsWith(Scripts, StringComparison.Ordinal))
        {
            return [];
        }

        try
        {
            return [(new SoundClip(file.Name, file.Bytes).Name, file.Bytes)];
        }
        catch (InvalidDataException)
        {
            throw new ContentException(file, "This is no Ogg Vorbis recording, so nobody would hear it. Convert it, and let its name end with .ogg.");
        }
    }
}
