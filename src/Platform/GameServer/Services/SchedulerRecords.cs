/*
 * Carries the requests and replies for scheduling an event and for listing those between two
 * times. An event goes out as a key and a time and returns as a SchedulerEvent with the same two
 * wire names.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

[SfcRequest("c.se")]
[IsCritical(CriticalLevel.Low)]
public sealed class SchedulerScheduleEventRequest : SfcRequest<SchedulerScheduleEventResponse>
{
    [SfcParameter("k")]
    public string? Key { get; set; }

    [SfcParameter("t")]
    public long Time { get; set; }
}

[SfcResponse("c.se")]
public sealed class SchedulerScheduleEventResponse : SfcResponse;

[SfcRequest("c.sg")]
public sealed class SchedulerGetEventsRequest : SfcRequest<SchedulerGetEventsResponse>
{
    /// <summary>
    /// Both bounds are 0 until set, and nothing here checks their order.
    /// </summary>
    [SfcParameter("ft")]
    public long FromTime { get; set; }

    [SfcParameter("tt")]
    public long ToTime { get; set; }
}

[SfcResponse("c.sg")]
public sealed class SchedulerGetEventsResponse : SfcResponse
{
    [SfcParameter("ne")]
    public long NumEvents { get; set; }

    [SfcParameter("e")]
    public List<SchedulerEvent> Events { get; set; } = [];
}

public sealed class SchedulerEvent
{
    [SfcParameter("k")]
    public string? Key { get; set; }

    [SfcParameter("t")]
    public long Time { get; set; }
}
