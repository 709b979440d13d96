namespace Kelvar.ContentBuilder.Look;

/// <summary>Fonts: web font files, unpacked so that every system can read them.</summary>
public sealed class FontKind : FileByFileKind
{
    public override string Folder => "fonts";

    protected override int Version => 1;

    protected override IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file) => file.Extension switch
    {
        ".txt" => [],
        ".ttf" or ".otf" => [(file.Name, file.Bytes)],
        ".woff" => [(file.Name, WebFont.Unpack(file))],
        _ => throw new ContentException(file, "Only .woff, .ttf and .otf fonts and their licences belong below content/fonts."),
    };
}
