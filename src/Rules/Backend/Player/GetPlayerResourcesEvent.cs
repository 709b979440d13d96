/*
 * Server event with a list of resources, plus a bus that passes such lists to subscribers.
 */
using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The player's resources changed on the server.</summary>
[SfcServerEvent("n.session.resources")]
public sealed class GetPlayerResourcesEvent : SfcServerEvent
{
    [SfcParameter("res")] public List<ResourceData> Resources { get; set; } = [];

    /// <summary>
    /// Static, so it is shared by all event instances and outlives them.
    /// </summary>
    public static BusEvent<List<ResourceData>> ResourcesUpdated { get; } = new();
}
