/*
 * Asks without arguments and gets back only resources, so the answer tells nothing of the guild
 * itself.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Pays for a new guild.</summary>
[SfcRequest("n.guild.create")]
public sealed class CreateGuildRequest : BackendRequest<CreateGuildResponse>, IRepeatable;

[SfcResponse("n.guild.create")]
public sealed class CreateGuildResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
}
