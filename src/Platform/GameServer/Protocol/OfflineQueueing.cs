namespace OmbrelNet.Framework.Implementation;

internal static class OfflineQueueing
{
    /// <summary>Whether the request may wait for a session. One that comes from the disk waits there.</summary>
    public static bool Allows(this SfcOfflineQueueingBehavior behavior, SfcRequest request) =>
        request.Retry != RetryState.Critical
        && (behavior == SfcOfflineQueueingBehavior.Allowed
            || (behavior == SfcOfflineQueueingBehavior.CriticalOnly && request.IsCritical));

    /// <summary>Whether any request may.</summary>
    public static bool IsOn(this SfcOfflineQueueingBehavior behavior) =>
        behavior is SfcOfflineQueueingBehavior.Allowed or SfcOfflineQueueingBehavior.CriticalOnly;
}
