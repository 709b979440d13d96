namespace OmbrelNet.Framework;

/// <summary>The codes under which the servers know the languages.</summary>
public static class LanguageHelper
{
    // In the order of the enumeration.
    private static readonly string[] Codes = (
        "ab aa af ak sq am ar an hy as av ae ay az bm ba eu be bn bh bi bs br bg my ca ch ce ny zh zh zh cv kw co cr hr cs da dv " +
        "nl dz en eo et ee fo fj fi fr ff gl ka de el gn gu ht ha he hz hi ho hu ia id ie ga ig ik io is it iu ja jv kl kn kr ks " +
        "kk km ki rw ky kv kg ko ku kj la lb lg li ln lo lt lu lv gv mk mg ms ml mt mi mr mh mn na nv nd ne ng nb nn no ii nr oc " +
        "oj cu om or os pa pi fa pl ps pt qu rm rn ro ru sa sc sd se sm sg sr gd sn si sk sl so st es su sw ss sv ta te tg th ti " +
        "bo tk tl tn to tr ts tt tw ty ug uk ur uz ve vi vo wa cy wo fy xh yi yo za zu").Split(' ');

    /// <summary>Whether the game speaks the language.</summary>
    public static bool IsSupported(Language language) => FindCodes(language, null) is not null;

    /// <summary>The two-letter code of the language.</summary>
    public static string GetISO639_1(Language language) => Enum.IsDefined(language)
        ? Codes[(int)language]
        : throw new ArgumentOutOfRangeException(nameof(language));

    /// <summary>None for a code that no language has.</summary>
    public static Language? FromISO639_1(string code)
    {
        var index = Array.IndexOf(Codes, code);
        return index < 0 ? null : (Language)index;
    }

    public static string GetLanguageTag(Language language, CountryLanguageVariation? variation) => GetCodes(language, variation).Tag;

    public static string GetLoginCountryCode(Language language, CountryLanguageVariation? variation) => GetCodes(language, variation).Login;

    private static (string Tag, string Login) GetCodes(Language language, CountryLanguageVariation? variation) =>
        FindCodes(language, variation) ?? throw new NotSupportedException($"The language {language} is not supported");

    // Some of these are no official codes: the servers expect them so.
    private static (string Tag, string Login)? FindCodes(Language language, CountryLanguageVariation? variation) => language switch
    {
        Language.ChineseSimplified => ("zh-HANS", "zh-Hans"),
        Language.ChineseTraditional => ("zh-HANT", "zh-Hant"),
        Language.Dutch => ("nl-NL", "nl"),
        Language.English when variation == CountryLanguageVariation.GB => ("en-UK", "en-GB"),
        Language.English => ("en-US", "en"),
        Language.French => ("fr-FR", "fr"),
        Language.German => ("de-DE", "de"),
        Language.Italian => ("it-IT", "it"),
        Language.Japanese => ("jp-JP", "jp"),
        Language.Korean => ("ko-KO", "ko"),
        Language.Polish => ("pl-PL", "pl"),
        Language.Portuguese => ("pt-BR", "pt-br"),
        Language.Russian => ("ru-RU", "ru"),
        Language.Spanish => ("es-ES", "es"),
        _ => null,
    };
}
