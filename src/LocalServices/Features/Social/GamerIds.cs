/*
 * Gives players their public names, changes them for runes, and takes them away after reports.
 * Change checks for obstacles, finds free digits and lets Review judge, charge and store the name
 * at once. The verdict is only held back: until HeardAt, StateOf says pending and Get shows the
 * former name and count. Reports gather in the offender's account until Reset removes the name and
 * bars it for everybody. The state is derived each time from the wish, the name and the reset
 * mark, and is not stored.
 */
using System.Globalization;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.Web;
using OmbrelNet.WebServices;
using Zodireru.Toolbox;
using ChangeState = OmbrelNet.WebServices.GetGamerIdChangeStateResponse.State;
using Outcome = OmbrelNet.WebServices.ChangeGamerIdResponse.State;
using ReportResult = OmbrelNet.WebServices.ReportGamerIdResponse.FailureReasonCode;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// The public names of the players. Digits behind them keep players with the same taste apart. A name is judged and paid for
/// when it is sent; its owner hears the verdict a moment later.
/// </summary>
internal sealed class GamerIds(ServiceWorld world) : IWebFeature
{
    /// <summary>
    /// The digits run from 0000 to 9999.
    /// </summary>
    private const int TagLimit = 10000;
    private const int RefusalsOfADay = 5;
    private const int ReportsThatReset = 3;
    private const long TimeOfReview = 3 * TimeSpan.MillisecondsPerSecond;

    /// <summary>The account that goes by a name with its digits, real or neighbour.</summary>
    public static long? FindOwner(ServiceWorld world, string gamerId)
    {
        // Case does not tell names apart: "raven#0042" and "Raven#0042" have the same owner.
        bool IsIt(string? name) => string.Equals(name, gamerId, StringComparison.OrdinalIgnoreCase);
        return world.Accounts.Ids.Concat(world.Neighbours.All.Where(neighbour => IsIt(neighbour.GamerId)).Select(neighbour => neighbour.Id))
            .Select(world.Accounts.Find).FirstOrDefault(account => IsIt(account!.GamerId))?.Id;
    }

    public void Offer(WebCommandTable commands)
    {
        commands.Add("accountGamerId", call => Get(Begun(call.Player)));
        commands.Add("cachedAccountGamerIds", Find);
        commands.Add("currentAccountGamerIdChangeState", call => GetChangeState(call.Player));
        commands.Add("changeAccountGamerId", call => Change(call.Player, call.ReadBody<ChangeGamerIdBody>()));
        commands.Add("changeAccountGamerIdIconId", call => ChangeIcon(call.Player, call.ReadBody<ChangeGamerIdIconIdBody>()));
        commands.Add("reportGamerId", call => Report(call.Player, call.ReadBody<ReportGamerIdBody>()));
    }

    /// <summary>The name is asked for before the game is, and a prepared player brings one along.</summary>
    private Account Begun(Account account)
    {
        if (account.Player == null && world.Newcomer != null)
        {
            world.ChangePlayer(account.Id, static _ => { });
        }

        // The account is looked up again so that the answer shows what the change has brought
        // along.
        return world.Accounts.Find(account.Id)!;
    }

    public GetGamerIdResponse Get(Account player)
    {
        var state = StateOf(player);
        // An approved name is already stored and its change already deducted, so both are hidden
        // until the verdict is heard. With 2 changes left, 1 is stored after the wish but 2 are
        // shown. A refused wish has altered neither and needs no hiding.
        var unheard = state == GamerIdState.PendingValidation && player.GamerIdWish is { IsApproved: true } wish ? wish : null;
        return new()
        {
            AccountId = player.Id,
            ValidatedGamerId = unheard == null ? player.GamerId : unheard.Before,
            LatestAliasChangeStatus = state,
            NbUpdateRemaining = (short)(ChangesLeft(player) + (unheard == null ? 0 : 1)),
            AccountGamerIdIconId = player.GamerIconId,
        };
    }

