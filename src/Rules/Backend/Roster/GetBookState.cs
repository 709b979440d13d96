using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for the book of dragons.</summary>
[SfcRequest("n.book.get")]
public sealed class GetBookStateRequest : BackendRequest<GetBookStateResponse>, IRepeatable;

[SfcResponse("n.book.get")]
public sealed class GetBookStateResponse : BookResponse;
