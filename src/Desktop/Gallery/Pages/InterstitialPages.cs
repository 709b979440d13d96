/*
 * Shows the interstitial popup with sample items, alone or mixed. Each small factory builds one
 * item through SampleInterstitial.Of from a template name, a picture and a configuration, and All
 * combines them into pages. Page wraps such a combination in a PopupPage, which prepares the
 * sample village, creates the items and hands them to the popup in a fresh model.
 */
using static Kelvar.Desktop.Gallery.SampleText;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The interstitial popup with each of its templates.</summary>
internal static class InterstitialPages
{
    /// <summary>
    /// The items are given as functions, so none is created until its page is shown, and each
    /// showing gets new ones.
    /// </summary>
    public static readonly GalleryPage[] All =
    [
        Page("interstitial", () => [Breeding()]),
        Page("interstitial-quests", () => [Quests()]),
        Page("interstitial-dragon", () => [Dragon("skyvo_rubyfloat")]),
        Page("interstitial-dragons", () => [Dragon("saitu_merrymast"), Dragon("twifo_fenlight"), Dragon("tilsw_thatchwitch"), Dragon("kitwi_marigust"), Dragon("ramvo_brandywool")]),
        Page("interstitial-bargain", () => [Bargain()]),
        Page("interstitial-cards", () => [Company()]),
        Page("interstitial-bonus", () => [Bonus()]),
        Page("interstitial-waiting", () => [News("Unheard of", picture: null)]),
        Page("interstitials", () => [News("News", "home/buildings/raid_island"), Bargain(), Dragon("skyvo_rubyfloat"), Quests(), Breeding()]),
    ];

    private static InterstitialItemModel Breeding() => SampleInterstitial.Of("Breeding", "home/buildings/breeding_house", new()
    {
        Type = InterstitialEventType.Breedery,
        TitleLocalizationFallback = Key("Two hearts", "Zwei Herzen"),
        SubtitleLocalizationFallback = Key("Better odds, only this week", "Bessere Chancen, nur diese Woche"),
        ShowNewTag = true,
    });

    private static InterstitialItemModel Quests() => SampleInterstitial.Of("Quests", "icons/quests", new()
    {
        Type = InterstitialEventType.Quest,
        TitleLocalizationFallback = Key("New quests", "Neue Abenteuer"),
        DescriptionLocalizationFallback = Key("There is a new dragon to be won.", "Auf einer weiten Reise gibt es einen neuen Drachen zu gewinnen."),
    });

    /// <summary>
    /// The picture may be null: interstitial-waiting passes none, with a template name that no
    /// other page uses.
    /// </summary>
    private static InterstitialItemModel News(string template, string? picture) => SampleInterstitial.Of(template, picture, new()
    {
        Type = InterstitialEventType.News,
        TitleLocalizationFallback = Key("Shadow on the sea", "Schatten über dem Meer"),
        DescriptionLocalizationFallback = Key("An island has risen from the clouds, and it has eyes.", "Eine Insel ist aus den Wolken gestiegen, und sie hat Augen."),
    });

    /// <summary>
    /// The title is a key made from the dragon's id, such as dragon_name_skyvo_rubyfloat, while the
    /// description is the same for each kind.
    /// </summary>
    private static InterstitialItemModel Dragon(string kind) => SampleInterstitial.Of("Dragon", null, new()
    {
        Type = InterstitialEventType.Gacha,
        Dragon = new() { Id = kind },
        TitleLocalizationFallback = "dragon_name_" + kind,
        DescriptionLocalizationFallback = Key("A guest from far away waits in the royal egg.", "Ein Gast aus der Ferne wartet im königlichen Ei auf dich."),
        ShowNewTag = true,
    });

    /// <summary>
    /// Offer is called while the item is being built, and its result becomes the FeatureId by which
    /// the item refers to the offer.
    /// </summary>
    private static InterstitialItemModel Bargain() => SampleInterstitial.Of("Bargain", "home/buildings/coin_hall", new()
    {
        Type = InterstitialEventType.SpecialOffer,
        FeatureId = SampleInterstitial.Offer(Key("Everything for a start", "Alles für den Anfang"), "new player", runes: 30, limit: 2, replaces: "coins_large"),
        TitleLocalizationFallback = Key("Market day", "Markttag"),
    });

    /// <summary>An offer with a dragon in it, recommended by another.</summary>
    private static InterstitialItemModel Company() => SampleInterstitial.Of("Bargain", "home/buildings/hatchery", new()
    {
        Type = InterstitialEventType.SpecialOffer,
        Dragon = new() { Id = "skyvo_rubyfloat" },
        FeatureId = SampleInterstitial.Offer(Key("In good company", "In guter Gesellschaft"), "saitu_merrymast", runes: 90, limit: 1, replaces: "coins_small"),
        TitleLocalizationFallback = Key("In good company", "In guter Gesellschaft"),
    });

    /// <summary>
    /// Names coins_small as the entry to replace, as Company does. The two are not on one page; a
    /// page that joined them would have two offers for the same entry.
    /// </summary>
    private static InterstitialItemModel Bonus() => SampleInterstitial.Of("Runes", null, new()
    {
        Type = InterstitialEventType.SpecialOffer,
        FeatureId = SampleInterstitial.Offer("shop_coins_large", "chest of coins", runes: 10, limit: 0, replaces: "coins_small"),
        TitleLocalizationFallback = Key("More for your runes", "Mehr für deine Runen"),
    });

    /// <summary>
    /// The village is prepared before due runs, so the offers that some items create are made after
    /// it. The items keep the order of the array. The navigation argument is ignored, as
    /// ShowInterstitial is given only the model.
    /// </summary>
    private static PopupPage Page(string name, Func<InterstitialItemModel[]> due) => new(name, _ =>
    {
        SampleVillage.Prepare();
        var model = new InterstitialModel();
        model.UnseenInterstitialItems.AddRange(due());
        InterstitialImplementation.ShowInterstitial(new(model));
    });
}
