/*
 * Carries the requests and replies for reading an account's resources and for donating to another
 * player. It also makes the operation ids: a donation request takes one from
 * ResourceTransformation when it is constructed.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

[SfcRequest("c.rg")]
public sealed class ResourceGetAccountResourcesRequest : SfcRequest<ResourceGetAccountResourcesResponse>;

[SfcResponse("c.rg")]
public sealed class ResourceGetAccountResourcesResponse : SfcResponse
{
    [SfcParameter("r")]
    public List<AccountResources>? Resources { get; set; }
}

public sealed class AccountResources
{
    [SfcParameter("t")]
    public long Type { get; set; }

    [SfcParameter("a")]
    public long Amount { get; set; }
}

/// <summary>Gives resources to another player. Its uid lets the server recognise one that comes twice.</summary>
[SfcRequest("c.rd")]
[IsCritical(CriticalLevel.High)]
public sealed class RegisterResourceDonationRequest : SfcRequest<RegisterResourceDonationResponse>
{
    [SfcParameter("ai")]
    public long ReceiverAccountId { get; set; }

    [SfcParameter("t")]
    public long Type { get; set; }

    [SfcParameter("a")]
    public long Amount { get; set; }

    /// <summary>
    /// Sending the same object again repeats the id; a new request gets a new one.
    /// </summary>
    [SfcParameter("o")]
    public long OperationUid { get; set; } = ResourceTransformation.GetOperationUid();
}

[SfcResponse("c.rd")]
public sealed class RegisterResourceDonationResponse : SfcResponse
{
    [SfcParameter("sd")]
    public bool Success { get; set; }
}

public static class ResourceTransformation
{
    /// <summary>
    /// The shift leaves the low 8 bits free for the counter: time 1000 and count 5 give 1000 * 256
    /// + 5 = 256005.
    /// </summary>
    private const int CounterBits = 8;

    /// <summary>
    /// Shared by all threads, hence the Interlocked increment. Only its low byte is used, so 255 is
    /// followed by 0.
    /// </summary>
    private static long _transformCount;

    /// <summary>The server's time with a counter behind it: 256 of them differ within a millisecond.</summary>
    public static long GetOperationUid() =>
        (CurrentSession.ServerTime << CounterBits) | (byte)Interlocked.Increment(ref _transformCount);
}
