/*
 * Has the same fields as GetGuildAlphaPointsStorageCommand but another server event and its own
 * bus event, so a change to the shape of one usually concerns the other too.
 */
using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The guild's raid points, which somebody has changed.</summary>
[SfcServerEvent("n.guild.post_alpha_points_storage_success")]
public sealed class PostGuildAlphaPointsStorageCommand : SfcServerEvent
{
    [SfcParameter("storage")] public WorldAlphaData.GuildAlphaPointsData Storage { get; set; } = new();
    [SfcParameter("version")] public long StorageVersion { get; set; }

    public static BusEvent<WorldAlphaData.GuildAlphaPointsData, long> GuildAlphaPointsStorageReceived { get; } = new();
}
