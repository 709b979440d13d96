using System.Collections;
using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.WebServices;
using Social.GamerId;
using Task = OmbrelNet.Utilities.Task;

namespace Social;

/// <summary>Reads the player's guild, invitations and requests. What news have overtaken on its way is read once more.</summary>
/// <param name="callback">Hears whether the server itself has answered.</param>
public sealed class GetCurrentGuildTask(GuildModel model, Action<bool>? callback) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        var (request, revision) = (new GetAccountGuildInfoRequest(), model.Revision);
        yield return request.Send();
        if (request is not { Continue: true, Payload.Data: { } answer })
        {
            model.IsInDoubt = true;
            callback?.Invoke(false);
            yield break;
        }

        var profile = new GetGuildProfileRequest(new() { GuildId = answer.GuildId });
        if (answer.GuildInfo != null)
        {
            yield return profile.Send();
        }

        if (revision != model.Revision)
        {
            yield return RunImpl();
            yield break;
        }

        if (answer.GuildId is { } guildId)
        {
            GuildModel.RememberGuild(guildId);
        }

        model.SetInfo(answer, profile.Continue ? profile.Payload?.Data : null);
        callback?.Invoke(request.SendingState == SendingState.Done);
    }
}

/// <summary>
/// Reads the same when the answer to a deed was lost, which may be done all the same, or when there is news that leaves the rest to be read.
/// What has lost one answer may lose the next ones too.
/// </summary>
public sealed class FindOutTask(GuildModel model) : Task, IRepeatable
{
    private const int AllowedAttempts = 4;

    protected override IEnumerator RunImpl()
    {
        var isKnown = false;
        yield return Read();
        for (var attempt = 1; attempt < AllowedAttempts && !isKnown; attempt++)
        {
            yield return new RetryPause();
            yield return Read();
        }

        IEnumerator Read() => new GetCurrentGuildTask(model, hasAnswered => isKnown = hasAnswered).Run();
    }
}

/// <summary>Looks a guild up by its name or its id, or reads the profile of a known one anew.</summary>
public sealed class FindGuildTask : Task, IRepeatable
{
    private readonly GuildModel _model;
    private readonly GuildProfileBody _wanted;
    private readonly Action<PublicGuildInfo?>? _callback;
    private readonly Action? _onUnanswered;
    private PublicGuildInfo? _guild;
    private bool _isUnanswered;

    /// <param name="onUnanswered">Is called instead when nobody knows whether there is such a guild.</param>
    public FindGuildTask(GuildModel model, string alias, Action<PublicGuildInfo?>? callback, Action? onUnanswered = null)
    {
        _model = model;
        _wanted = new() { GuildAlias = alias };
        _callback = callback;
        _onUnanswered = onUnanswered;
    }

    public FindGuildTask(GuildModel model, long guildId, Action<PublicGuildInfo?>? callback)
    {
        _model = model;
        _wanted = new() { GuildId = guildId };
        _callback = callback;
    }

    public FindGuildTask(GuildModel model, PublicGuildInfo guild) : this(model, guild.Id, null) => _guild = guild;

    protected override IEnumerator RunImpl()
    {
        if (_guild != null || !(_wanted.GuildId is { } id ? _model.Cache.TryGetGuild(id, out _guild) : _model.Cache.TryGetGuild(_wanted.GuildAlias!, out _guild)))
        {
            yield return Read();
        }

        if (_isUnanswered && _onUnanswered != null)
        {
            _onUnanswered();
        }
        else
        {
            _callback?.Invoke(_guild);
        }
    }

    private IEnumerator Read()
    {
        var (request, asked) = (new GetGuildProfileRequest(_wanted), _model.RequestedJoin.ToList());
        yield return request.Send();
        _isUnanswered = request.Failure()?.IsRefusal() == false;
        if (request is not { Continue: true, Payload.Data: { GuildId: { } id } profile })
        {
            yield break;
        }

        // Nobody tells the player that he was turned down.
        if (!profile.IsJoinRequestPending && asked.Find(earlier => earlier.Guild.Id == id) is { } refused)
        {
            _model.RemoveRequestedJoin(refused);
        }

        _guild ??= _model.Cache.TryGetGuild(id, out var known) ? known : new();
        _guild.SetInfo(profile);
        _model.Cache.AddGuild(_guild);
        if (_guild.GetMember(SocialManager.Services.GetAccountId()) != null && _model.GuildInfo?.Id != id)
        {
            yield return new GetCurrentGuildTask(_model, null).Run();
        }
    }
}

/// <summary>Gets guilds to choose from. When the server can't be asked, they are the last ones.</summary>
/// <param name="responseCallback">Gets none when there are no last ones either.</param>
public sealed class BrowseRandomGuildsTask(GuildCache cache, bool forceRefresh, Action<List<PublicGuildInfo>?> responseCallback) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        List<PublicGuildInfo>? guilds = cache.GetRandomGuildCache();
        if (forceRefresh || guilds.Count == 0)
        {
            var request = new BrowseRandomGuildRequest();
            yield return request.Send();
            guilds = request is { Continue: true, Payload.Data: { } answer } ? cache.RefreshRandomGuildCache(answer) : guilds is [] ? null : guilds;
        }

        responseCallback(guilds);
    }
}

/// <summary>Sees to it that a guild's members are known by name, and to a leader the applicants too.</summary>
public sealed class RefreshGuildMembersTask(GuildModel model, PublicGuildInfo guild, GamerIdModel gamerIdModel) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        if (guild.Members == null)
        {
            yield return new FindGuildTask(model, guild).Run();
        }

        var applicants = (guild as GuildInfo)?.GuildMasterInfo?.JoinRequests.Select(static request => request.PlayerInfo) ?? [];
        yield return new GetGamerIdsTask(gamerIdModel, [.. applicants.Concat(guild.Members ?? []).Select(static player => player.AccountId)], null, forceGet: false).Run();
    }
}

/// <summary>Reads documents that guilds share, such as their points.</summary>
public sealed class GuildOnlineStoragesTask(
    List<long> guildIds, List<string> guildStorageKeys, Action<List<GuildOnlineCollectionData>> deserializationFunction, Action<bool>? callback) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        var request = new GetGuildOnlineStorages(new() { GuildIdList = guildIds, KeyList = guildStorageKeys });
        if (guildIds.Count > 0 && guildStorageKeys.Count > 0)
        {
            yield return request.Send();
        }

        if (request is { Continue: true, Payload.Data: { } answer })
        {
            deserializationFunction(answer.CollectionData);
        }

        callback?.Invoke(request.Continue);
    }
}

/// <summary>Gets the two tokens that let the player into the guild's raid.</summary>
/// <param name="responseCallback">Gets no error after a success, and a code only where the server has named one.</param>
public sealed class GuildLoopTokenTask(GuildModel model, Action<Exception?, GetGuildLoopTokenResponse.FailureReasonCode> responseCallback) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        var request = new GetGuildLoopToken();
        yield return request.Send();
        if (request is { Continue: true, Payload.Data.GuildLoopInfo: { } loop })
        {
            (model.GuildLoopToken, model.GuildStatusToken) = (loop.LoopToken, loop.StatusToken);
        }

        responseCallback(request.Failure(), request.Payload?.Data?.FailureReason ?? default);
    }
}
