/*
 * Serves look-ups by id from a dictionary that BuildCache fills, while those by guid and condition
 * scan the table on each call.
 */
namespace Kelvar.Data;

/// <summary>Offers that appear when something happens.</summary>
[EcsDatabase("DynamicOffers", "BIN_OFFERS")]
public sealed class DynamicOffersDatabase : EcsDatabase<DynamicOffersDatabase>
{
    private Dictionary<string, DynamicOfferData> _byId = [];

    public IReadOnlyList<DynamicOfferData> AllOffers => GetTable<DynamicOfferData>();

    /// <summary>
    /// Throws when two offers have the same id; offers without one share a single key, so two of
    /// those collide as well.
    /// </summary>
    public override void BuildCache() => _byId = AllOffers.ToDictionary(offer => offer.Offer?.Id ?? "");

    public DynamicOfferData? GetOfferById(string? id) => _byId.GetValueOrDefault(id ?? "");

    public DynamicOfferData? GetOfferByGuid(string? guid) => AllOffers.FirstOrDefault(offer => offer.Guid == guid);

    public List<DynamicOfferData> GetOffersByCondition(OfferCondition condition) =>
        [.. AllOffers.Where(offer => offer.Condition == condition)];
}
