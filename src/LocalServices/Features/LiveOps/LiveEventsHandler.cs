using Ombrel.Brimlo;

namespace Kelvar.LocalServices.Features;

/// <summary>No live events are running.</summary>
internal sealed class LiveEventsHandler : CommandHandler<BrimloEventFilterRequest, BrimloEventFilterResponse>
{
    protected override BrimloEventFilterResponse Handle(BrimloEventFilterRequest request, Session session) => new();
}
