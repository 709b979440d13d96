namespace Kelvar;

/// <summary>Which of the player's three switches a notification obeys.</summary>
public enum NotificationFlag
{
    General = 0,
    Promotional = 1,
    Progress = 2,
}

/// <summary>A message that the system shows at a set time, while the player is busy elsewhere.</summary>
public interface IGameNotification
{
    /// <summary>Given when it is scheduled.</summary>
    int? Id { get; set; }

    string? Title { get; set; }

    string? Body { get; set; }

    DateTimeOffset? DeliveryTime { get; set; }

    TimeSpan? RepeatInterval { get; set; }

    /// <summary>How long its text stays true after that time; none for ever. Whoever was asleep then is late to show it.</summary>
    TimeSpan? StaysTrue { get; set; }

    bool Scheduled { get; }

    NotificationFlag Flag { get; set; }
}
