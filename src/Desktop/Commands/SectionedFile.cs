using Kelvar.ContentBuilder;
using YamlDotNet.Core;

namespace Kelvar.Desktop.Commands;

/// <summary>A file of the services. A mistake in one of its sections doesn't hide those in the others.</summary>
internal sealed class SectionedFile(string path)
{
    private readonly string _text = File.ReadAllText(path);

    public string Name => Path.GetFileNameWithoutExtension(path);

    public SourceFile Source => new(path, Name);

    /// <summary>All that can be read of the files in a folder.</summary>
    /// <param name="read">Is handed the name and the text of a file.</param>
    public static Dictionary<SectionedFile, T> ReadAll<T>(string folder, Func<string, TextReader, T> read, List<string> mistakes) where T : class
    {
        var contents = new Dictionary<SectionedFile, T>();
        foreach (var path in Directory.EnumerateFiles(folder).Order(StringComparer.Ordinal))
        {
            var file = new SectionedFile(path);
            if (Path.GetExtension(path) != ".yaml")
            {
                mistakes.Add(file.Tell("Nobody reads this file. Let its name end with .yaml."));
            }
            else if (file.Read(read, mistakes) is { } content)
            {
                contents.Add(file, content);
            }
        }

        return contents;
    }

    /// <summary>Adds the place to a mistake: where the name or number stands that it speaks of.</summary>
    public string Tell(string mistake) => $"{path}({SpokenOf.FindBest(_text, mistake).Line}): {mistake}";

    /// <summary>Reads the file again and again, each time without the section that stood in the way.</summary>
    private T? Read<T>(Func<string, TextReader, T> read, List<string> mistakes) where T : class
    {
        var lines = _text.Split('\n');
        for (var isFirst = true; ; isFirst = false)
        {
            try
            {
                return read(Name, new StringReader(string.Join('\n', lines)));
            }
            catch (YamlException mistake)
            {
                var line = (int)mistake.Start.Line;
                if (isFirst || line > 0)
                {
                    mistakes.Add($"{path}({Math.Max(line, 1)}): {(mistake.GetBaseException() is FormatException or OverflowException ? $"There must be a number in \"{lines[Math.Max(line, 1) - 1].Trim()}\". Check it." : mistake.GetBaseException().Message)}");
                }

                // After a slip in the writing itself nobody knows where a section ends.
                if (mistake is SyntaxErrorException or SemanticErrorException || !Remove(lines, line - 1) || !Array.Exists(lines, BeginsSection))
                {
                    return null;
                }
            }
        }
    }

    private static bool Remove(string[] lines, int at)
    {
        if (at < 0 || at >= lines.Length || lines[at].Length == 0)
        {
            return false;
        }

        var start = Array.FindLastIndex(lines, at, BeginsSection);
        var next = Array.FindIndex(lines, at + 1, BeginsSection);
        Array.Fill(lines, "", Math.Max(start, 0), (next < 0 ? lines.Length : next) - Math.Max(start, 0));
        return true;
    }

    private static bool BeginsSection(string line) => line.Length > 0 && !char.IsWhiteSpace(line[0]) && line[0] is not ('#' or ']' or '}');
}
