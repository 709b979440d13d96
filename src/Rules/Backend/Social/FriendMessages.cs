using System.Text.Json.Serialization;

namespace Social.Notification;

/// <summary>Somebody wants to be the player's friend.</summary>
[NotificationMessage("friend", "1")]
public sealed class FriendRequest : Message
{
    public string AccountIdSender { get; set; } = "";
}

/// <summary>Somebody has become the player's friend.</summary>
[NotificationMessage("friend", "2")]
public sealed class FriendRequestAccepted : Message
{
    [JsonPropertyName("accountIdInvited")]
    public string InvitedAccountId { get; set; } = "";
}

/// <summary>A friend wants a battle.</summary>
[NotificationMessage("friend", "3")]
public sealed class FriendlyBattleRequest : Message
{
    public string AccountIdSender { get; set; } = "";
}

/// <summary>A friend doesn't want the battle.</summary>
[NotificationMessage("friend", "4")]
public sealed class FriendlyBattleRequestRefusal : Message
{
    public string InvitedAccountId { get; set; } = "";
}
