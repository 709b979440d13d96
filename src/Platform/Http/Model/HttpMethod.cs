namespace OmbrelNet.Framework;

public enum HttpMethod
{
    Get = 0,
    Put = 1,
    Post = 2,
    Delete = 3,

    /// <summary>Known, but no request of this program may use it.</summary>
    Patch = 4,
}

public static class HttpMethodExtensions
{
    /// <summary>The name as it travels, such as "GET".</summary>
    public static string ToWireName(this HttpMethod method) => method.ToString().ToUpperInvariant();
}
