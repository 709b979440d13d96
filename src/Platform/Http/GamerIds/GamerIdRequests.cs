using System.Collections;
using OmbrelNet.Framework;
using OmbrelNet.ServiceProvider;

namespace OmbrelNet.WebServices;

/// <summary>A command whose outcome goes into what is known of the player's own name.</summary>
public abstract class OwnGamerIdRequest<TBody, TResponse>(HttpMethod method, string command, TBody? body)
    : Request<TBody, TResponse>(Routes.OutsideServices, method, command, body)
    where TBody : class, new()
{
    private protected static IGamerIdInformation Information => Provider.Resolve<IGamerIdInformation>();

    private protected static IGamerIdInformationUpdater Updater => Provider.Resolve<IGamerIdInformationUpdater>();

    /// <summary>Shows the change at once, and takes it back when it does not get through.</summary>
    private protected IEnumerator SendChange(string gamerId, long? iconId)
    {
        var before = (Information.GamerId, Information.IconId);
        Updater.Update(gamerId, iconId: iconId);
        yield return base.Send();
        if (!Continue)
        {
            Updater.Update(before.GamerId, iconId: before.IconId);
        }
    }
}

/// <summary>Asks for the player's own name.</summary>
public sealed class GetGamerId(GetGamerIdBody? body = null)
    : OwnGamerIdRequest<GetGamerIdBody, GetGamerIdResponse>(HttpMethod.Get, "accountGamerId", body)
{
    protected override void OnResponseReceived()
    {
        var data = Payload!.Data!;
        Updater.Update(data.ValidatedGamerId, data.LatestAliasChangeStatus, data.AccountGamerIdIconId, data.NbUpdateRemaining);
    }
}

/// <summary>Gives the player another name, which counts once the server has looked at it.</summary>
public sealed class ChangeGamerId(ChangeGamerIdBody? body = null)
    : OwnGamerIdRequest<ChangeGamerIdBody, ChangeGamerIdResponse>(HttpMethod.Post, "changeAccountGamerId", body)
{
    public override IEnumerator Send() => SendChange(Body.Alias, Body.AccountGamerIdIconId);

    protected override void OnResponseReceived()
    {
        var data = Payload!.Data!;
        var isUnderWay = data.Result is ChangeGamerIdResponse.State.Created or ChangeGamerIdResponse.State.Updated
            or ChangeGamerIdResponse.State.OtherChangePending;
        Updater.Update(data.GamerId, isUnderWay ? GamerIdState.PendingValidation : GamerIdState.Refused);
    }
}

/// <summary>Asks whether the player's new name is allowed.</summary>
public sealed class GetGamerIdChangeState(GetGamerIdChangeStateBody? body = null)
    : OwnGamerIdRequest<GetGamerIdChangeStateBody, GetGamerIdChangeStateResponse>(HttpMethod.Get, "currentAccountGamerIdChangeState", body)
{
    protected override void OnResponseReceived()
    {
        var status = Payload!.Data!.CurrentAccountGamerIdChangeState switch
        {
            GetGamerIdChangeStateResponse.State.Validated => GamerIdState.Validated,
            GetGamerIdChangeStateResponse.State.Refused => GamerIdState.Refused,
            _ => GamerIdState.PendingValidation,
        };
        if (status == GamerIdState.Validated)
        {
            Updater.UpdateRemainingTries((short)(Information.RemainingTries - 1));
        }

        Updater.UpdateStatus(status);
    }
}

/// <summary>Gives the player another picture beside his name.</summary>
public sealed class ChangeGamerIdIconId(ChangeGamerIdIconIdBody? body = null)
    : OwnGamerIdRequest<ChangeGamerIdIconIdBody, ChangeGamerIdIconIdResponse>(HttpMethod.Post, "changeAccountGamerIdIconId", body)
{
    public override IEnumerator Send() => SendChange(Information.GamerId, Body.AccountGamerIdIconId);
}

/// <summary>Asks for the names of other players.</summary>
public sealed class GetGamerIds(GetGamerIdsBody? body = null)
    : Request<GetGamerIdsBody, GetGamerIdsResponse>(Routes.OutsideServices, HttpMethod.Get, "cachedAccountGamerIds", body);

/// <summary>Tells the moderators about an improper name.</summary>
public sealed class ReportGamerId(ReportGamerIdBody? body = null)
    : Request<ReportGamerIdBody, ReportGamerIdResponse>(Routes.OutsideServices, HttpMethod.Post, "reportGamerId", body);
