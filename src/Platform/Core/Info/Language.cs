namespace OmbrelNet.Framework;

/// <summary>All languages with a two-letter code. Saved files hold their numbers: the order must never change.</summary>
public enum Language
{
    Abkhazian, Afar, Afrikaans, Akan, Albanian, Amharic, Arabic, Aragonese, Armenian, Assamese, Avaric, Avestan, Aymara,
    Azerbaijani, Bambara, Bashkir, Basque, Belarusian, Bengali, Bihari, Bislama, Bosnian, Breton, Bulgarian, Burmese, Catalan,
    Chamorro, Chechen, Chichewa, Chinese, ChineseSimplified, ChineseTraditional, Chuvash, Cornish, Corsican, Cree, Croatian,
    Czech, Danish, Divehi, Dutch, Dzongkha, English, Esperanto, Estonian, Ewe, Faroese, Fijian, Finnish, French, Fulah, Galician,
    Georgian, German, Greek, Guarani, Gujarati, Haitian, Hausa, Hebrew, Herero, Hindi, HiriMotu, Hungarian, Interlingua,
    Indonesian, Interlingue, Irish, Igbo, Inupiaq, Ido, Icelandic, Italian, Inuktitut, Japanese, Javanese, Kalaallisut, Kannada,
    Kanuri, Kashmiri, Kazakh, CentralKhmer, Kikuyu, Kinyarwanda, Kirghiz, Komi, Kongo, Korean, Kurdish, Kuanyama, Latin,
    Luxembourgish, Ganda, Limburgan, Lingala, Lao, Lithuanian, LubaKatanga, Latvian, Manx, Macedonian, Malagasy, Malay,
    Malayalam, Maltese, Maori, Marathi, Marshallese, Mongolian, Nauru, Navajo, NorthNdebele, Nepali, Ndonga, NorwegianBokmal,
    NorwegianNynorsk, Norwegian, SichuanYi, SouthNdebele, Occitan, Ojibwa, ChurchSlavic, Oromo, Oriya, Ossetian, Punjabi, Pali,
    Persian, Polish, Pashto, Portuguese, Quechua, Romansh, Rundi, Romanian, Russian, Sanskrit, Sardinian, Sindhi, NorthernSami,
    Samoan, Sango, Serbian, Gaelic, Shona, Sinhala, Slovak, Slovenian, Somali, SouthernSotho, Spanish, Sundanese, Swahili, Swati,
    Swedish, Tamil, Telugu, Tajik, Thai, Tigrinya, Tibetan, Turkmen, Tagalog, Tswana, Tonga, Turkish, Tsonga, Tatar, Twi,
    Tahitian, Uighur, Ukrainian, Urdu, Uzbek, Venda, Vietnamese, Volapük, Walloon, Welsh, Wolof, WesternFrisian, Xhosa, Yiddish,
    Yoruba, Zhuang, Zulu,
}

/// <summary>Which English, or none in particular.</summary>
public enum CountryLanguageVariation
{
    None = 0,
    GB = 1,
    US = 2,
}
