/*
 * Reads one JSON file from the streaming folder at construction, chosen by the platform's suffix,
 * and keeps it as a mutable object. ConfigurationOverrides are laid over it in the same step, so
 * overrides set later do not reach this instance.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Reads the configuration that is packaged with the program for its platform.</summary>
[Service(typeof(IConfigurationLoader))]
public sealed class EngineConfigurationLoader : IConfigurationLoader
{
    // People write this file.
    private static readonly JsonDocumentOptions Reading = new()
    {
        CommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        AllowDuplicateProperties = false,
    };

    [Inject]
    public EngineConfigurationLoader(IPlatformInformation platform, IDirectoryManager directories)
    {
        var name = $"Configuration_{platform.ToConfigSuffix()}.json";
        RawConfiguration = Read(directories.Streaming, name);
        // Overrides come last because they replace packaged values under the same key.
        ConfigurationOverrides.ApplyTo(RawConfiguration);
    }

    public JsonObject RawConfiguration { get; }

    private static JsonObject Read(IDirectory folder, string name)
    {
        try
        {
            using var stream = folder.Open(name, FileMode.Open, FileAccess.Read, FileShare.Read);
            // Malformed JSON, a duplicate property or a root that is no object fails here and
            // leaves as the InvalidOperationException below.
            return JsonNode.Parse(stream, documentOptions: Reading)!.AsObject();
        }
        catch (Exception error) when (error is FileNotFoundException or DirectoryNotFoundException)
        {
            // Only a missing file or folder is reported this way, with the original error kept
            // inside.
            throw new FileNotFoundException("No configuration detected!", folder.Resolve(name), error);
        }
        catch (Exception error)
        {
            throw new InvalidOperationException("Error loading configuration.", error);
        }
    }
}
