using System.Xml;
using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>A mistake at one place of a template. The reader goes on behind it, to find them all.</summary>
public sealed class TemplateFault(XObject place, string what) : Exception(what)
{
    public int Line { get; } = ((IXmlLineInfo)place).LineNumber;
}
