using Kelvar.Engine;
using YamlDotNet.Core;
using YamlDotNet.Core.Events;
using YamlDotNet.Serialization;
using YamlDotNet.Serialization.NamingConventions;

namespace Kelvar.LocalServices.Features;

/// <summary>A player who has come some way already, as a file of content/players describes him. Its sections apply in their order.</summary>
public sealed class PreparedPlayer
{
    private static readonly Dictionary<string, PlayerShare> Shares = Discovery.MakeAll<PlayerShare>().ToDictionary(share => share.Section);

    private readonly List<(PlayerShare Share, object Description)> _sections = [];

    private PreparedPlayer(string name) => Name = name;

    public static IReadOnlyList<string> Names => [.. Directory.EnumerateFiles(Folder, "*.yaml").Select(file => Path.GetFileNameWithoutExtension(file)).Order()];

    public string Name { get; }

    /// <summary>What the sections of the file say.</summary>
    public IEnumerable<object> Descriptions => _sections.Select(section => section.Description);

    private static string Folder => Path.Combine(Device.ContentPath, "players");

    public static PreparedPlayer Load(string name)
    {
        if (!Names.Contains(name))
        {
            throw new UserErrorException($"There is no prepared player \"{name}\". Choose one of: {string.Join(", ", Names)}.");
        }

        try
        {
            return Read(Path.Combine(Folder, name + ".yaml"));
        }
        catch (YamlException error)
        {
            throw new UserErrorException($"content/players/{name}.yaml, line {error.Start.Line}: {error.Message}", error);
        }
    }

    /// <exception cref="YamlException">The file can't be read so.</exception>
    public static PreparedPlayer Read(string path)
    {
        using var text = File.OpenText(path);
        return Read(Path.GetFileNameWithoutExtension(path), new Parser(text));
    }

    internal void Apply(Player player) => _sections.ForEach(section => section.Share.Apply(section.Description, player));

    private static PreparedPlayer Read(string name, Parser parser)
    {
        var reader = new DeserializerBuilder().WithNamingConvention(CamelCaseNamingConvention.Instance).Build();
        var player = new PreparedPlayer(name);
        parser.Consume<StreamStart>();
        parser.Consume<DocumentStart>();
        parser.Consume<MappingStart>();
        while (parser.TryConsume<Scalar>(out var key))
        {
            var share = Shares.GetValueOrDefault(key.Value)
                ?? throw new YamlException(key.Start, key.End, $"There is no section \"{key.Value}\", only {string.Join(", ", Shares.Keys)}.");
            var description = reader.Deserialize(parser, share.Shape) ?? throw new YamlException(key.Start, key.End, "The section is empty.");
            player._sections.Add((share, description));
        }

        return player;
    }
}
