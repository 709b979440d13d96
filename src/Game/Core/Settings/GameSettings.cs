using OmbrelNet.Framework;
using OmbrelNet.Utilities;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Keeps the settings of each account in a file of its own.</summary>
public static class GameSettings
{
    private const string SettingsFile = "GameSettings";
    private const string SettingsKey = "Settings";

    private static Preferences? _gameSettings;

    /// <summary>Those of the account that was loaded last; the defaults before any was.</summary>
    public static Settings Settings { get; private set; } = new();

    /// <summary>Whether the settings are an account's.</summary>
    public static bool AreLoaded => _gameSettings != null;

    /// <summary>Loads the settings of the account that is logged in.</summary>
    public static void Load()
    {
        var account = ApplicationFacade.GetService<IAccountInformation>()!.AccountId();
        var directories = ApplicationFacade.GetService<IDirectoryManager>()!;
        _gameSettings = new Preferences(directories, $"{SettingsFile}.{account}.json", encrypt: false);
        Settings = _gameSettings.TryGet<Settings>(SettingsKey, out var settings) ? settings : new Settings();
        SendToAnalyticsIfNeeded();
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
}
