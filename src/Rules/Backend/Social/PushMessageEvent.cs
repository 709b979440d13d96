using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A push message. A desktop has no service for those, so they come over the game's session.</summary>
[SfcServerEvent("n.push.message")]
public sealed class PushMessageEvent : SfcServerEvent
{
    /// <summary>None for a message to this player alone.</summary>
    [SfcParameter("topic", optional: true)] public string? Topic { get; set; }

    [SfcParameter("data")] public Dictionary<string, string> Data { get; set; } = [];
}
