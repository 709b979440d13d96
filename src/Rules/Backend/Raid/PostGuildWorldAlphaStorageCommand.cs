/*
 * Shares the payload type with GetGuildWorldAlphaStorageCommand but has its own event. It carries
 * no resources, which the payload allows, since they may be null there.
 */
using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The guild's raids, which somebody has changed.</summary>
[SfcServerEvent("n.guild.post_shared_storage_success")]
public sealed class PostGuildWorldAlphaStorageCommand : SfcServerEvent
{
    [SfcParameter("storage")] public WorldAlphaData.GuildWorldAlphaData Storage { get; set; } = new();
    [SfcParameter("version")] public long StorageVersion { get; set; }

    public static BusEvent<GuildStoragePayload> GuildWorldAlphaStorageReceived { get; } = new();
}
