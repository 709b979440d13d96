/*
 * Checks the store named in a product request against a fixed list, and finds the matching store
 * code for a platform.
 */
using OmbrelNet.Framework;
using OperatingSystem = OmbrelNet.Framework.OperatingSystem;

namespace OmbrelNet.Store;

/// <summary>Keeps a question about a store that the server doesn't know from being sent.</summary>
public static class GetProductListValidator
{
    /// <summary>
    /// Compared exactly, so "apple" is not supported.
    /// </summary>
    public static IReadOnlyList<string> SupportedStores { get; } = ["AMAZON", "APPLE", "DEBUGSTORE", "GPLAY"];

    /// <summary>
    /// The reason for a refusal is left in request.Error and not thrown.
    /// </summary>
    public static bool IsValid(ResourceGetProductListRequest request)
    {
        if (SupportedStores.Contains(request.Store))
        {
            return true;
        }

        request.Error = new ArgumentException(string.IsNullOrEmpty(request.Store) ? "A valid Store(string) must be provided." : "Store provided is not supported.");
        return false;
    }
}

/// <summary>Which store belongs to a platform.</summary>
public static class PlatformExtensions
{
    /// <summary>
    /// Each code returned here is in SupportedStores, so a new one must be added there too.
    /// </summary>
    public static string ToStoreCode(this IPlatformInformation platform) => platform.OperatingSystem switch
    {
        OperatingSystem.iOS => "APPLE",
        OperatingSystem.Android => platform.AndroidEnvironment == AndroidEnvironment.Amazon ? "AMAZON" : "GPLAY",
        _ => "DEBUGSTORE",
    };
}
