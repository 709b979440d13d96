using Kelvar.Data;
using OmbrelNet.Store;
using Zodireru.Mvc;

namespace Kelvar.Shop;

/// <summary>What is on offer.</summary>
public sealed class ShopModel : IModel
{
    /// <summary>The folder of the offers' pictures on the content server.</summary>
    public const string CdnUrlPath = "Shop/SpecialOffers/";

    public List<SectionData> Sections { get; } = [];

    /// <summary>The most important comes first.</summary>
    public List<IBannerableOffer> BannerableOffers { get; } = [];

    /// <summary>What the store sells for real money.</summary>
    public List<ResourceProduct> Products { get; } = [];

    public void Clear()
    {
        Sections.Clear();
        BannerableOffers.Clear();
        Products.Clear();
    }
}
