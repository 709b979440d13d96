using OmbrelNet.WebServices;

namespace Social;

/// <summary>How far a friendship is, and where it began.</summary>
public sealed record FriendshipInfo(FriendshipStatus State, FriendshipSource Source);
