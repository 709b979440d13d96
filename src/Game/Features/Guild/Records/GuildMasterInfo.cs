/*
 * Holds the leader's side of a guild: new texts under moderation, name attempts left, join
 * requests and invitations. GuildInfo creates it, forwards answers to it and calls the listeners
 * afterwards, as nothing here raises an event. An edit sets a pending text and its state from
 * outside; a verdict then moves the state on and clears the text.
 */
using OmbrelNet.WebServices;
using ChangeState = OmbrelNet.WebServices.GetGuildChangeStateResponse.State;

namespace Social;

/// <summary>What only the leader knows of a guild. The guild tells of its changes.</summary>
public sealed class GuildMasterInfo()
{
    public const int AliasAttempts = GuildRules.Names;

    /// <summary>For a guild that was just founded.</summary>
    public GuildMasterInfo(CreateGuildBody info) : this()
    {
        PendingAlias = info.GuildAlias;
        PendingDescription = info.GuildDescription;
        // The founding name starts as Pending, so the first verdict that validates it takes one of
        // these.
        AliasRemainingAttempts = AliasAttempts;
        AliasState = DescriptionState = AliasPendingStatus.Pending;
    }

    /// <summary>A new name that waits for the moderators.</summary>
    public string? PendingAlias { get; set; }

    public string? PendingDescription { get; set; }

    public AliasPendingStatus AliasState { get; set; }

    public AliasPendingStatus DescriptionState { get; set; }

    /// <summary>Only a name that the moderators pass takes one.</summary>
    public int AliasRemainingAttempts { get; private set; }

    public List<PlayerJoinRequestInfo> JoinRequests { get; private set; } = [];

    /// <summary>Since the guild was last read.</summary>
    public List<PlayerInfo> InvitedPlayers { get; private set; } = [];

    public void SetInfo(AccountGuildInfoResponse info, GuildProfileResponse? detailedInfo)
    {
        JoinRequests = info.GuildJoinRequests.ConvertAll(static request => new PlayerJoinRequestInfo(PlayerInfo.GetPlayer(request.AccountIdSender), request.ExpirationDateInMillis));
        InvitedPlayers = [];
        if (detailedInfo?.AliasInformation is { } alias)
        {
            (AliasState, AliasRemainingAttempts) = (alias.LastAliasPendingStatus, alias.NbrUpdatesRemaining);
            // A text kept past Pending would go on hiding the stored name in GuildInfo.ShownAlias.
            PendingAlias = AliasState == AliasPendingStatus.Pending ? PendingAlias : null;
        }
    }

    public void SetInfo(GetGuildChangeStateResponse response)
    {
        // Verdicts are asked for repeatedly, so only the change to Validated counts: with 3 left,
        // a first Validated gives 2 and a second leaves 2. This has to precede Judge, which
        // overwrites AliasState.
        if (response.Alias == ChangeState.Validated && AliasState != AliasPendingStatus.Validated)
        {
            AliasRemainingAttempts--;
        }

        (AliasState, PendingAlias) = Judge(response.Alias, PendingAlias);
        (DescriptionState, PendingDescription) = Judge(response.Description, PendingDescription);
    }

    /// <summary>A request that couldn't be granted just now stays.</summary>
    public void SetInfo(AcceptJoinGuildResponse response) => JoinRequests.RemoveAll(request => response.GuildJoinRequests.Exists(result =>
        result.AccountId == request.PlayerInfo.AccountId && result.FailureReason is AcceptJoinRequest.FailureReasonCode.None or AcceptJoinRequest.FailureReasonCode.RequestNotFound));

    public void SetInfo(RefuseJoinGuildResponse response) => JoinRequests.RemoveAll(request => response.GuildJoinRequests.Exists(result =>
        result.AccountId == request.PlayerInfo.AccountId && result.FailureReason == RefuseJoinRequest.FailureReasonCode.None));

    public void AddJoinRequest(long accountId, long expirationDateInMillis)
    {
        if (!JoinRequests.Exists(request => request.PlayerInfo.AccountId == accountId))
        {
            JoinRequests.Add(new(PlayerInfo.GetPlayer(accountId), expirationDateInMillis));
        }
    }

    public void RemoveJoinRequest(long accountId) => JoinRequests.RemoveAll(request => request.PlayerInfo.AccountId == accountId);

    /// <summary>
    /// GuildInfo clears the stored description as well, or it would show again once the pending one
    /// is gone.
    /// </summary>
    public void RefuseDescription() => (PendingDescription, DescriptionState) = (null, AliasPendingStatus.Refused);

    /// <summary>
    /// Union lists a player who is invited twice only once; the result is a new list, so one
    /// already handed out doesn't change.
    /// </summary>
    public void SetInvited(long accountId) => InvitedPlayers = [.. InvitedPlayers.Union([PlayerInfo.GetPlayer(accountId)])];

    /// <summary>
    /// Any other verdict counts as still waiting and keeps the text. A validated one can go, as
    /// GuildInfo has stored it by then.
    /// </summary>
    private static (AliasPendingStatus, string?) Judge(ChangeState verdict, string? pending) => verdict switch
    {
        ChangeState.Validated => (AliasPendingStatus.Validated, null),
        ChangeState.Refused => (AliasPendingStatus.Refused, null),
        _ => (AliasPendingStatus.Pending, pending),
    };
}
