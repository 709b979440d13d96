using System.Reflection;
using System.Text.Json;
using Kelvar;

namespace Social.Notification;

/// <summary>Says by which two words a push message is known to be of this kind.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NotificationMessageAttribute(string feature, string action) : Attribute
{
    public string Feature { get; } = feature;

    public string Action { get; } = action;
}

/// <summary>A push message. It travels as a flat map of texts, so every field is a text, the ids too.</summary>
public abstract class Message
{
    private const string FeatureKey = "feature";
    private const string ActionKey = "action";

    private static readonly Dictionary<string, Type> MessagesClasses = typeof(Message).Assembly.GetTypes()
        .Where(static type => type.IsDefined(typeof(NotificationMessageAttribute)))
        .ToDictionary(static type => $"{KindOf(type).Feature} {KindOf(type).Action}", StringComparer.OrdinalIgnoreCase);

    /// <summary>Unix milliseconds.</summary>
    public string Timestamp { get; set; } = "";

    /// <summary>None for a kind that isn't known.</summary>
    public static Message? FromData(IReadOnlyDictionary<string, string> data) =>
        MessagesClasses.TryGetValue($"{data.GetValueOrDefault(FeatureKey)} {data.GetValueOrDefault(ActionKey)}", out var type)
            ? (Message?)JsonSerializer.SerializeToNode(data).Deserialize(type, JsonSerializerOptions.Web)
            : null;

    public Dictionary<string, string> ToData()
    {
        var data = JsonSerializer.SerializeToNode(this, GetType(), JsonSerializerOptions.Web).Deserialize<Dictionary<string, string>>()!;
        (data[FeatureKey], data[ActionKey]) = (KindOf(GetType()).Feature, KindOf(GetType()).Action);
        return data;
    }

    private static NotificationMessageAttribute KindOf(Type type) => type.GetCustomAttribute<NotificationMessageAttribute>()!;
}
