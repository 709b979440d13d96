/*
 * Sends a complete raid storage with a version, not a change to one battle. The answer has no
 * fields; changed raids are announced by PostGuildWorldAlphaStorageCommand.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Replaces the guild's raids, for tests.</summary>
[SfcRequest("n.cheat.post_shared_guild_storage")]
public sealed class PostGuildSharedStorageRequest : BackendRequest<PostGuildSharedStorageResponse>, IRepeatable
{
    [SfcParameter("storage")] public WorldAlphaData.GuildWorldAlphaData Storage { get; set; } = new();
    [SfcParameter("version")] public long Version { get; set; }
}

[SfcResponse("n.cheat.post_shared_guild_storage")]
public sealed class PostGuildSharedStorageResponse : BackendResponse;
