/*
 * Parses a file as YAML and hands out its contents as nodes that remember their file, either per
 * document or as the named fields of its documents joined together.
 */
using YamlDotNet.Core;
using YamlDotNet.RepresentationModel;

namespace Kelvar.ContentBuilder.Data;

/// <summary>Reads the data files, which are YAML.</summary>
public static class DataFile
{
    /// <summary>The named sections of a file.</summary>
    public static IEnumerable<(DataNode Name, DataNode Value)> Read(SourceFile file) => ReadDocuments(file).SelectMany(static document => document.Fields);

    public static IEnumerable<DataNode> ReadDocuments(SourceFile file)
    {
        // The comparison is exact, so ".yml" and ".YAML" are refused too.
        if (file.Extension != ".yaml")
        {
            throw new ContentException(file, "Only YAML files belong below content/data. Move it, or let its name end with .yaml.");
        }

        var yaml = new YamlStream();
        try
        {
            yaml.Load(new StringReader(file.Text));
        }
        catch (YamlException mistake)
        {
            throw new ContentException(file, $"{mistake.Message} Compare the indentation, colons and brackets with those of the lines before.", (int)mistake.Start.Line);
        }

        // Parsing is finished by now; only the wrapping in nodes waits until the caller
        // enumerates.
        return yaml.Documents.Select(document => new DataNode(file, document.RootNode));
    }
}
