using OmbrelNet.Framework;
using OmbrelNet.ServiceProvider;

namespace OmbrelNet.WebServices;

/// <summary>Asks for the player's own name.</summary>
public sealed class GetGamerId() : Request<GetGamerIdBody, GetGamerIdResponse>(HttpMethod.Get, "accountGamerId", null)
{
    protected override void OnResponseReceived()
    {
        if (Payload?.Data is { } data)
        {
            Provider.Resolve<IGamerIdInformationUpdater>().Update(
                data.ValidatedGamerId, data.LatestAliasChangeStatus, data.AccountGamerIdIconId, data.NbUpdateRemaining);
        }
    }
}

/// <summary>Gives the player another name, which counts once the server has looked at it.</summary>
public sealed class ChangeGamerId(ChangeGamerIdBody body)
    : Request<ChangeGamerIdBody, ChangeGamerIdResponse>(HttpMethod.Post, "changeAccountGamerId", body)
{
    protected override void OnResponseReceived()
    {
        if (Payload?.Data is { } data)
        {
            var isUnderWay = data.Result is ChangeGamerIdResponse.State.Created or ChangeGamerIdResponse.State.Updated
                or ChangeGamerIdResponse.State.OtherChangePending;
            Provider.Resolve<IGamerIdInformationUpdater>().Update(
                data.GamerId, isUnderWay ? GamerIdState.PendingValidation : GamerIdState.Refused);
        }
    }
}

/// <summary>Asks for the names of other players.</summary>
public sealed class GetGamerIds(GetGamerIdsBody body)
    : Request<GetGamerIdsBody, GetGamerIdsResponse>(HttpMethod.Get, "cachedAccountGamerIds", body);
