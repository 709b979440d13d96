namespace Kelvar.Data.OnlineOptions;

/// <summary>All shop sections and draws in one record.</summary>
[Record]
public partial class OrvaneShopOffers
{
    [Field(1)] public partial List<SectionData>? ShopSections { get; set; }
    [Field(2)] public partial GachaData? Gacha { get; set; }
}
