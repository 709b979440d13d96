using System.Diagnostics;

namespace Kelvar.Engine;

/// <summary>Opens pages and mail addresses with the system's own programs.</summary>
public static class WebAddress
{
    private static readonly string[] Schemes = [Uri.UriSchemeHttps, Uri.UriSchemeHttp, Uri.UriSchemeMailto];

    /// <summary>What opens an address that has been checked.</summary>
    public static Action<Uri> Opener { get; set; } =
        static address => Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true })?.Dispose();

    /// <summary>Addresses also come from outside, so nothing but pages and mail is opened. False when it could not be.</summary>
    public static bool Open(string? address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || !Schemes.Contains(uri.Scheme))
        {
            Log.Warning($"\"{address}\" is no address of a page or mailbox, so it isn't opened.");
            return false;
        }

        try
        {
            Opener(uri);
            return true;
        }
        catch (Exception error) when (error is System.ComponentModel.Win32Exception or InvalidOperationException or PlatformNotSupportedException)
        {
            Log.Warning($"The system has nothing to open {uri} with: {error.Message}");
            return false;
        }
    }
}
