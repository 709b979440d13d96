/*
 * Collects lines of generated text, each indented by four spaces per open block and ended by a
 * bare line feed.
 */
using System.Text;

namespace Kelvar.Generators
{
    /// <summary>Source text under construction, indented by its open blocks.</summary>
    internal sealed class Code
    {
        private readonly StringBuilder _text = new();
        private int _depth;

        public void Line(string line) => _text.Append(' ', _depth * 4).Append(line).Append('\n');

        public void Open(string line)
        {
            Line(line);
            Line("{");
            _depth++;
        }

        public void Close(string after = "")
        {
            // Steps back first, so that the brace lines up with the line given to Open.
            _depth--;
            Line("}" + after);
        }

        public override string ToString() => _text.ToString();
    }
}
