using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>Redeems the code of a link for a letter. A code that doesn't count is no failure: the answer says why, and gives nothing.</summary>
internal sealed class DeepLinkHandler : PlayerCommandHandler<DeepLinkMessageCenterRequest, DeepLinkMessageCenterResponse>
{
    protected override DeepLinkMessageCenterResponse Handle(DeepLinkMessageCenterRequest request, Player player)
    {
        if (!Campaign.All.TryGetValue(request.SecretCode, out var campaign))
        {
            return new() { Status = RewardResponse.InvalidCode };
        }

        var accounts = player.World.Shared.Read<Redemptions>().AccountsByCode.GetValueOrDefault(request.SecretCode) ?? [];
        var status = accounts.Contains(player.Account.Id) ? RewardResponse.AlreadyRedeemedCode : campaign.Judge(player.Now, accounts.Count);
        if (status != RewardResponse.Success)
        {
            return new() { Status = status };
        }

        player.World.Shared.Open<Redemptions>().AccountsByCode[request.SecretCode] = [.. accounts, player.Account.Id];
        player.Mail.Send(campaign.Letter);
        return new() { Status = status, RewardAmount = Letter.All[campaign.Letter].Gift?.Amount ?? 1 };
    }

    /// <summary>Who has redeemed what.</summary>
    internal sealed class Redemptions
    {
        public Dictionary<string, List<long>> AccountsByCode { get; set; } = [];
    }
}
