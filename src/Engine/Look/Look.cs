/*
 * Checks and loads the JSON files of the look. Check parses bytes under a known name and drops the
 * result, so only its exceptions matter. The internal Read fetches the bytes from the asset
 * bundles instead, and both end in the private Read.
 */
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Kelvar.Engine;

/// <summary>The data files that say how the program looks.</summary>
public static class Look
{
    /// <summary>Reads every file in the way the program will. A mistake is a <see cref="JsonException"/> that knows its line.</summary>
    public static void Check(string name, byte[] data)
    {
        // Each name needs the type info its loader uses, as palettes does in NamedColors, or a
        // file could pass here and fail there.
        switch (name)
        {
            case "type":
                Read(data, LookJson.Default.Typography);
                break;
            case "palettes":
                Read(data, LookJson.Default.DictionaryStringDictionaryStringColor);
                break;
            case "materials":
                Read(data, LookJson.Default.DictionaryStringMaterialData);
                break;
            case "sounds":
                Read(data, LookJson.Default.SoundMix);
                break;
            case "snow":
                Read(data, LookJson.Default.StringArray);
                break;
            default:
                throw new JsonException("Nothing reads a file of this name.");
        }
    }

    internal static string PieceOf(string name) => $"look/{name}";

    internal static T Read<T>(string name, JsonTypeInfo<T> type) =>
        Read(AssetBundles.Read(PieceOf(name)) ?? throw new UserErrorException($"The content lacks look/{name}.json. Build the program again."), type);

    /// <summary>
    /// Deserialize returns null for the JSON literal null; bytes without any JSON make it throw a
    /// JsonException itself.
    /// </summary>
    private static T Read<T>(byte[] data, JsonTypeInfo<T> type) =>
        JsonSerializer.Deserialize(data, type) ?? throw new JsonException("The file is empty.");
}
