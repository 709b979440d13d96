using System.Collections.Concurrent;
using OmbrelNet.Chat;

namespace Kelvar.LocalServices.Features;

/// <summary>The keys to the guilds' chats. One is good for its owner only, for some time, and only while he is a member.</summary>
public sealed class ChatKeys(ServiceWorld world)
{
    private const long Life = TimeSpan.MillisecondsPerHour;

    private readonly ConcurrentDictionary<string, (long AccountId, long GuildId, long End)> _keys = new();

    public (string Key, long End) Issue(long accountId, long guildId)
    {
        // Keys that have just ended stay for a while, so that their owners hear why they are refused.
        foreach (var (old, _) in _keys.Where(key => key.Value.End + Life < world.Now))
        {
            _keys.TryRemove(old, out _);
        }

        var key = ServiceWorld.MakeSecret();
        return (key, (_keys[key] = (accountId, guildId, world.Now + Life)).End);
    }

    public ResultCode Check(string key, long? accountId, out long guildId)
    {
        var isKnown = _keys.TryGetValue(key, out var known) && known.AccountId == accountId;
        guildId = known.GuildId;
        return !isKnown ? ResultCode.InvalidToken
            : known.End <= world.Now ? ResultCode.ExpiredToken
            : world.Guilds.Of(known.AccountId)?.Id != guildId ? ResultCode.MissingRights
            : ResultCode.Success;
    }
}
