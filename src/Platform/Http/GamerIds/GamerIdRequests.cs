using System.Collections;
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

/// <summary>Tells the moderators about an improper name.</summary>
public sealed class ReportGamerId(ReportGamerIdBody body)
    : Request<ReportGamerIdBody, ReportGamerIdResponse>(HttpMethod.Post, "reportGamerId", body);

/// <summary>Asks whether the player's new name is allowed.</summary>
public sealed class GetGamerIdChangeState()
    : Request<GetGamerIdChangeStateBody, GetGamerIdChangeStateResponse>(HttpMethod.Get, "currentAccountGamerIdChangeState", null)
{
    protected override void OnResponseReceived()
    {
        if (Payload?.Data is not { } data)
        {
            return;
        }

        var information = Provider.Resolve<IGamerIdInformation>();
        var (status, usedTries) = data.CurrentAccountGamerIdChangeState switch
        {
            GetGamerIdChangeStateResponse.State.Validated => (GamerIdState.Validated, 1),
            GetGamerIdChangeStateResponse.State.Refused => (GamerIdState.Refused, 0),
            _ => (GamerIdState.PendingValidation, 0),
        };
        Provider.Resolve<IGamerIdInformationUpdater>().Update(
            information.GamerId, status, remainingTries: (short)(information.RemainingTries - usedTries));
    }
}

/// <summary>Gives the player another picture beside his name.</summary>
public sealed class ChangeGamerIdIconId(ChangeGamerIdIconIdBody body)
    : Request<ChangeGamerIdIconIdBody, ChangeGamerIdIconIdResponse>(HttpMethod.Post, "changeAccountGamerIdIconId", body)
{
    /// <summary>The picture changes at once; the server has nothing to look at first.</summary>
    public override IEnumerator Send()
    {
        Provider.Resolve<IGamerIdInformationUpdater>().Update(
            Provider.Resolve<IGamerIdInformation>().GamerId, iconId: Body.AccountGamerIdIconId);
        return base.Send();
    }
}
