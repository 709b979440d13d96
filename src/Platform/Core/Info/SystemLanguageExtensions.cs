namespace OmbrelNet.Framework;

public static class SystemLanguageExtensions
{
    /// <summary>The language of a system's two-letter code; English for a code that nobody knows.</summary>
    public static Language ToLanguage(this string systemLanguage) => systemLanguage switch
    {
        // The code does not tell the script. Most readers of Chinese read the simplified one.
        "zh" => Language.ChineseSimplified,
        _ => LanguageHelper.FromISO639_1(systemLanguage) ?? Language.English,
    };
}
