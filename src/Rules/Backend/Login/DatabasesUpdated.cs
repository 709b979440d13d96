using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The server has other content now.</summary>
[SfcServerEvent("n.db.changes")]
public sealed class DatabasesUpdated : SfcServerEvent;
