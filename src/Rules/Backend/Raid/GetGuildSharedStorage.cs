using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for the guild's raids, which come as an event.</summary>
[SfcRequest("n.guild.get_shared_storage")]
public sealed class GetGuildSharedStorageRequest : BackendRequest<GetGuildSharedStorageResponse>, IRepeatable;

[SfcResponse("n.guild.get_shared_storage")]
public sealed class GetGuildSharedStorageResponse : BackendResponse;
