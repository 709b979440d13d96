using System.Text.Json.Serialization;

namespace OmbrelNet.WebServices;

public sealed class NotificationConfigurationBody
{
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public string? BuildKey { get; set; }
}

public sealed class NotificationConfigurationResponse
{
    public CloudMessaging? CloudMessaging { get; set; }
}

/// <summary>The topics about which the player gets push messages.</summary>
public sealed class CloudMessaging
{
    public List<string> TopicsToSubscribe { get; set; } = [];
}
