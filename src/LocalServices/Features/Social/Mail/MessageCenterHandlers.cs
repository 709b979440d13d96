using System.Globalization;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

internal sealed class GetMessageCenterHandler : PlayerCommandHandler<GetMessageCenterRequest, GetMessageCenterResponse>
{
    protected override GetMessageCenterResponse Handle(GetMessageCenterRequest request, Player player)
    {
        // The game asks again when an event is over. What that still owes the player is to be in the mailbox by then.
        player.Shop.ForgetEnded();
        player.Draws.Boxes.ForgetEnded();
        return player.Mail.Fetch();
    }
}

internal sealed class UpdateMessageStatusHandler : PlayerCommandHandler<UpdateMessageStatusRequest, UpdateMessageStatusResponse>
{
    protected override UpdateMessageStatusResponse Handle(UpdateMessageStatusRequest request, Player player)
    {
        player.Mail.MarkAsSeen(request.SeenMessages, request.MessageTimestamps);
        return new();
    }
}

/// <summary>Hands out what mails bring.</summary>
internal abstract class ClaimMailHandler<TRequest, TResponse> : PlayerCommandHandler<TRequest, TResponse>
    where TRequest : SfcRequest<TResponse>
    where TResponse : ConsumedMailResponse, new()
{
    protected static TResponse Tell(RewardPayload rewards, Player player) =>
        new() { Rewards = rewards, UpdatedResources = player.Game.Resources, Trust = player.Game.TrustPoints, MessageCenterData = player.Mail.Describe() };
}

internal sealed class ConsumeMailHandler : ClaimMailHandler<ConsumeMailWithResource, ConsumeMailWithResourceResponse>
{
    protected override ConsumeMailWithResourceResponse Handle(ConsumeMailWithResource request, Player player) => Tell(player.Mail.Claim(request.MailId), player);
}

internal sealed class ConsumeAllMailHandler : ClaimMailHandler<ConsumeAllMailWithResourceRequest, ConsumeAllMailWithResourceResponse>
{
    protected override ConsumeAllMailWithResourceResponse Handle(ConsumeAllMailWithResourceRequest request, Player player) => Tell(player.Mail.ClaimAll(), player);
}

/// <summary>The game sends this again when the answer is late, so a notice that is gone already is no fault.</summary>
internal sealed class AcknowledgeMailHandler : PlayerCommandHandler<ConsumeMailAcknowledged, ConsumeMailAcknowledgedResponse>
{
    protected override ConsumeMailAcknowledgedResponse Handle(ConsumeMailAcknowledged request, Player player)
    {
        player.Mail.Delete(request.MailId);
        return new() { MessageCenterData = player.Mail.Describe() };
    }
}

/// <summary>The game sends this again until it has got through, so a letter that is gone already is no fault.</summary>
internal sealed class DeleteLetterHandler : PlayerCommandHandler<InGameMessagesConsumeRequest, InGameMessagesConsumeResponse>
{
    protected override InGameMessagesConsumeResponse Handle(InGameMessagesConsumeRequest request, Player player)
    {
        player.Mail.Delete(request.MsgId.ToString(CultureInfo.InvariantCulture));
        return new();
    }
}
