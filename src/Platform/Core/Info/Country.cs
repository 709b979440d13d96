namespace OmbrelNet.Framework;

/// <summary>All countries with an official two-letter code, in the order of the codes.</summary>
public enum Country
{
    Andorra, UnitedArabEmirates, Afghanistan, AntiguaAndBarbuda, Anguilla, Albania, Armenia, Angola, Antarctica, Argentina,
    AmericanSamoa, Austria, Australia, Aruba, AlandIslands, Azerbaijan, BosniaAndHerzegovina, Barbados, Bangladesh, Belgium,
    BurkinaFaso, Bulgaria, Bahrain, Burundi, Benin, SaintBarthelemy, Bermuda, BruneiDarussalam, Bolivia,
    BonaireSintEustatiusAndSaba, Brazil, Bahamas, Bhutan, BouvetIsland, Botswana, Belarus, Belize, Canada, CocosIslands,
    CongoDemocraticRepublic, CentralAfricanRepublic, Congo, Switzerland, IvoryCoast, CookIslands, Chile, Cameroon, China,
    Colombia, CostaRica, Cuba, CaboVerde, Curacao, ChristmasIsland, Cyprus, Czechia, Germany, Djibouti, Denmark, Dominica,
    DominicanRepublic, Algeria, Ecuador, Estonia, Egypt, WesternSahara, Eritrea, Spain, Ethiopia, Finland, Fiji, FalklandIslands,
    Micronesia, FaroeIslands, France, Gabon, UnitedKingdom, Grenada, Georgia, FrenchGuiana, Guernsey, Ghana, Gibraltar,
    Greenland, Gambia, Guinea, Guadeloupe, EquatorialGuinea, Greece, SouthGeorgiaAndTheSouthSandwichIslands, Guatemala, Guam,
    GuineaBissau, Guyana, HongKong, HeardIslandAndMcDonaldIslands, Honduras, Croatia, Haiti, Hungary, Indonesia, Ireland, Israel,
    IsleOfMan, India, BritishIndianOceanTerritory, Iraq, Iran, Iceland, Italy, Jersey, Jamaica, Jordan, Japan, Kenya, Kyrgyzstan,
    Cambodia, Kiribati, Comoros, SaintKittsAndNevis, NorthKorea, SouthKorea, Kuwait, CaymanIslands, Kazakhstan, Laos, Lebanon,
    SaintLucia, Liechtenstein, SriLanka, Liberia, Lesotho, Lithuania, Luxembourg, Latvia, Libya, Morocco, Monaco, Moldova,
    Montenegro, SaintMartin, Madagascar, MarshallIslands, NorthMacedonia, Mali, Myanmar, Mongolia, Macao, NorthernMarianaIslands,
    Martinique, Mauritania, Montserrat, Malta, Mauritius, Maldives, Malawi, Mexico, Malaysia, Mozambique, Namibia, NewCaledonia,
    Niger, NorfolkIsland, Nigeria, Nicaragua, Netherlands, Norway, Nepal, Nauru, Niue, NewZealand, Oman, Panama, Peru,
    FrenchPolynesia, PapuaNewGuinea, Philippines, Pakistan, Poland, SaintPierreAndMiquelon, Pitcairn, PuertoRico, Palestine,
    Portugal, Palau, Paraguay, Qatar, Reunion, Romania, Serbia, RussianFederation, Rwanda, SaudiArabia, SolomonIslands,
    Seychelles, Sudan, Sweden, Singapore, SaintHelenaAscensionAndTristanDaCunha, Slovenia, SvalbardAndJanMayen, Slovakia,
    SierraLeone, SanMarino, Senegal, Somalia, Suriname, SouthSudan, SaoTomeAndPrincipe, ElSalvador, SintMaarten,
    SyrianArabRepublic, Eswatini, TurksAndCaicosIslands, Chad, FrenchSouthernTerritories, Togo, Thailand, Tajikistan, Tokelau,
    TimorLeste, Turkmenistan, Tunisia, Tonga, Turkey, TrinidadAndTobago, Tuvalu, Taiwan, Tanzania, Ukraine, Uganda,
    UnitedStatesMinorOutlyingIslands, UnitedStatesOfAmerica, Uruguay, Uzbekistan, Vatican, SaintVincentAndTheGrenadines,
    Venezuela, VirginIslandsBritish, VirginIslandsUs, VietNam, Vanuatu, WallisAndFutuna, Samoa, Yemen, Mayotte, SouthAfrica,
    Zambia, Zimbabwe,
}
