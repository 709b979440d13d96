/*
 * Turns the operating system of an IPlatformInformation into fixed strings, with one stateless
 * switch for each purpose. Asset key, build code and store identifier fall back to their Windows
 * value for a system they don't list, while the configuration suffix throws. Build code and store
 * identifier also tell Android's Amazon environment from the rest.
 */
namespace OmbrelNet.Framework;

/// <summary>The platform's name in files, addresses and build keys.</summary>
public static class PlatformExtensions
{
    public static string ToAssetKey(this IPlatformInformation platform) => platform.OperatingSystem switch
    {
        OperatingSystem.iOS => "IOS",
        OperatingSystem.Android => "ANDROIDBASELINE",
        OperatingSystem.macOS => "MACOS",
        OperatingSystem.Linux => "LINUX",
        _ => "PCWIN32",
    };

    /// <summary>
    /// Windows is listed by name because there is no fallback here: a system without an arm of its
    /// own throws.
    /// </summary>
    public static string ToConfigSuffix(this IPlatformInformation platform) => platform.OperatingSystem switch
    {
        OperatingSystem.iOS => "Ios",
        OperatingSystem.Android => "Android",
        OperatingSystem.Windows => "Windows",
        OperatingSystem.macOS => "MacOs",
        OperatingSystem.Linux => "Linux",
        _ => throw new ArgumentOutOfRangeException(nameof(platform), platform.OperatingSystem, null),
    };

    public static string ToBuildCode(this IPlatformInformation platform) => platform.OperatingSystem switch
    {
        OperatingSystem.iOS => "p",
        OperatingSystem.Android => platform.AndroidEnvironment == AndroidEnvironment.Amazon ? "m" : "g",
        OperatingSystem.macOS => "o",
        OperatingSystem.Linux => "l",
        _ => "w",
    };

    public static string ToStoreIdentifier(this IPlatformInformation platform) => platform.OperatingSystem switch
    {
        OperatingSystem.iOS => "apple",
        OperatingSystem.Android => platform.AndroidEnvironment == AndroidEnvironment.Amazon ? "amazon" : "gplay",
        OperatingSystem.macOS => "macos",
        OperatingSystem.Linux => "linux",
        _ => "windows",
    };
}
