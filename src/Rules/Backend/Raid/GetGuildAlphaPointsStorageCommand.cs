/*
 * Brings the guild's raid points with their version, which the event passes as two arguments.
 * PostGuildAlphaPointsStorageCommand has an event of its own, so hearing of both takes two
 * subscriptions.
 */
using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The guild's raid points.</summary>
[SfcServerEvent("n.guild.get_alpha_points_storage_success")]
public sealed class GetGuildAlphaPointsStorageCommand : SfcServerEvent
{
    [SfcParameter("storage")] public WorldAlphaData.GuildAlphaPointsData Storage { get; set; } = new();
    [SfcParameter("version")] public long StorageVersion { get; set; }

    public static BusEvent<WorldAlphaData.GuildAlphaPointsData, long> GuildAlphaPointsStorageReceived { get; } = new();
}
