using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvar.Engine;

/// <summary>How the data files of the look are read: a name that nothing uses is a mistake, comments are welcome.</summary>
[JsonSourceGenerationOptions(
    PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase,
    UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    ReadCommentHandling = JsonCommentHandling.Skip,
    AllowTrailingCommas = true,
    Converters = [typeof(ColorJson)])]
[JsonSerializable(typeof(Typography))]
[JsonSerializable(typeof(Dictionary<string, Dictionary<string, Color>>))]
[JsonSerializable(typeof(Dictionary<string, MaterialData>))]
[JsonSerializable(typeof(SoundMix))]
[JsonSerializable(typeof(string[]))]
internal sealed partial class LookJson : JsonSerializerContext;
