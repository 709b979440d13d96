/*
 * Makes event data for gallery pages without any schedule from outside. Of wraps content in an
 * interstitial event that starts now and takes an instance of this class as its clock, while Offer
 * adds a special offer straight to the registered ShopModel, which must exist before the call.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Shop;
using Ombrel.Brimlo;
using Zodireru.Mvc;
using Zodireru.Shop;

namespace Kelvar.Desktop.Gallery;

/// <summary>Live events that nobody has scheduled, which run for two more days.</summary>
internal sealed class SampleInterstitial : IBrimloTimeProvider
{
    /// <summary>
    /// 50.5 hours are 2 days and 2.5 hours, so the time left stays above two days for the first 2.5
    /// hours.
    /// </summary>
    private static readonly TimeSpan Length = TimeSpan.FromHours(50.5);

    public DateTimeOffset GetCurrentTime() => FrameTime.Provider.GetUtcNow();

    /// <param name="picture">None for one that never arrives.</param>
    public static InterstitialItemModel Of(string template, string? picture, InterstitialBrimloObjectV2 content)
    {
        var interstitial = new InterstitialEventV2
        {
            Interstitial = content,
            TemplateId = template,
            DownloadedSprite = picture == null ? null : Sprites.Get(picture),
        };
        interstitial.SetTrackingInfo(new BrimloTrackingInfo { TrackingId = content.TitleLocalization });
        interstitial.SetTimeTables(new BrimloScheduledTimeDetail(FrameTime.Provider.GetUtcNow(), Length), new SampleInterstitial());
        return new(interstitial);
    }

    /// <summary>Puts a special offer into the shop, in the place of a standing one. Gives its id.</summary>
    public static string Offer(string titleKey, string reward, int runes, int limit, string replaces)
    {
        var shop = ApplicationFacade.GetModel<ShopModel>();
        // Except leaves out sections that the shop already has, so a second offer does not add
        // them twice.
        shop.Sections.AddRange(ShopDatabase.Get().GetAllSections().Except(shop.Sections));
        shop.BannerableOffers.Add(new BannerableEvent(new()
        {
            SpecialOfferObject = new()
            {
                UniqueId = titleKey,
                TitleLocalizationFallback = titleKey,
                StoreId = new() { Id = reward },
                SlotId = new() { ProductKey = replaces },
                Price = new() { Currency = Zodireru.Shop.Currency.HardCash, Cost = runes, BuyLimit = limit },
            },
        }));
        // The title key serves as the offer's UniqueId too.
        return titleKey;
    }
}
