using System.Text.Json.Nodes;

namespace OmbrelNet.Framework;

/// <summary>Holds the configuration of this build as it was read.</summary>
public interface IConfigurationLoader
{
    JsonObject? RawConfiguration { get; }
}

public static class ConfigurationLoaderExtensions
{
    /// <summary>For services that cannot do without.</summary>
    public static JsonObject GetRequiredConfiguration(this IConfigurationLoader loader) =>
        loader.RawConfiguration ?? throw new InvalidOperationException("Configuration is absent");
}
