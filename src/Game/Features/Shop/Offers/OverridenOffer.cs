using ContentOffer = Kelvar.Data.Offer;

namespace Zodireru.Shop;

/// <summary>An offer of a section, and the one that stands in its place while a sale is on.</summary>
public sealed record OverridenOffer(ContentOffer DefaultOffer, ContentOffer? NewSpecialOffer)
{
    public ContentOffer Shown => NewSpecialOffer ?? DefaultOffer;
}
