/*
 * Arrives from the server unasked, with the storage version and two sets of flags.
 */
using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The game's session is open.</summary>
[SfcServerEvent("n.session.ready")]
public sealed class SessionReadyCommand : SfcServerEvent
{
    [SfcParameter("storageVersion")] public long StorageVersion { get; set; }
    [SfcParameter("skan_new")] public string SkanFlagsNew { get; set; } = "";
    [SfcParameter("skan_old")] public string SkanFlagsOld { get; set; } = "";

    /// <summary>
    /// Static, so one event serves the whole process; it passes no data on to its listeners.
    /// </summary>
    public static BusEvent SessionReady { get; } = new();
}
