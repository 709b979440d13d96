using OmbrelNet.Framework;
using OmbrelNet.Utilities;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Keeps the settings of each account in a file of its own.</summary>
public static class GameSettings
{
    private const string SettingsFile = "GameSettings";
    private const string SettingsKey = "Settings";
    private const string AccountKey = "Account";

    private static Preferences? _gameSettings;

    /// <summary>Those of the account that played last; the defaults before any did.</summary>
    public static Settings Settings { get; private set; } = new();

    /// <summary>Whether the settings are an account's.</summary>
    public static bool AreLoaded => _gameSettings != null;

    private static Preferences LastPlayer => Open($"{SettingsFile}.json");

    /// <summary>Loads the settings of the account that is logged in.</summary>
    public static void Load()
    {
        var account = ApplicationFacade.GetService<IAccountInformation>()!.AccountId();
        _gameSettings = Open($"{SettingsFile}.{account}.json");
        Settings = _gameSettings.TryGet<Settings>(SettingsKey, out var settings) ? settings : new Settings();
        Remember(account);
        SendToAnalyticsIfNeeded();
    }

    /// <summary>Takes the settings of who played last, for the time until somebody is logged in: a start with music would startle who has switched it off.</summary>
    public static void Recall()
    {
        if (LastPlayer.TryGet<long>(AccountKey, out var account) && Open($"{SettingsFile}.{account}.json").TryGet<Settings>(SettingsKey, out var settings))
        {
            Settings = settings;
        }
    }

    /// <summary>Writes the settings and notes that they have changed.</summary>
    public static void Save()
    {
        Settings.HasChanged = true;
        SaveWithoutFlagging();
    }

    public static void SaveWithoutFlagging()
    {
        _gameSettings?.SetStructure(SettingsKey, Settings);
        _gameSettings?.SaveToDisk();
    }

    /// <summary>Reports the settings once after they have changed.</summary>
    public static void SendToAnalyticsIfNeeded()
    {
        if (Settings.HasChanged)
        {
            ApplicationFacade.GetEventBus<AnalyticsEventBus>().SettingsChanged.Invoke();
            Settings.HasChanged = false;
            SaveWithoutFlagging();
        }
    }

    private static Preferences Open(string file) => new(ApplicationFacade.GetService<IDirectoryManager>()!, file, encrypt: false);

    private static void Remember(long account)
    {
        var last = LastPlayer;
        if (!last.TryGet<long>(AccountKey, out var former) || former != account)
        {
            last.Set(AccountKey, account);
            last.SaveToDisk();
        }
    }
}
