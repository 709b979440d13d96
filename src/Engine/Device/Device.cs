using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Kelvar.Engine;

/// <summary>What the program may know of the machine it runs on, and the folders it may use there.</summary>
public static class Device
{
    /// <summary>The environment variable that chooses another folder for <see cref="PersistentDataPath"/>.</summary>
    public const string DataPathVariable = "KELVAR_DATA";

    /// <summary>The folder that all programs of one user have in common, whichever data each of them plays with.</summary>
    public static string SharedDataPath { get; } =
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Kelvar");

    /// <summary>The folder for everything that outlives the program. Set by the host before the first frame.</summary>
    public static string PersistentDataPath { get; set; } =
        Environment.GetEnvironmentVariable(DataPathVariable) is { Length: > 0 } chosen ? chosen : SharedDataPath;

    /// <summary>The folder for what the program can make again.</summary>
    public static string TemporaryCachePath => Path.Combine(PersistentDataPath, "Temporary");

    /// <summary>The folder of the built content that ships beside the program.</summary>
    public static string ContentPath { get; set; } = Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>The system's language as a two-letter code, such as "en".</summary>
    public static string SystemLanguage { get; set; } = ReadLocale() is [var first, var second, ..] && char.IsLetter(second)
        ? $"{first}{second}".ToLowerInvariant()
        : "en";

    /// <summary>Chooses between two forms of what the player must read before the game has its texts.</summary>
    public static string Say(string english, string german) => SystemLanguage == "de" ? german : english;

    /// <summary>The country for which the system is set up as a two-letter code, such as "CA"; empty when it does not say.</summary>
    public static string SystemCountry { get; } = ReadLocale() is [_, _, '_' or '-', var first, var second, ..]
        ? $"{first}{second}".ToUpperInvariant()
        : "";

    /// <summary>"Windows", "MacOs" or "Linux".</summary>
    public static string PlatformName { get; } =
        OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "MacOs" : "Linux";

    /// <summary>Such as "en_CA.UTF-8".</summary>
    private static string ReadLocale()
    {
        var locale = Environment.GetEnvironmentVariable("LC_ALL") is { Length: > 0 } all
            ? all
            : Environment.GetEnvironmentVariable("LANG");
        return locale is { Length: > 0 } ? locale : AskSystem();
    }

    /// <summary>Windows has no variable for it, nor has a Mac for what is started from its Finder.</summary>
    private static unsafe string AskSystem()
    {
        int count;
        var locales = SDL_GetPreferredLocales(&count);
        if (locales is null)
        {
            return "";
        }

        var locale = count > 0 ? $"{Marshal.PtrToStringUTF8((nint)locales[0]->language)}_{Marshal.PtrToStringUTF8((nint)locales[0]->country)}" : "";
        SDL_free(locales);
        return locale;
    }

    public static Func<NetworkReachability> ReadReachability { get; set; } = AskNetworkCards;

    /// <summary>The room that is left in <see cref="PersistentDataPath"/>, in bytes.</summary>
    public static Func<long> ReadFreeSpace { get; set; } = AskDisk;

    private static NetworkReachability AskNetworkCards()
    {
        try
        {
            var kinds = NetworkInterface.GetAllNetworkInterfaces()
                .Where(static card => card is { OperationalStatus: OperationalStatus.Up, NetworkInterfaceType: not NetworkInterfaceType.Loopback })
                .Select(static card => card.NetworkInterfaceType)
                .ToList();
            return kinds.Count == 0 ? NetworkReachability.NotReachable
                : kinds.TrueForAll(static kind => kind is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2) ? NetworkReachability.ViaCarrierDataNetwork
                : NetworkReachability.ViaLocalAreaNetwork;
        }
        catch (NetworkInformationException)
        {
            return NetworkReachability.ViaLocalAreaNetwork;
        }
    }

    /// <summary>A disk that doesn't tell is taken for roomy: writing will show.</summary>
    private static long AskDisk()
    {
        try
        {
            return new DriveInfo(Path.GetFullPath(PersistentDataPath)).AvailableFreeSpace;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return long.MaxValue;
        }
    }
}
