using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Ombrel.Brimlo;

/// <summary>Asks for the live events of a time. Times are Unix milliseconds.</summary>
[SfcRequest("x.ef")]
public sealed class BrimloEventFilterRequest : SfcRequest<BrimloEventFilterResponse>
{
    [SfcParameter("b")]
    public long DateStart { get; set; }

    [SfcParameter("e")]
    public long DateEnd { get; set; }
}

[SfcResponse("x.ef")]
public sealed class BrimloEventFilterResponse : SfcResponse
{
    [SfcParameter("e")]
    public List<ScheduledEvent> Events { get; set; } = [];
}

/// <summary>One occurrence of a live event. Times are Unix milliseconds.</summary>
public sealed class ScheduledEvent : IScheduledEvent
{
    [SfcParameter("s")]
    public long Start { get; set; }

    /// <summary>The same as the start when the event has no end.</summary>
    [SfcParameter("e")]
    public long End { get; set; }

    [SfcParameter("i")]
    public string TrackingId { get; set; } = "";

    [SfcParameter("n")]
    public string Name { get; set; } = "";

    /// <summary>Names the class of the event.</summary>
    [SfcParameter("t")]
    public Guid Type { get; set; }

    [SfcParameter("d")]
    public GameServerMap Data { get; set; } = [];

    [SfcParameter("r", optional: true)]
    public long Revision { get; set; }

    [SfcParameter("p", optional: true)]
    public string? TemporalName { get; set; }

    /// <summary>0 when the event begins as it was scheduled, as with its end.</summary>
    [SfcParameter("as", optional: true)]
    public long AdjustedStart { get; set; }

    [SfcParameter("ae", optional: true)]
    public long AdjustedEnd { get; set; }

    [SfcParameter("aq", optional: true)]
    public long? Acquired { get; set; }

    [SfcParameter("su", optional: true)]
    public long? SpinUp { get; set; }

    [SfcParameter("dc", optional: true)]
    public long? Decay { get; set; }
}
