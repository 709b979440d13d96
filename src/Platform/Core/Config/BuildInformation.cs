/*
 * Takes the identity of the build from the raw configuration, the platform and the framework's
 * library once, at construction, and serves it unchanged afterwards. Environment, prefix, game
 * version and game key must hold text, or Require stops the construction; the other values have a
 * fallback or may be absent.
 */
using System.Text.Json.Nodes;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IBuildInformation))]
public sealed class BuildInformation : IBuildInformation
{
    private const string Development = "Dev";

    [Inject]
    public BuildInformation(IConfigurationLoader loader, IPlatformInformation platform, IReflectionBuildInformation reflection)
    {
        var config = loader.GetRequiredConfiguration();
        Environment = Require(config, "Environment");
        GamePrefix = Require(config, "GamePrefix");
        GameVersion = Require(config, "GameVersion");
        GameKey = Require(config, "GameKey");
        // An empty text counts as missing here. GameVersion has to be assigned before this line,
        // as it is the fallback.
        BuildVersion = config.ToText("BuildVersion") is { Length: > 0 } version ? version : GameVersion;
        DevelopmentVersion = config.ToText("DevelopmentVersion");
        FrameworkVersion = reflection.FrameworkVersion;
        SubGameKey = GetSubGameKey(platform);
    }

    public string Environment { get; }

    public string GamePrefix { get; }

    public string GameVersion { get; }

    public string BuildVersion { get; }

    public string GameKey { get; }

    public string SubGameKey { get; }

    public string? DevelopmentVersion { get; }

    public string FrameworkVersion { get; }

    public string CompositeVersion => $"{GameVersion} ({FrameworkVersion})";

    /// <summary>
    /// The comparison is exact, so "Dev" counts and "dev" does not.
    /// </summary>
    public bool IsDevelopment => Environment == Development;

    private static string Require(JsonObject config, string key) =>
        config.ToText(key) is { Length: > 0 } value ? value : throw new InvalidDataException($"{key} is undefined");

    /// <summary>
    /// The first arm takes all systems but Android, so the store matters on Android alone: Amazon
    /// gives "mfree", the rest "afree".
    /// </summary>
    private static string GetSubGameKey(IPlatformInformation platform) => platform switch
    {
        { OperatingSystem: not OperatingSystem.Android } => "free",
        { AndroidEnvironment: AndroidEnvironment.Amazon } => "mfree",
        _ => "afree",
    };
}
