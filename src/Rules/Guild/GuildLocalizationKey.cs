namespace Social;

/// <summary>The families of texts about guilds, and the countries that have a name among them.</summary>
public static class GuildLocalizationKey
{
    public const string DefaultLocation = "global_guild_default_location";
    public const string FallbackName = "global_guild_fallback_name";
    public const int ReportReasonCount = 4;

    /// <summary>Those that a guild may choose, by their numbers in ISO 3166-1.</summary>
    public static IReadOnlyList<string> AvailableCountryCodes { get; } = """
        008 012 024 028 031 032 036 040 044 048 050 051 052 056 060 068 070 072 076 084 090 092 100 112 116 120 124 132 136 144 148 152
        158 170 180 188 191 196 203 204 208 212 214 218 222 233 242 246 250 266 268 270 276 288 300 308 320 328 332 340 344 348 352 356
        360 372 376 380 388 392 398 400 404 410 414 417 418 422 428 430 438 440 442 446 450 454 458 466 470 478 480 484 492 496 498 500
        504 508 512 516 524 528 554 558 562 566 578 583 585 586 591 598 600 604 608 616 620 624 634 642 643 646 660 662 678 682 686 690
        702 703 704 705 710 716 724 740 752 756 762 764 768 780 784 788 792 795 796 800 804 807 818 826 834 840 850 854 858 860 862 887
        894
        """.Split([' ', '\r', '\n'], StringSplitOptions.RemoveEmptyEntries);

    public static string CountryName(string code) => $"global_guild_country_{code}";

    public static string ReportReason(int category) => $"global_guild_report_reason_category_{category}";
}
