/*
 * Edits cached friend and suggestion lists after a request has been answered. Each public method
 * names in its attribute the response it follows and the cached type it edits, and gets both sides
 * of the exchange as plain objects, which it checks by pattern before use. Most edits run through
 * Remove or AddPending, which change the entry by way of CacheEntry.Change.
 */
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Keeps the cached lists of friends in step with what the player does. A refusal changes nothing.</summary>
[Interesting]
public static class FriendListObservers
{
    [ResponseWrite(typeof(AcceptFriendRequestResponse), typeof(GetFriendsResponse), 0)]
    public static bool AcceptFriendRequest(object? request, object? response, CacheEntry entry)
    {
        // Needs a successful answer and an entry that is already in the cached list. An unknown
        // account is not added, as the answer brings no data to build it from.
        if (request is not AcceptFriendRequestBody body
            || response is not AcceptFriendRequestResponse { FailureReason: AcceptFriendRequestResponse.FailureReasonCode.None }
            || (entry.Object as GetFriendsResponse)?.List.Find(known => known.FriendAccountId == body.AccountId) is not { } friend)
        {
            return false;
        }

        // Changes the cached object in place; true tells the caller that it was altered.
        friend.FriendshipStatus = FriendshipStatus.Confirmed;
        return true;
    }

    /// <summary>
    /// The response holds no data, so the account to drop comes from the request.
    /// </summary>
    [ResponseWrite(typeof(DeclineFriendRequestResponse), typeof(GetFriendsResponse), 0)]
    public static bool DeclineFriendRequest(object? request, object? response, CacheEntry entry) =>
        request is DeclineFriendRequestBody body && Remove(entry, body.AccountId);

    [ResponseWrite(typeof(RemoveFriendResponse), typeof(GetFriendsResponse), 0)]
    public static bool RemoveFriend(object? request, object? response, CacheEntry entry) =>
        request is RemoveFriendBody body && Remove(entry, body.AccountId);

    /// <summary>
    /// The pattern needs at least one successful account; null or an empty list changes nothing. If
    /// three were asked and two succeeded, just those two are added.
    /// </summary>
    [ResponseWrite(typeof(SendFriendRequestByAccountIdResponse), typeof(GetFriendsResponse), 0)]
    public static bool SendFriendRequestByAccountId(object? request, object? response, CacheEntry entry) =>
        response is SendFriendRequestByAccountIdResponse { SuccessfulFriends: [_, ..] asked } && AddPending(entry, asked);

    /// <summary>
    /// The request names a gamer id, so the account id for the list is taken from the answer.
    /// </summary>
    [ResponseWrite(typeof(SendFriendRequestByGamerIdResponse), typeof(GetFriendsResponse), 0)]
    public static bool SendFriendRequestByGamerId(object? request, object? response, CacheEntry entry) =>
        response is SendFriendRequestByGamerIdResponse { FailureReason: SendFriendRequestByGamerIdResponse.FailureReasonCode.None } sent
        && AddPending(entry, [sent.AccountId]);

    /// <summary>
    /// Works on the suggestions, not on the friend list, and takes the id from the request because
    /// the answer is empty.
    /// </summary>
    [ResponseWrite(typeof(AddSuggestedFriendResponse), typeof(GetSuggestedFriendsResponse), 0)]
    public static bool AddSuggestedFriend(object? request, object? response, CacheEntry entry) =>
        request is AddSuggestedFriendBody body
        && entry.Change<GetSuggestedFriendsResponse>(cached => cached.List.Add(new SuggestedFriendEntry { SuggestedFriendAccountId = body.AccountId }));

    private static bool Remove(CacheEntry entry, long accountId) =>
        entry.Change<GetFriendsResponse>(cached => cached.List.RemoveAll(friend => friend.FriendAccountId == accountId));

    /// <summary>
    /// The ids are all that is known, so status and source are set here. Left unset, they would
    /// read as Confirmed and Facebook, the zero members.
    /// </summary>
    private static bool AddPending(CacheEntry entry, IEnumerable<long> accountIds) => entry.Change<GetFriendsResponse>(
        cached => cached.List.AddRange(accountIds.Select(static id => new FriendEntry
        {
            FriendAccountId = id,
            FriendshipStatus = FriendshipStatus.SentPending,
            FriendshipSource = FriendshipSource.InGame,
        })));
}
