using Social.Presence;

namespace Social;

/// <summary>Follows who of the guild is there: also those who join later, and the members of a guild that is joined later.</summary>
public sealed class GuildPresenceConnector : IConnector
{
    private GuildModel _guildModel = null!;
    private PresenceManager _presenceManager = null!;

    public void Initialize(SocialManager socialManager)
    {
        socialManager.AddModuleDependency(typeof(PresenceModule));
        (_guildModel, _presenceManager) = (socialManager.GetModel<GuildModel>(), socialManager.GetManager<PresenceManager>());
        _guildModel.OnChanged += WatchMembers;
        _guildModel.OnNewGuild += WatchMembers;
    }

    public void Dispose()
    {
        _guildModel.OnChanged -= WatchMembers;
        _guildModel.OnNewGuild -= WatchMembers;
    }

    private void WatchMembers() => _presenceManager.GetAndSubscribeToAdditive(_guildModel.GuildInfo?.Members?.Select(member => member.AccountId) ?? []);
}