    /// <summary>
    /// A name that was reset has no state of its own here and is told as NotFound.
    /// </summary>
    public GetGamerIdChangeStateResponse GetChangeState(Account player) => new()
    {
        CurrentAccountGamerIdChangeState = StateOf(player) switch
        {
            GamerIdState.Validated => ChangeState.Validated,
            GamerIdState.PendingValidation => ChangeState.PendingValidation,
            GamerIdState.Refused => ChangeState.Refused,
            _ => ChangeState.NotFound,
        },
    };

    public ChangeGamerIdResponse Change(Account player, ChangeGamerIdBody wish)
    {
        if (StateOf(player) == GamerIdState.PendingValidation)
        {
            return new() { GamerId = player.GamerIdWish!.GamerId, Result = Outcome.OtherChangePending };
        }

        if (FindObstacle(player, wish.Alias) is { } obstacle)
        {
            return new() { GamerId = player.GamerId, Result = obstacle };
        }

        // Whether the name is created or updated is settled before Review stores it. The answer
        // does not tell a refusal; the player learns of that through the state.
        var (gamerId, result) = (AddFreeTag(wish.Alias), player.GamerId == null ? Outcome.Created : Outcome.Updated);
        world.Accounts.Change(player.Id, account => Review(account, gamerId, wish.AccountGamerIdIconId));
        return new() { GamerId = gamerId, Result = result };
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
        // The name must match exactly, so a complaint about a former name does not count against
        // the present one.
        var result = world.Accounts.Find(report.OffenderAccountId) is not { } offender || string.IsNullOrEmpty(report.Category) ? ReportResult.BadFormat
            : offender.GamerId == null || offender.GamerId != report.OffenderGamerId ? ReportResult.OutOfDate
            : ReportResult.Success;
        if (result == ReportResult.Success)
        {
            world.Accounts.Change(report.OffenderAccountId, account =>
            {
                // A second report by the same player replaces his category and does not raise the
                // count.
                account.GamerIdReports[player.Id] = report.Category;
                if (account.GamerIdReports.Count >= ReportsThatReset || Moderation.UpholdsReport(account.GamerId!))
                {
                    Reset(account);
                }
            });
        }

        return new ReportGamerIdResponse { FailureReason = result };
    }

    /// <summary>Who has never had a name has all changes, whatever an older save says.</summary>
    private static int ChangesLeft(Account player) => player is { GamerId: null, IsGamerIdReset: false } ? SocialConfig.GamerIds : player.GamerIdChangesLeft;

    /// <summary>
    /// The order matters: a refusal stays pending until HeardAt, and after that it outranks a name
    /// the player still has. Only a new wish or a reset ends it.
    /// </summary>
    private GamerIdState StateOf(Account player) => player switch
    {
        { GamerIdWish: { } wish } when world.Now < wish.HeardAt => GamerIdState.PendingValidation,
        { GamerIdWish.IsApproved: false } => GamerIdState.Refused,
        { GamerId: not null } => GamerIdState.Validated,
        _ => player.IsGamerIdReset ? GamerIdState.Reset : GamerIdState.NotFound,
    };

    /// <summary>
    /// The first obstacle found is the one told. A null alias fails the length pattern and is
    /// Forbidden, so the later tests can rely on a text of ASCII letters and digits.
    /// </summary>
    private Outcome? FindObstacle(Account player, string? alias) =>
        alias is not { Length: >= GamerIdValidators.ShortestAlias and <= GamerIdValidators.LongestAlias } || !alias.All(char.IsAsciiLetterOrDigit) ? Outcome.Forbidden
        : ChangesLeft(player) <= 0 ? Outcome.TooManyChanges
        : player.GamerIdRefusals.Count(IsOfTheLastDay) >= RefusalsOfADay ? Outcome.TooManyAliasRefused
        : world.Shared.Read<BurntAliases>().All.Contains(alias.ToLowerInvariant()) ? Outcome.Burnt
        : null;

