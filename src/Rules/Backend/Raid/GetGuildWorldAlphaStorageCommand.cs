/*
 * Brings what GetGuildSharedStorageRequest asks for. The event takes a GuildStoragePayload instead
 * of the command, so storage, version and resources have to be copied into one before it is
 * raised.
 */
using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The guild's raids.</summary>
[SfcServerEvent("n.guild.get_shared_storage_success")]
public sealed class GetGuildWorldAlphaStorageCommand : SfcServerEvent
{
    [SfcParameter("storage")] public WorldAlphaData.GuildWorldAlphaData Storage { get; set; } = new();
    [SfcParameter("version")] public long StorageVersion { get; set; }
    [SfcParameter("resources")] public List<ResourceData> UpdatedResource { get; set; } = [];

    public static BusEvent<GuildStoragePayload> GuildWorldAlphaStorageReceived { get; } = new();
}
