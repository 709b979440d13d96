using System.Collections.Concurrent;
using Kelvar.LocalServices.GameServer;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.GameServer;

/// <summary>A command that nobody answers.</summary>
[SfcRequest("test.unknown")]
public sealed class UnknownRequest : SfcRequest<NumberResponse>;

/// <summary>Tells the server a number that must not be lost.</summary>
[SfcRequest("test.number")]
[IsCritical(CriticalLevel.High)]
public sealed class NumberRequest : SfcRequest<NumberResponse>
{
    [SfcParameter("n")]
    public int Number { get; set; }
}

[SfcResponse("test.number")]
public sealed class NumberResponse : SfcResponse
{
    [SfcParameter("n")]
    public string? Echo { get; set; }
}

public sealed class NumberHandler : CommandHandler<NumberRequest, NumberResponse>
{
    /// <summary>How often each number has come.</summary>
    public static ConcurrentDictionary<int, int> Received { get; } = new();

    protected override NumberResponse Handle(NumberRequest request, Session session)
    {
        Received.AddOrUpdate(request.Number, 1, (_, count) => count + 1);
        return new NumberResponse { Echo = request.Number.ToString() };
    }
}

/// <summary>A command whose reply comes without a member that the client needs.</summary>
[SfcRequest("test.incomplete")]
public sealed class IncompleteRequest : SfcRequest<CompleteResponse>;

[SfcResponse("test.incomplete")]
public sealed class CompleteResponse : SfcResponse
{
    [SfcParameter("needed")]
    public string? Needed { get; set; }
}

public sealed class IncompleteHandler : CommandHandler
{
    public override Type RequestType => typeof(IncompleteRequest);

    internal override SfcResponse Answer(SfcRequest request, Session session) => new();
}

/// <summary>Logs in again in place of the game's login.</summary>
[Service(typeof(ISfcConnectionService), 2)]
public sealed class TestConnectionService : ISfcConnectionService
{
    public Func<Task> Connect { get; set; } = () => Task.FromCanceled(new CancellationToken(canceled: true));

    public Task ConnectAsync() => Connect();
}