    /// <summary>
    /// This is a sliding span of 24 hours, not a calendar day.
    /// </summary>
    private bool IsOfTheLastDay(long time) => world.Now - time < TimeSpan.MillisecondsPerDay;

    private string AddFreeTag(string alias)
    {
        // The search starts at a random tag and wraps round: from 9998 it goes on to 9999, 0000
        // and 0001. Each tag is tried at most once, and the refusal comes only when all are taken.
        var first = world.Random.Next(TagLimit);
        return Enumerable.Range(first, TagLimit).Select(tag => string.Create(CultureInfo.InvariantCulture, $"{alias}#{tag % TagLimit:D4}"))
            .FirstOrDefault(gamerId => FindOwner(world, gamerId) == null) ?? throw new WebRefusal("Too many players have that name.");
    }

    private void Review(Account account, string gamerId, int? iconId)
    {
        // The former name must be noted here, before it is overwritten below.
        account.GamerIdWish = new GamerIdWish(gamerId, account.GamerId, IsApproved: !Moderation.Refuses(gamerId), world.Now + TimeOfReview);
        if (!account.GamerIdWish.IsApproved)
        {
            // A refusal costs neither runes nor a change, but counts towards the daily limit.
            // Older refusals are dropped on the way.
            account.GamerIdRefusals = [.. account.GamerIdRefusals.Where(IsOfTheLastDay), world.Now];
            return;
        }

        // A first name is free, and so is the one after a reset, because both start from null. The
        // price depends on the changes left, so the charge comes before they are lowered.
        if (account.GamerId != null)
        {
            world.ChangePlayer(account.Id, player => Charge(player, ChangesLeft(account)));
        }

        // This must precede the new name and the clearing of the reset mark, because ChangesLeft
        // reads both. For a first name it gives the full allowance, and 3 would be stored as 2.
        account.GamerIdChangesLeft = (short)(ChangesLeft(account) - 1);
        account.GamerId = gamerId;
        account.GamerIconId = iconId ?? account.GamerIconId;
        account.IsGamerIdReset = false;
        // The reports were about the former name.
        account.GamerIdReports.Clear();
    }

    private static void Charge(Player player, int changesLeft)
    {
        var cost = player.Content.Options.SocialConfig?.GetRenameCost(changesLeft) ?? 0;
        // The throw comes before the assignment, so a wallet that is too small is left as it was.
        // Exactly the cost is enough.
        player.Wallet[ResourceType.Rune] -= player.Wallet[ResourceType.Rune] >= cost ? cost : throw new WebRefusal($"Another name takes {cost} runes.");
    }

    /// <summary>Nobody may have that name again, and its owner can always choose another.</summary>
    private void Reset(Account account)
    {
        // The name is barred without its digits: "Raven#0042" bars "raven" with any tag. It has to
        // be read before the next line clears it.
        world.Shared.Open<BurntAliases>().All.Add(account.GamerId!.Split('#')[0].ToLowerInvariant());
        account.GamerId = null;
        // Without this, StateOf would go on judging by the old wish and not report the reset.
        account.GamerIdWish = null;
        account.IsGamerIdReset = true;
        // With the reset mark set, the stored count applies and not the full allowance, so 0 is
        // raised to 1 while 2 stays 2.
        account.GamerIdChangesLeft = Math.Max(account.GamerIdChangesLeft, (short)1);
        account.GamerIdReports.Clear();
        world.ChangePlayer(account.Id, player => player.Mail.Notify("mail_name_reset_title", "mail_name_reset_text"));
    }

    private sealed class BurntAliases
    {
        /// <summary>In small letters.</summary>
        public HashSet<string> All { get; set; } = [];
    }
}

/// <summary>The name that a player has last asked for.</summary>
/// <param name="Before">The name until then.</param>
/// <param name="HeardAt">From when on the verdict is told, in Unix milliseconds.</param>
public sealed record GamerIdWish(string GamerId, string? Before, bool IsApproved, long HeardAt);
