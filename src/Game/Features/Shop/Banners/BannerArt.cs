using Kelvar.Engine;
using Kelvar.Shop;

namespace Kelvar;

/// <summary>Fetches the pictures of offers from the content server.</summary>
internal static class BannerArt
{
    public static void Load(string? art, Picture image, GameObject holder)
    {
        if (!string.IsNullOrEmpty(art))
        {
            holder.GetOrAddComponent<CdnTextureLoader>().LoadTexture(image, ShopModel.CdnUrlPath + art, replaceRequired: true);
        }
    }
}
