/*
 * Answers lookups over the shop's sections, offers, arena pools and colour draws, which it reads
 * from the base class's tables. One section, told apart by its id, belongs to the arena: the
 * section lookups leave it out and GetPvpSection returns it, while the offer lookups cover both
 * shops.
 */
namespace Kelvar.Data;

/// <summary>What the shop always sells.</summary>
[EcsDatabase("Shop", "BIN_SHOP")]
public sealed class ShopDatabase : EcsDatabase<ShopDatabase>
{
    /// <summary>The section with the other offers of the arena's shop. It is no section of the main shop.</summary>
    public const string PvpMiscSectionId = "PvpMiscSectionId";

    public List<SectionData> GetAllSections() => GetTable<SectionData>().FindAll(section => section.Id != PvpMiscSectionId);

    /// <summary>
    /// Searches the main shop's sections, so the arena's section is not found here even by its own
    /// guid.
    /// </summary>
    public SectionData? GetSectionByGuid(string? guid) => GetAllSections().Find(section => section.Guid == guid);

    public SectionData? GetPvpSection() => GetTable<SectionData>().Find(section => section.Id == PvpMiscSectionId);

    public List<Offer> GetAllOffers() => [.. GetTable<SectionData>().SelectMany(section => section.Offers ?? [])];

    /// <summary>
    /// Ids match whatever their case, and the first match in section order wins.
    /// </summary>
    public Offer? GetOfferById(string? id) =>
        GetAllOffers().Find(offer => string.Equals(offer.Id, id, StringComparison.InvariantCultureIgnoreCase));

    public SectionPoolData? GetPvpPools() => GetTable<SectionPoolData>().FirstOrDefault();

    public GachaData? GetGacha() => GetTable<GachaData>().FirstOrDefault();

    /// <summary>The colour draw of a day.</summary>
    public Gacha? GetTodaysGacha(DayOfWeek today) => today switch
    {
        DayOfWeek.Monday => GetGacha()?.Monday,
        DayOfWeek.Tuesday => GetGacha()?.Tuesday,
        DayOfWeek.Wednesday => GetGacha()?.Wednesday,
        DayOfWeek.Thursday => GetGacha()?.Thursday,
        DayOfWeek.Friday => GetGacha()?.Friday,
        DayOfWeek.Saturday => GetGacha()?.Saturday,
        _ => GetGacha()?.Sunday,
    };
}
