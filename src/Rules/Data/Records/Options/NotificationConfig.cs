/*
 * Keeps separate delay lists for iOS and Android; either list can be null.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>Delays of notifications.</summary>
[Record]
public partial class NotificationConfig
{
    [Field(1)] public partial List<double>? IOSNotificationDelay { get; set; }
    [Field(2)] public partial List<double>? AndroidNotificationDelay { get; set; }
}
