/*
 * Fetches the LocalizationConfig once, derives file names from it and the current language, and
 * hands the files' bytes to LocalizationManager. Every load of bundled texts goes through
 * WithConfig and then Load, while live events' texts arrive through the downloader's event.
 * _loadedFiles records what is in, so that nothing is added twice, and must be emptied together
 * with LocalizationManager. A change of language empties both and loads again.
 */
using System.Text.Json;
using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Cdn;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Loads the game's texts in the player's language: first those of the start and the errors, then all others, and after the login
/// those of live events. The keys of a file that is missing or damaged show in brackets.
/// </summary>
public sealed class LocalizationLoader : IManager
{
    /// <summary>The prefix of the file that holds all texts but the first.</summary>
    public const string MainLocalization = "bundle";

    private const string CoreBundle = "ui/core";
    private const string MainBundle = "localization";
    private const string CdnFolder = "Localization";

    private readonly BusConnections _connections = new();
    private readonly ApplicationEventBus _application = ApplicationFacade.GetEventBus<ApplicationEventBus>();
    /// <summary>
    /// Bundled texts are entered by prefix, live events' texts by full file name; the value is what
    /// LocalizationManager.Load returned.
    /// </summary>
    private readonly Dictionary<string, int> _loadedFiles = [];
    /// <summary>
    /// Shared by all callers, so that the config is requested again only after a failure or
    /// Dispose.
    /// </summary>
    private Promise<LocalizationConfig, string>? _configPromise;
    private LocalizationConfig? _config;
    private Language _language;
    private CdnAssetDownloader? _downloader;
    private string _liveOpsFile = "";

    public LocalizationLoader()
    {
        var language = Device.SystemLanguage.ToLanguage();
        _language = LocalSaveFile.SupportedLanguages.Contains(language) ? language : Language.English;
        TellLanguage();
        _connections.Connect(_application.GetLiveOpsLocalization, GetLiveOpsLocalization);
    }

    public void Update()
    {
    }

    public void Dispose()
    {
        _connections.Dispose();
        StopListeningToDownloads();
        _configPromise?.Cancel();
        (_config, _configPromise) = (null, null);
        UnloadAll();
    }

    public bool IsLocalizationLoaded() => _loadedFiles.Count > 0;

    /// <summary>
    /// With the suffix "fr" listed, "bundle" gives "bundle_fr.json"; before the config is there it
    /// gives "bundle.json".
    /// </summary>
    public string GetLocalizationFileName(string filePrefix) => _config?.GetFileName(filePrefix, _language) ?? $"{filePrefix}.json";

    /// <summary>
    /// The promise returned is the config's. The one from Load is dropped, so fulfilment does not
    /// tell that the texts are in.
    /// </summary>
    public PromiseBase LoadCoreLocalization() => WithConfig(config => Load(config.CoreLocalization, CoreBundle));

    public void LoadMainLocalizations() => WithConfig(config => config.Localizations.ForEach(prefix => Load(prefix, MainBundle)));

    public PromiseBase LoadAll()
    {
        var core = LoadCoreLocalization();
        LoadMainLocalizations();
        return core;
    }

    public void SetLanguage(Language language)
    {
        if (language != _language)
        {
            // Set before the reload, since file names are built from this field.
            _language = language;
            TellLanguage();
            ReloadAll();
        }
    }

    public void ReloadAll()
    {
        UnloadAll();
        LoadAll();
    }

    public void UnloadAll()
    {
        LocalizationManager.UnloadAll();
        // If entries stayed, Load would take their files for loaded and skip them.
        _loadedFiles.Clear();
    }

    public PromiseBase Load(string filePrefix, string bundle)
    {
        if (_loadedFiles.ContainsKey(filePrefix))
        {
            var nothingToDo = new Promise<TextAsset?, string>();
            nothingToDo.Fulfill(null);
            return nothingToDo;
        }

        // While a bundle is on its way, the language may change or the same file be asked for again.
        var fileName = GetLocalizationFileName(filePrefix);
        return AssetManager.GetAsset<TextAsset>(Path.GetFileNameWithoutExtension(fileName), bundle).AddFulfilled(texts =>
        {
            // If French was asked for and the language is now German, "bundle_fr.json" no longer
            // matches "bundle_de.json" and the texts are dropped. For a file asked for twice,
            // TryAdd refuses the second, so the event is raised once.
            if (fileName == GetLocalizationFileName(filePrefix) && TryAdd(filePrefix, texts.Bytes))
            {
                _application.LocalizationLoaded.Invoke(filePrefix);
            }
        });
    }

    private void TellLanguage() => ApplicationFacade.GetService<ILanguageInformationUpdater>()?.Set(_language, null);

    private Promise<LocalizationConfig, string> WithConfig(Action<LocalizationConfig> load)
    {
        if (_configPromise is null or { CurrentState: PromiseBase.State.Failed })
        {
            // Registered ahead of the caller's action, because Load needs _config to find the
            // suffix.
            _configPromise = AssetManager.GetAsset<LocalizationConfig>(nameof(LocalizationConfig), CoreBundle).AddFulfilled(config => _config = config);
        }

        return _configPromise.AddFulfilled(load);
    }

    private bool TryAdd(string file, byte[] texts)
    {
        try
        {
            // The key is checked first because the argument of TryAdd is evaluated in any case,
            // and would load the texts a second time.
            return !_loadedFiles.ContainsKey(file) && _loadedFiles.TryAdd(file, LocalizationManager.Load(new MemoryStream(texts)));
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            // The file is not entered, so a later Load tries it again. Other kinds of exception
            // pass through to the caller.
            Log.Warning($"The texts of \"{file}\" are damaged, so their keys are shown. {error.Message}");
            return false;
        }
    }

    public void GetLiveOpsLocalization()
    {
        StopListeningToDownloads();
        var downloader = ApplicationFacade.GetManager<CdnManager>().Downloader;
        // Without a config there is no prefix to ask for, so the event is raised at once to
        // release whoever waits.
        if (_config is null || string.IsNullOrEmpty(downloader.CdnUrl))
        {
            _application.LiveOpsLocalizationLoaded.Invoke();
            return;
        }

        (_downloader, _liveOpsFile) = (downloader, GetLocalizationFileName(_config.LiveOpsLocalization));
        downloader.OnAssetLoadedEvent += OnDownloaded;
        _ = downloader.LoadTextAsync($"{CdnFolder}/{_liveOpsFile}");
    }

    private void OnDownloaded(bool success, string fileName, object? asset)
    {
        if (fileName != _liveOpsFile)
        {
            return;
        }

        // The asset's type decides, not the success flag; a report without texts still ends the
        // wait.
        if (asset is CdnText texts)
        {
            TryAdd(fileName, texts.Text);
        }

        StopListeningToDownloads();
        _application.LiveOpsLocalizationLoaded.Invoke();
    }

    private void StopListeningToDownloads()
    {
        _downloader?.OnAssetLoadedEvent -= OnDownloaded;
        _downloader = null;
    }
}
