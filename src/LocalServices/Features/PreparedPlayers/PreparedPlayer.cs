/*
 * Reads a YAML file into a list of sections and applies them to a player later. Load checks the
 * name and opens the file; Read goes through the top mapping, finds the PlayerShare for each key
 * and has the value deserialized into that share's shape. Reading touches no player, so unknown
 * sections and malformed values show before anything changes, while values that the content
 * forbids only show in Apply.
 */
using Kelvar.Engine;
using YamlDotNet.Core;
using YamlDotNet.Core.Events;

namespace Kelvar.LocalServices.Features;

/// <summary>A player who has come some way already, as a file of content/players describes him. Its sections apply in their order.</summary>
public sealed class PreparedPlayer
{
    /// <summary>
    /// Two shares with the same section name would make ToDictionary throw. The shares serve every
    /// prepared player, so they must keep nothing between calls.
    /// </summary>
    private static readonly Dictionary<string, PlayerShare> Shares = Discovery.MakeAll<PlayerShare>().ToDictionary(share => share.Section);

    private readonly List<(PlayerShare Share, object Description)> _sections = [];

    private PreparedPlayer(string name) => Name = name;

    /// <summary>
    /// Lists the folder anew at each call, so an added file counts without a restart.
    /// </summary>
    public static IReadOnlyList<string> Names => [.. Directory.EnumerateFiles(Folder, "*.yaml").Select(file => Path.GetFileNameWithoutExtension(file)).Order()];

    public string Name { get; }

    /// <summary>What the sections of the file say.</summary>
    public IEnumerable<object> Descriptions => _sections.Select(section => section.Description);

    private static string Folder => Path.Combine(Device.ContentPath, "players");

    public static PreparedPlayer Load(string name)
    {
        // The name has to match a listed file exactly, without its extension, so a name with a
        // path in it is refused.
        if (!Names.Contains(name))
        {
            throw new UserErrorException($"There is no prepared player \"{name}\". Choose one of: {string.Join(", ", Names)}.");
        }

        try
        {
            using var text = File.OpenText(Path.Combine(Folder, name + ".yaml"));
            return Read(name, text);
        }
        catch (YamlException error)
        {
            // Wrapped so that the user sees the file and the line where reading stopped.
            throw new UserErrorException($"content/players/{name}.yaml, line {error.Start.Line}: {error.Message}", error);
        }
    }

    /// <exception cref="YamlException">The text can't be read so.</exception>
    public static PreparedPlayer Read(string name, TextReader text) => Read(name, new Parser(text));

    /// <exception cref="InvalidDataException">A section asks for something that can't be.</exception>
    internal void Apply(Player player)
    {
        foreach (var (share, description) in _sections)
        {
            try
            {
                share.Apply(description, player);
            }
            catch (Exception mistake) when (mistake is not IOException)
            {
                // Adds the section's name to the message and keeps the mistake as the inner
                // exception. An IOException passes unchanged; InvalidDataException isn't derived
                // from it and so is wrapped.
                throw new InvalidDataException($"{mistake.Message} (in the section \"{share.Section}\")", mistake);
            }
        }
    }

    private static PreparedPlayer Read(string name, Parser parser)
    {
        var reader = WorldFile.CreateReader();
        var player = new PreparedPlayer(name);
        parser.Consume<StreamStart>();
        parser.Consume<DocumentStart>();
        parser.Consume<MappingStart>();
        // Takes the keys by hand because each one decides the type of its value. Deserialize
        // consumes just that value and leaves the parser at the next key; at the end of the
        // mapping there is no scalar, and the loop stops.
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
