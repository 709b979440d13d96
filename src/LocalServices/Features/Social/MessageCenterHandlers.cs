/*
 * Answers a request for the message center with a new, unfilled response, whatever the session.
 */
namespace Kelvar.LocalServices.Features;

/// <summary>Nobody writes to players.</summary>
internal sealed class GetMessageCenterHandler : CommandHandler<GetMessageCenterRequest, GetMessageCenterResponse>
{
    protected override GetMessageCenterResponse Handle(GetMessageCenterRequest request, Session session) => new();
}
