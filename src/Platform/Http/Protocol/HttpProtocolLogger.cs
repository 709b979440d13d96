/*
 * Names an exchange by method and address, with the address passed through Secrets, and builds the
 * exceptions that both protocols throw.
 */
namespace OmbrelNet.Framework;

/// <summary>How an exchange is spoken of in logs and errors.</summary>
public static class HttpProtocolLogger
{
    public static string MakeRequestName(RawHttpRequest request) => $"{request.Method.ToWireName()} {Secrets.HideInAddress(request.Url)}";

    /// <summary>
    /// Invariant, so that 2.5 seconds read "2.5" in every culture; whole numbers get no decimals.
    /// </summary>
    internal static TimeoutException MakeTimeout(RawHttpRequest request, TimeSpan timeout, Exception? cause = null) => new(
        FormattableString.Invariant($"Request \"{MakeRequestName(request)}\" timed out after {timeout.TotalSeconds:0.##} seconds."), cause);

    internal static NetworkException MakeFailure(RawHttpRequest request, Exception cause) =>
        new($"Failed to send request \"{MakeRequestName(request)}\": {cause.Message}", cause);
}
