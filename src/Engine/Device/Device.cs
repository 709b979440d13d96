using System.Globalization;

namespace Kelvar.Engine;

/// <summary>What the program may know of the machine it runs on, and the folders it may use there.</summary>
public static class Device
{
    /// <summary>The folder for everything that outlives the program. Set by the host before the first frame.</summary>
    public static string PersistentDataPath { get; set; } = DefaultDataPath();

    /// <summary>The folder of the built content that ships beside the program.</summary>
    public static string ContentPath { get; set; } = Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>The system's language as a two-letter code, such as "en".</summary>
    public static string SystemLanguage { get; set; } = ReadSystemLanguage();

    /// <summary>"Windows", "MacOs" or "Linux".</summary>
    public static string PlatformName { get; } =
        OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "MacOs" : "Linux";

    private static string DefaultDataPath() =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Kelvar");

    private static string ReadSystemLanguage()
    {
        var locale = Environment.GetEnvironmentVariable("LC_ALL") is { Length: > 0 } all
            ? all
            : Environment.GetEnvironmentVariable("LANG");
        var language = locale is { Length: > 0 } ? locale : CultureInfo.InstalledUICulture.Name;
        return language.Length >= 2 && char.IsLetter(language[1]) ? language[..2].ToLowerInvariant() : "en";
    }
}
