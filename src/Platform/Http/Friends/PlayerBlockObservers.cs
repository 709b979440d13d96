/*
 * Edits the cached BlockedAccountsResponse in place when a block or unblock has been answered.
 * Both methods take the account id from the request and return false when the request is not of
 * the expected type.
 */
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Keeps the cached list of blocked players in step with what the player does.</summary>
[Interesting]
public static class PlayerBlockObservers
{
    [ResponseWrite(typeof(BlockAccountResponse), typeof(BlockedAccountsResponse), 0)]
    public static bool BlockAccount(object? request, object? response, CacheEntry entry) =>
        request is BlockAccountBody body && entry.Change<BlockedAccountsResponse>(cached => cached.AccountIds.Add(body.AccountId));

    /// <summary>
    /// Passes on what Remove returns, so an id that was not in the cached list counts as no change.
    /// </summary>
    [ResponseWrite(typeof(UnblockAccountResponse), typeof(BlockedAccountsResponse), 0)]
    public static bool UnblockAccount(object? request, object? response, CacheEntry entry) =>
        request is UnblockAccountBody body && entry.Object is BlockedAccountsResponse cached && cached.AccountIds.Remove(body.AccountId);
}
