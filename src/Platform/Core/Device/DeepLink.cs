namespace OmbrelNet.Framework;

/// <summary>The address with which the program was opened. It is handed out once.</summary>
public static class DeepLink
{
    private static string? _pending;

    /// <summary>Called by the host when the system opens the program with an address.</summary>
    public static void Open(string url) => Interlocked.Exchange(ref _pending, url);

    /// <summary>An empty link when there is none to follow.</summary>
    public static DeepLinkInfos Consume() => new(Interlocked.Exchange(ref _pending, null), null, null);
}
