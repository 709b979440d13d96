using System.Globalization;
using OmbrelNet.WebServices;
using ReportResult = OmbrelNet.WebServices.ReportGamerIdResponse.FailureReasonCode;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// The public names of the players. Digits behind them keep players with the same taste apart. There are no moderators: a
/// name of the right form counts at once.
/// </summary>
internal sealed class GamerIds(ServiceWorld world) : IWebFeature
{
    private const int LastNumber = 10000;

    public void Offer(WebCommandTable commands)
    {
        commands.Add("accountGamerId", call => Get(call.Player));
        commands.Add("cachedAccountGamerIds", Find);
        commands.Add("currentAccountGamerIdChangeState", call => GetChangeState(call.Player));
        commands.Add("changeAccountGamerId", call => Change(call.Player, call.ReadBody<ChangeGamerIdBody>()));
        commands.Add("changeAccountGamerIdIconId", call => ChangeIcon(call.Player, call.ReadBody<ChangeGamerIdIconIdBody>()));
        commands.Add("reportGamerId", call => Report(call.Player, call.ReadBody<ReportGamerIdBody>()));
    }

    public static GetGamerIdResponse Get(Account player) => new()
    {
        AccountId = player.Id,
        ValidatedGamerId = player.GamerId,
        LatestAliasChangeStatus = player.GamerId == null ? GamerIdState.NotFound : GamerIdState.Validated,
        NbUpdateRemaining = player.GamerIdChangesLeft,
        AccountGamerIdIconId = player.GamerIconId,
    };

    public static GetGamerIdChangeStateResponse GetChangeState(Account player) => new()
    {
        CurrentAccountGamerIdChangeState =
            player.GamerId == null ? GetGamerIdChangeStateResponse.State.NotFound : GetGamerIdChangeStateResponse.State.Validated,
    };

    public ChangeGamerIdResponse Change(Account player, ChangeGamerIdBody wish)
    {
        var result = ChangeGamerIdResponse.State.Forbidden;
        if (wish.Alias is { Length: >= 3 and <= 16 } alias && alias.All(char.IsLetterOrDigit))
        {
            player = world.Accounts.Change(player.Id, account => result = Rename(account, wish));
        }

        return new ChangeGamerIdResponse { GamerId = player.GamerId, Result = result };
    }

    public ChangeGamerIdIconIdResponse ChangeIcon(Account player, ChangeGamerIdIconIdBody wish)
    {
        world.Accounts.Change(player.Id, account => account.GamerIconId = wish.AccountGamerIdIconId);
        return new ChangeGamerIdIconIdResponse { Result = ChangeGamerIdIconIdResponse.State.Updated };
    }

    public GetGamerIdsResponse Find(WebCall call) => new()
    {
        List =
        [
            .. from account in call.FindAccounts("webResourceIds", world.Accounts)
               where account.GamerId != null
               select new GamerIdEntry { AccountId = account.Id, ValidatedGamerId = account.GamerId, AccountGamerIdIconId = account.GamerIconId },
        ],
    };

    /// <summary>Notes the complaint in the offender's account, one for each player who has complained.</summary>
    public ReportGamerIdResponse Report(Account player, ReportGamerIdBody report)
    {
        var result = world.Accounts.Find(report.OffenderAccountId) is not { } offender || string.IsNullOrEmpty(report.Category) ? ReportResult.BadFormat
            : offender.GamerId != report.OffenderGamerId ? ReportResult.OutOfDate
            : ReportResult.Success;
        if (result == ReportResult.Success)
        {
            world.Accounts.Change(report.OffenderAccountId, account => account.GamerIdReports[player.Id] = report.Category);
        }

        return new ReportGamerIdResponse { FailureReason = result };
    }

    private ChangeGamerIdResponse.State Rename(Account account, ChangeGamerIdBody wish)
    {
        if (account.GamerIdChangesLeft <= 0)
        {
            return ChangeGamerIdResponse.State.TooManyChanges;
        }

        var isFirst = account.GamerId == null;
        account.GamerId = string.Create(CultureInfo.InvariantCulture, $"{wish.Alias}#{world.Random.Next(LastNumber):D4}");
        account.GamerIconId = wish.AccountGamerIdIconId ?? account.GamerIconId;
        account.GamerIdChangesLeft--;
        account.GamerIdReports.Clear();
        return isFirst ? ChangeGamerIdResponse.State.Created : ChangeGamerIdResponse.State.Updated;
    }
}
