namespace OmbrelNet.Framework;

/// <summary>Asks for the times before which single commands may not be sent.</summary>
[SfcRequest("c.r")]
[Cacheable(Persistence.Disk, Scope.User, LoadCondition.OnSend, time: 0, cycle: 0)]
public sealed class RateLimiterRequest : SfcRequest<RateLimiterResponse>
{
    public override bool RequiresLogin => false;
}

[SfcResponse("c.r")]
public sealed class RateLimiterResponse : SfcResponse
{
    [SfcParameter("l")]
    public List<CommandInfo>? Limits { get; set; }
}

public sealed class CommandInfo
{
    /// <summary>A command id.</summary>
    [SfcParameter("k")]
    public string? Key { get; set; }

    /// <summary>Unix milliseconds.</summary>
    [SfcParameter("nt")]
    public long NextCallTime { get; set; }
}
