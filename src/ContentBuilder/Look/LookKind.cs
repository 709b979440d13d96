using System.Text.Json;

namespace Kelvar.ContentBuilder.Look;

/// <summary>The data files that say how the program looks: styles of text, palettes and the like.</summary>
public sealed class LookKind : FileByFileKind
{
    public override string Folder => "look";

    protected override int Version => 1;

    protected override IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file)
    {
        try
        {
            Engine.Look.Check(file.Name, file.Bytes);
        }
        catch (JsonException mistake)
        {
            throw new ContentException(file, mistake.Message, (int)(mistake.LineNumber ?? 0) + 1);
        }

        yield return (file.Name, file.Bytes);
    }
}
