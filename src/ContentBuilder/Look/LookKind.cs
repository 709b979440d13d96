namespace Kelvar.ContentBuilder.Look;

/// <summary>The data files that say how the program looks: styles of text, palettes and the like.</summary>
public sealed class LookKind : FileByFileKind
{
    public override string Folder => "look";

    protected override int Version => 2;

    protected override IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file)
    {
        file.Check(data => Engine.Look.Check(file.Name, data));
        yield return (file.Name, file.Bytes);
    }
}
