/*
 * Serves the command t.faulty, whose answer can be made to clash with the type the game reads it
 * as. FaultyHandler picks the answer by the Fault text of the request and sends a FaultyResponse,
 * whose parameters bear the names that ExpectedResponse declares as a number and an enumeration.
 */
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Framework;

[assembly: Ombrel.Support.Reflectable]

namespace Kelvar.Game.Tests.Backend;

/// <summary>Asks the server for an answer that the game cannot read.</summary>
[SfcRequest("t.faulty")]
public sealed class FaultyRequest : BackendRequest<BackendResponse>
{
    [SfcParameter("f")] public string Fault { get; set; } = "";
}

/// <summary>What the game expects.</summary>
[SfcResponse("t.faulty")]
public sealed class ExpectedResponse : BackendResponse
{
    [SfcParameter("n")] public int Number { get; set; }
    [SfcParameter("cns")] public NodeState State { get; set; }
}

/// <summary>What the server sends.</summary>
internal sealed class FaultyResponse : BackendResponse
{
    /// <summary>
    /// Text under the name "n", so that "many" can be sent where ExpectedResponse has an int.
    /// </summary>
    [SfcParameter("n", optional: true)] public string? Number { get; set; }
    [SfcParameter("cns", optional: true)] public string? State { get; set; }
}

internal sealed class FaultyHandler : CommandHandler<FaultyRequest, BackendResponse>
{
    /// <summary>
    /// One field is spoilt at a time: "unknown enumeration" still sends "1", which reads as a
    /// number, beside the state "Flying". Other texts, the default empty one included, leave both
    /// fields null.
    /// </summary>
    protected override BackendResponse Handle(FaultyRequest request, Session session) => request.Fault switch
    {
        "text for a number" => new FaultyResponse { Number = "many", State = "Started" },
        "unknown enumeration" => new FaultyResponse { Number = "1", State = "Flying" },
        _ => new FaultyResponse(),
    };
}
