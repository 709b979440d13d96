using System.Globalization;

namespace Kelvar.LocalServices.Features;

/// <summary>Stands in for a push service: its messages take the game's session, and one who is away learns the same from the next login.</summary>
public static class PushMessages
{
    /// <param name="topic">With one, only a game that follows it takes the message.</param>
    public static void Push(this ServiceWorld world, long accountId, Social.Notification.Message message, string? topic = null)
    {
        message.Timestamp = world.Now.ToString(CultureInfo.InvariantCulture);
        world.Online.Push(accountId, new PushMessageEvent { Topic = topic, Data = message.ToData() });
    }
}
