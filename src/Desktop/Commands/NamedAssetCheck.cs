using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Art;
using Kelvar.ContentBuilder.Look;

namespace Kelvar.Desktop.Commands;

/// <summary>The pictures of particles and the sounds that are mixed exist.</summary>
internal sealed class NamedAssetCheck : IContentCheck
{
    private static readonly JsonDocumentOptions Written = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    public string What => "pictures of effects and names of sounds";

    public IEnumerable<string> FindMistakes(string contentFolder)
    {
        var art = ContentBuild.FilesOf(contentFolder, new ArtKind()).Select(static file => file.Name).ToHashSet();
        var effects =
            from file in ContentBuild.FilesOf(contentFolder, new EffectKind())
            let picture = Read(file)?["art"]?.ToString()
            where picture != null && !art.Contains(picture)
            select Tell(file, picture, "There is no such picture below content/art");

        var sounds = ContentBuild.FilesOf(contentFolder, new SoundKind()).ConvertAll(static file => file.Name + "/");
        var mixed =
            from file in ContentBuild.FilesOf(contentFolder, new LookKind())
            where file.Name == "sounds"
            from name in Read(file)?["sounds"]?.AsObject().Select(static sound => sound.Key) ?? []
            where !sounds.Exists(sound => sound.StartsWith(name + "/", StringComparison.Ordinal))
            select Tell(file, name, "There is no such sound or folder below content/sound");
        return effects.Concat(mixed);
    }

    private static string Tell(SourceFile file, string name, string what) => $"{file.Path}({Lines.Find(file.Text, $"\"{name}\"")}): {what}: \"{name}\". Check the name.";

    /// <summary>What can't be read is told by the build.</summary>
    private static JsonNode? Read(SourceFile file)
    {
        try
        {
            return JsonNode.Parse(file.Bytes, documentOptions: Written);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
