using Kelvar.Core;
using Social.Presence;

namespace Social;

/// <summary>
/// Follows who of the guild is there: also those who join later, and the members of a guild that is joined later. A connection that is
/// lost is made again when the guild is read.
/// </summary>
public sealed class GuildPresenceConnector : IConnector
{
    private readonly BusConnections _connections = new();
    private GuildModel _guildModel = null!;
    private PresenceManager _presenceManager = null!;
    private GuildInfo? _guild;

    public void Initialize(SocialManager socialManager)
    {
        socialManager.AddModuleDependency(typeof(PresenceModule));
        (_guildModel, _presenceManager) = (socialManager.GetModel<GuildModel>(), socialManager.GetManager<PresenceManager>());
        _guildModel.OnNewGuild += OnNewGuild;
        _connections.Connect(socialManager.GetEventBus<GuildEventBus>().GuildRefreshed, _presenceManager.Connect);
    }

    public void Dispose()
    {
        _connections.Dispose();
        _guildModel.OnNewGuild -= OnNewGuild;
        _guild?.OnChanged -= WatchMembers;
    }

    private void OnNewGuild()
    {
        _guild?.OnChanged -= WatchMembers;
        _guild = _guildModel.GuildInfo;
        _guild?.OnChanged += WatchMembers;
        WatchMembers();
    }

    private void WatchMembers() => _presenceManager.GetAndSubscribeToAdditive(_guild?.Members?.Select(member => member.AccountId) ?? []);
}
