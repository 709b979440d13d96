using Kelvar.Engine;
using YamlDotNet.Core;
using YamlDotNet.Serialization;
using YamlDotNet.Serialization.NamingConventions;

namespace Kelvar.LocalServices;

/// <summary>The files of content/world: what only the services know, and no player downloads.</summary>
public static class WorldFile
{
    public static T Read<T>(string name)
    {
        try
        {
            using var text = File.OpenText(Path.Combine(AppContext.BaseDirectory, "content", "world", name + ".yaml"));
            return new DeserializerBuilder().WithNamingConvention(CamelCaseNamingConvention.Instance).Build().Deserialize<T>(text);
        }
        catch (YamlException error)
        {
            throw new UserErrorException($"content/world/{name}.yaml, line {error.Start.Line}: {error.Message}", error);
        }
    }
}
