namespace Ombrel.WebView;

/// <summary>What has become of a page.</summary>
/// <param name="message">The page's title, or why it could not be loaded.</param>
public sealed class WebViewCallbackArgs(string message, string url) : EventArgs
{
    public string Message { get; } = message;

    public string Url { get; } = url;
}
