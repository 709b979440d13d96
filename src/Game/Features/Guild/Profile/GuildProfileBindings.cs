using Kelvar.Engine;

namespace Social;

/// <summary>What the controller can do to any guild's profile. An empty list isn't shown.</summary>
public abstract record BaseGuildProfileBindings(Action Close, Action<bool> ShowReport, Action<List<PlayerInfo>> SetMemberList);

/// <summary>What it can do to that of the player's own guild.</summary>
/// <param name="ShowInvite">The button stays, and can't be pressed.</param>
public sealed record PrivateGuildProfileBindings(
    Action Close,
    Action<bool> ShowReport,
    Action<List<PlayerInfo>> SetMemberList,
    Action<bool> ShowEdit,
    Action<bool> ShowInvite,
    Action<bool> ShowQuit,
    Action<List<PlayerJoinRequestInfo>> SetJoinRequestList) : BaseGuildProfileBindings(Close, ShowReport, SetMemberList);

/// <summary>What it can do to that of another guild.</summary>
public sealed record PublicGuildProfileBindings(Action Close, Action<bool> ShowReport, Action<List<PlayerInfo>> SetMemberList, Action<bool> ShowJoin)
    : BaseGuildProfileBindings(Close, ShowReport, SetMemberList);

/// <summary>What any guild's profile shows, and whom it calls.</summary>
public record BaseGuildProfileParameters(
    PublicGuildInfo GuildInfo,
    Action OnOpenScoreTooltip,
    Action OnReport,
    Action<PlayerInfo> OnSelect,
    Action<long, Action<Sprite>> OnGetGuildIcon,
    Action<long, Action<Sprite>> OnGetGamerIcon);

/// <summary>What the profile of the player's own guild adds.</summary>
public sealed record PrivateGuildProfileParameters : BaseGuildProfileParameters
{
    public PrivateGuildProfileParameters(BaseGuildProfileParameters common) : base(common)
    {
    }

    public required Action OnEdit { get; init; }

    public required Action OnInvite { get; init; }

    public required Action OnQuit { get; init; }

    public required Action<PlayerInfo> OnAcceptJoinRequest { get; init; }

    public required Action<PlayerInfo> OnRejectJoinRequest { get; init; }
}

/// <summary>What the profile of another guild adds.</summary>
public sealed record PublicGuildProfileParameters : BaseGuildProfileParameters
{
    public PublicGuildProfileParameters(BaseGuildProfileParameters common) : base(common)
    {
    }

    public required Action OnJoin { get; init; }
}
