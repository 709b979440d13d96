using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Brings the attribution flags up to date.</summary>
[SfcRequest("n.update_skan_flags")]
public sealed class UpdateSkanFlagsRequest : BackendRequest<BackendResponse>, IRepeatable;
