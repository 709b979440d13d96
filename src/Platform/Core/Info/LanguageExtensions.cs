namespace OmbrelNet.Framework;

/// <summary>The language in use, under the codes that the servers expect.</summary>
public static class LanguageExtensions
{
    /// <summary>The chosen language, else the machine's: English where the game does not speak it.</summary>
    public static Language GetLanguage(this ILanguageInformation info)
    {
        var wanted = info.Language ?? info.DeviceLanguage ?? Language.English;
        return LanguageHelper.IsSupported(wanted) ? wanted : Language.English;
    }

    public static string GetISO639_1(this ILanguageInformation info) => LanguageHelper.GetISO639_1(info.GetLanguage());

    public static string GetLanguageTag(this ILanguageInformation info) =>
        LanguageHelper.GetLanguageTag(info.GetLanguage(), info.LanguageVariation);

    public static string GetLoginCountryCode(this ILanguageInformation info) =>
        LanguageHelper.GetLoginCountryCode(info.GetLanguage(), info.LanguageVariation);

    public static void Set(this ILanguageInformationUpdater updater, Language? language, CountryLanguageVariation? variation)
    {
        updater.UpdateLanguageVariation(variation);
        updater.UpdateLanguage(language);
    }
}
