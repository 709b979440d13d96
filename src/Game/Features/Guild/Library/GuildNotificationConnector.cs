/*
 * Turns guild push messages into calls on GuildModel. Initialize wraps each listener so that reads
 * under way are marked outdated first, then parses the ids and times that come as text, and passes
 * on only what can be read. Simple news changes the model directly, an invitation first looks up
 * its guild through GuildManager, and news that needs more than the push holds asks for a new
 * read.
 */
using System.Globalization;
using Social.Notification;

namespace Social;

/// <summary>
/// Applies the push messages about guilds. One whose numbers can't be read, or that is about a former guild, is dropped. It may also be
/// about a guild that is only being read, which is then read once more.
/// </summary>
public sealed class GuildNotificationConnector : IConnector
{
    private GuildModel _model = null!;
    private GuildManager _manager = null!;
    /// <summary>
    /// Collects one undo step for each subscription. Dispose runs them and clears the field, so a
    /// second call does nothing.
    /// </summary>
    private Action? _disconnect;

    public void Initialize(SocialManager socialManager)
    {
        socialManager.AddModuleDependency(typeof(NotificationModule));
        (_model, _manager) = (socialManager.GetModel<GuildModel>(), socialManager.GetManager<GuildManager>());
        var provider = socialManager.GetManager<NotificationProvider>();
        _model.OnNewGuild += provider.UpdateConfiguration;
        _disconnect += () => _model.OnNewGuild -= provider.UpdateConfiguration;
        Listen<GuildInviteRequest>(OnInvited);
        Listen<GuildMemberKicked>(push => WhenAboutOwn(push.GuildId, _model.KickFromGuild));
        Listen<GuildDeleted>(push => WhenAboutOwn(push.GuildId, OnDeleted));
        Listen<GuildDescriptionRefused>(_ => _model.RefuseDescription());
        Listen<GuildMemberJoined>(push => With(push.NewMemberAccountId, OnJoined));
        Listen<GuildMastershipTransfered>(push => WhenAboutOwn(push.GuildId, () => With(push.AccountIdGuildMaster, _model.TransfertMastership)));
        // The push holds only the sending time, so the expiry is that time plus
        // GuildModel.Validity, in milliseconds.
        Listen<GuildJoinRequest>(push => With(push.AccountIdSender, sender => With(push.Timestamp, sent => _model.AddJoinRequest(sender, sent + GuildModel.Validity))));
        // The id only has to be readable; its value goes unused because the whole state is read
        // again.
        Listen<GuildJoinRequestAccepted>(push => With(push.GuildId, _ => _model.CallOnRefreshRequired()));

        void Listen<T>(Action<T> listener) where T : Message
        {
            // Kept in a variable because the same delegate must be handed over again to unregister
            // it. OutdateReads raises the revision even when the listener then drops the push.
            Action<T> apply = push =>
            {
                _model.OutdateReads();
                listener(push);
            };
            provider.RegisterListener(apply);
            _disconnect += () => provider.UnregisterListener(apply);
        }
    }

    public void Dispose()
    {
        _disconnect?.Invoke();
        _disconnect = null;
    }

    /// <summary>
    /// Gives null for missing, empty, non-numeric or overflowing text. In WhenAboutOwn that null
    /// equals no guild's id.
    /// </summary>
    private static long? Parse(string? text) => long.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;

    private static void With(string? text, Action<long> use)
    {
        if (Parse(text) is { } number)
        {
            use(number);
        }
    }

    private void WhenAboutOwn(string guildId, Action apply)
    {
        if (_model.GuildInfo is { } own && Parse(guildId) == own.Id)
        {
            apply();
        }
    }

    private void OnInvited(GuildInviteRequest push) => With(push.GuildId, guildId => _manager.FindGuild(guildId, guild =>
    {
        if (guild != null && Parse(push.AccountIdSender) is { } sender && Parse(push.Timestamp) is { } sent)
        {
            _model.AddInvitation(new(guild, sender, sent + GuildModel.Validity));
        }
    }));

    /// <summary>This may overtake the answer to the leader's own command, who then must not be told of a removal.</summary>
    private void OnDeleted()
    {
        if (_model.GuildInfo!.IsGuildMaster)
        {
            // Must come before DeleteGuild, whose listeners then already find 0 as the remembered
            // guild.
            GuildModel.RememberGuild(0);
        }

        _model.DeleteGuild();
    }

    private void OnJoined(long accountId)
    {
        if (accountId == SocialManager.Services.GetAccountId())
        {
            // The push names just the new member, so the player's own admission needs a full read.
            _model.CallOnRefreshRequired();
        }
        else
        {
            _model.AddMember(accountId, Rank.Member);
        }
    }
}
