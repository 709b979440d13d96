using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Tells that the player has joined a guild for the first time.</summary>
[SfcRequest("n.guild.joined")]
public sealed class JoinedGuildRequest : BackendRequest<JoinedGuildResponse>, IRepeatable;

[SfcResponse("n.guild.joined")]
public sealed class JoinedGuildResponse : BackendResponse
{
    [SfcParameter("guild")] public PlayerGuildData GuildData { get; set; } = new();
}
