using System.Xml;
using System.Xml.Linq;

namespace Kelvar.ContentBuilder;

/// <summary>Templates of objects. The build sees to it that they are XML; what they say is checked where the components are known.</summary>
public sealed class TemplateKind : FileByFileKind
{
    public override string Folder => "templates";

    protected override int Version => 1;

    protected override IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file)
    {
        try
        {
            XDocument.Parse(file.Text);
        }
        catch (XmlException mistake)
        {
            throw new ContentException(file, mistake.Message, mistake.LineNumber);
        }

        yield return (file.Name, file.Bytes);
    }
}
