using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Loads the game's texts in the player's language: first those of the start and the errors, then all others. Texts that a
/// language lacks are shown in English.
/// </summary>
public sealed class LocalizationLoader : IManager
{
    /// <summary>What <see cref="ApplicationEventBus.LocalizationLoaded"/> calls the texts of the start and the errors.</summary>
    public const string CoreLocalization = "core";

    /// <summary>What <see cref="ApplicationEventBus.LocalizationLoaded"/> calls all other texts together.</summary>
    public const string MainLocalization = "bundle";

    private readonly HashSet<string> _loadedFiles = [];
    private readonly Language _language;

    public LocalizationLoader()
    {
        var language = Device.SystemLanguage.ToLanguage();
        _language = LocalSaveFile.SupportedLanguages.Contains(language) ? language : Language.English;
        ApplicationFacade.GetService<ILanguageInformationUpdater>()?.Set(_language, null);
    }

    /// <summary>Whether all texts are there.</summary>
    public bool IsLoaded { get; private set; }

    public void Update()
    {
    }

    public void Dispose() => LocalizationManager.UnloadAll();

    public void LoadCoreLocalization() => Load(CoreLocalization, static area => area == CoreLocalization);

    public void LoadMainLocalizations()
    {
        Load(MainLocalization, static area => area != CoreLocalization);
        IsLoaded = true;
    }

    /// <summary>A file is named by its area and its language, such as "village_en".</summary>
    private static (string Area, string Language) Split(string file)
    {
        var end = file.LastIndexOf('_');
        return (file[..end], file[(end + 1)..]);
    }

    private void Load(string localization, Predicate<string> isWanted)
    {
        var files = TextAsset.Names.Where(file => isWanted(Split(file).Area)).ToList();

        // The first text of a key is the one that is heard.
        foreach (var language in new[] { _language, Language.English })
        {
            var code = LanguageHelper.GetISO639_1(language);
            foreach (var file in files.Where(file => Split(file).Language == code && _loadedFiles.Add(file)))
            {
                if (AssetManager.GetAssetSync<TextAsset>(file) is { } texts)
                {
                    LocalizationManager.Load(new MemoryStream(texts.Bytes));
                }
            }
        }

        ApplicationFacade.GetEventBus<ApplicationEventBus>().LocalizationLoaded.Invoke(localization);
    }
}
