/*
 * Turns the type and payload of a system line into a content object, through a table of callbacks
 * keyed by type id. RegisterCoreSystemMessages must run before the first line is parsed, since a
 * type without a callback yields only RawSystemContent.
 */
using Ombrel.Inklet;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.GameServer;

namespace OmbrelNet.Chat;

/// <summary>Makes contents of the system's lines. It never fails: what it cannot read stays as it came.</summary>
public sealed class SystemMessageParser
{
    /// <summary>
    /// Ignores case, so "CORE.GUILD.JOIN" finds the callback of "core.guild.join". Registering an
    /// id again replaces its callback.
    /// </summary>
    private readonly Dictionary<string, Callback> _parsers = new(StringComparer.InvariantCultureIgnoreCase);

    public delegate IMessageContent? Callback(GameServerMap data);

    public void RegisterType(string typeId, Callback callback) => _parsers[typeId] = callback;

    /// <summary>
    /// Each line gets a new object. If filling it throws, the half-filled object is dropped and
    /// ParseNetworkMessage falls back to the raw content.
    /// </summary>
    public void RegisterType<T>(string typeId) where T : IMessageContent, new() => RegisterType(typeId, static data =>
    {
        var content = new T();
        SfcRecords.InitializeObject(content, data);
        return content;
    });

    public void RegisterCoreSystemMessages()
    {
        RegisterType<MessageBlocked>(MessageBlocked.TypeId);
        RegisterType<UserJoinedGuild>(UserJoinedGuild.TypeId);
        RegisterType<UserLeftGuild>(UserLeftGuild.TypeId);
        RegisterType<UserKickedFromGuild>(UserKickedFromGuild.TypeId);
        RegisterType<GuildLeadershipTransferred>(GuildLeadershipTransferred.TypeId);
        RegisterType<UserPromoted>(UserPromoted.TypeId);
        RegisterType<UserDemoted>(UserDemoted.TypeId);
    }

    public IMessageContent ParseNetworkMessage(string type, GameServerMap data)
    {
        try
        {
            // An unknown type and a callback that returns null both end in raw content without a
            // log entry; only an exception is logged. The lookup stands inside the try because a
            // null type makes the dictionary throw.
            return _parsers.GetValueOrDefault(type)?.Invoke(data) ?? new RawSystemContent(type, data);
        }
        catch (Exception error)
        {
            Logging.GetLogger(ChatClient.LogChannel)?.Log(LogLevel.Warning, error, $"A message of the type {type} cannot be read");
            return new RawSystemContent(type, data);
        }
    }
}
