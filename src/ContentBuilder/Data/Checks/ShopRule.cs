using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>The shop finds a draw for every day, and no two offers share an id.</summary>
public sealed class ShopRule : Rule
{
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        if (content.Shop.GetGacha() is not { } draws)
        {
            yield return (null, "The standing draws are missing.");
            yield break;
        }

        foreach (var field in RecordBinder.FieldsOf(typeof(GachaData)).Where(field => field.GetValue(draws) is null))
        {
            yield return (content.Shop.GetEntity(draws), $"The draw \"{field.Name}\" is missing.");
        }

        foreach (var doubled in content.Shop.GetAllOffers().CountBy(offer => (offer.Id ?? "").ToLowerInvariant()).Where(offer => offer.Value > 1))
        {
            yield return (null, $"The shop has {doubled.Value} offers with the id \"{doubled.Key}\".");
        }
    }
}
