/*
 * Writes notifications to a JSON file as small records, and later fills blank notifications from
 * the given platform with them. GameNotificationsManager saves when the window loses the focus,
 * and loads at initialization and on return.
 */
using System.Text.Json;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Keeps the notifications that outlast the player's return.</summary>
public interface IPendingNotificationsSerializer
{
    void Serialize(IEnumerable<PendingNotification> notifications);

    List<IGameNotification> Deserialize(IGameNotificationsPlatform platform);
}

/// <summary>Keeps them in one file, which is only there while there are any.</summary>
public sealed class PendingNotificationsSerializer(string path) : IPendingNotificationsSerializer
{
    public void Serialize(IEnumerable<PendingNotification> notifications)
    {
        var saved = notifications.Select(static pending => Saved.Of(pending.Notification)).ToList();
        if (saved.Count > 0)
        {
            AtomicFile.TryWriteText(path, JsonSerializer.Serialize(saved));
        }
        else if (File.Exists(path))
        {
            // A file left behind would bring its old reminders back at the next Deserialize.
            HeldFile.WaitFor(() => File.Delete(path));
        }
    }

    public List<IGameNotification> Deserialize(IGameNotificationsPlatform platform)
    {
        try
        {
            var saved = File.Exists(path) ? JsonSerializer.Deserialize<List<Saved>>(HeldFile.WaitFor(() => File.ReadAllText(path))) : null;
            return saved?.ConvertAll(entry => entry.Fill(platform.CreateNotification())) ?? [];
        }
        catch (Exception error) when (error is JsonException or IOException)
        {
            // Only unreadable JSON and file errors end in an empty list; other exceptions go on to
            // the caller.
            Log.Warning($"The notifications in {path} cannot be read and are dropped: {error.Message}");
            return [];
        }
    }

    /// <summary>
    /// Id and StaysTrue aren't kept: a loaded notification gets a new Id when it is scheduled.
    /// </summary>
    private sealed record Saved(string? Title, string? Body, DateTimeOffset? DeliveryTime, TimeSpan? RepeatInterval, NotificationFlag Flag)
    {
        public static Saved Of(IGameNotification from) => new(from.Title, from.Body, from.DeliveryTime, from.RepeatInterval, from.Flag);

        /// <summary>
        /// Takes the record apart by position, so the order must match its parameters. Title and
        /// Body are both strings, and swapping them would still compile.
        /// </summary>
        public IGameNotification Fill(IGameNotification empty)
        {
            (empty.Title, empty.Body, empty.DeliveryTime, empty.RepeatInterval, empty.Flag) = this;
            return empty;
        }
    }
}
