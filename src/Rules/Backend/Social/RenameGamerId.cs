/*
 * Neither the request nor the response declares a field for the name; the answer brings the
 * resources as updated.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Pays for another public name.</summary>
[SfcRequest("n.player.rename_gamerid")]
public sealed class RenameGamerIdRequest : BackendRequest<RenameGamerIdResponse>, IRepeatable;

[SfcResponse("n.player.rename_gamerid")]
public sealed class RenameGamerIdResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
}
