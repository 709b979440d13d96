/*
 * Reads, changes and looks up the names under which players are shown. A name is the chosen alias,
 * a "#" and four drawn digits. Change writes both the name and the number of changes left through
 * the account store, while Get and Find only read.
 */
using System.Globalization;
using Kelvar.LocalServices.Accounts;
using OmbrelNet.WebServices;

namespace Kelvar.LocalServices.Web;

/// <summary>The public names of the players. Digits behind them keep players with the same taste apart.</summary>
internal sealed class GamerIds(AccountStore accounts, Random random)
{
    /// <summary>
    /// Exclusive bound of the draw: 0 to 9999 fit the four digits of D4, and a larger bound would
    /// let names grow longer.
    /// </summary>
    private const int LastNumber = 10000;

    public static GetGamerIdResponse Get(Account player) => new()
    {
        AccountId = player.Id,
        ValidatedGamerId = player.GamerId,
        LatestAliasChangeStatus = player.GamerId == null ? GamerIdState.NotFound : GamerIdState.Validated,
        NbUpdateRemaining = player.GamerIdChangesLeft,
    };

    public ChangeGamerIdResponse Change(Account player, string alias)
    {
        if (alias.Length == 0 || !alias.All(char.IsLetterOrDigit))
        {
            return new ChangeGamerIdResponse { GamerId = player.GamerId, Result = ChangeGamerIdResponse.State.Forbidden };
        }

        if (player.GamerIdChangesLeft == 0)
        {
            return new ChangeGamerIdResponse { GamerId = player.GamerId, Result = ChangeGamerIdResponse.State.TooManyChanges };
        }

        var changed = accounts.Change(player.Id, account =>
        {
            // "Dragon" with a draw of 42 becomes "Dragon#0042".
            account.GamerId = string.Create(CultureInfo.InvariantCulture, $"{alias}#{random.Next(LastNumber):D4}");
            account.GamerIdChangesLeft--;
        });
        return new ChangeGamerIdResponse
        {
            GamerId = changed.GamerId,
            Result = player.GamerId == null ? ChangeGamerIdResponse.State.Created : ChangeGamerIdResponse.State.Updated,
        };
    }

    /// <summary>
    /// Ids that are no number, have no account or belong to a player without a name are left out,
    /// so the list can be shorter than the request.
    /// </summary>
    public GetGamerIdsResponse Find(string ids) => new()
    {
        List = [.. ids.Split(',')
            .Select(id => long.TryParse(id, CultureInfo.InvariantCulture, out var number) ? accounts.Find(number) : null)
            .Where(static account => account?.GamerId != null)
            .Select(static account => new GamerIdEntry { AccountId = account!.Id, ValidatedGamerId = account.GamerId })],
    };
}
