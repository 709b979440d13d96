using Kelvar.Engine;
using YamlDotNet.Core;
using YamlDotNet.Serialization;
using YamlDotNet.Serialization.NamingConventions;

namespace Kelvar.LocalServices;

/// <summary>The files of content/world: what only the services know, and no player downloads.</summary>
public static class WorldFile
{
    /// <summary>What each file is read as.</summary>
    public static readonly IReadOnlyDictionary<string, Type> Shapes = new Dictionary<string, Type>
    {
        ["arena"] = typeof(ArenaSetup),
        ["chat"] = typeof(ChatTalk.Script),
        ["guilds"] = typeof(List<GuildRegister.Description>),
        ["letters"] = typeof(Dictionary<string, Letter>),
        ["links"] = typeof(Dictionary<string, Campaign>),
        ["moderation"] = typeof(Moderation.Words),
        ["neighbours"] = typeof(Neighbourhood.Description),
        ["raids"] = typeof(RaidBalance),
    };

    /// <summary>The file that is read as this.</summary>
    public static T Read<T>()
    {
        var name = Shapes.First(static shape => shape.Value == typeof(T)).Key;
        try
        {
            using var text = File.OpenText(Path.Combine(AppContext.BaseDirectory, "content", "world", name + ".yaml"));
            return (T)Read(text, typeof(T));
        }
        catch (YamlException error)
        {
            throw new UserErrorException($"content/world/{name}.yaml, line {error.Start.Line}: {error.Message}", error);
        }
    }

    /// <summary>The names of the guilds among what was read.</summary>
    public static IEnumerable<string> GuildsIn(IEnumerable<object> contents) => contents.OfType<List<GuildRegister.Description>>().SelectMany(static guilds => guilds).Select(static guild => guild.Alias);

    /// <summary>The languages in which the neighbours chat, among what was read.</summary>
    public static IEnumerable<string> ChatLanguagesIn(IEnumerable<object> contents) => contents.OfType<ChatTalk.Script>().SelectMany(static chat => chat.Languages.Keys);

    /// <summary>All that the neighbours say in the chat, by language.</summary>
    public static ILookup<string, string> ChatLinesIn(IEnumerable<object> contents) => (
        from chat in contents.OfType<ChatTalk.Script>()
        from language in chat.Languages
        from line in language.Value.Talk.Concat(language.Value.Answers.SelectMany(static answer => answer.Lines)).Concat(language.Value.Welcomes)
        select (language.Key, line)).ToLookup(static line => line.Key, static line => line.line);

    /// <summary>What reads all files of the services.</summary>
    internal static IDeserializer CreateReader() => new DeserializerBuilder().WithNamingConvention(CamelCaseNamingConvention.Instance).WithTypeConverter(new NameReader()).Build();

    /// <exception cref="YamlException">The text can't be read so.</exception>
    public static object Read(TextReader text, Type shape) =>
        CreateReader().Deserialize(text, shape)
        ?? throw new YamlException("The file is empty.");
}
