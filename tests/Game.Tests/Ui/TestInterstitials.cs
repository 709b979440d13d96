using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.LiveOps;
using Kelvar.Shop;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using Social;
using Zodireru.Mvc;
using Zodireru.Shop;

namespace Kelvar.Game.Tests.Ui;

/// <summary>Interstitials as the schedule sends them, for a player in front of the real content and its shop.</summary>
internal sealed class TestInterstitials : IDisposable
{
    public const long Hour = TimeModel.HoursToMsLong;

    private readonly Action<Uri> _oldOpener = WebAddress.Opener;

    public TestInterstitials(TestNavigation game)
    {
        var content = GameContent.Load();
        content.Databases.ToList().ForEach(DatabaseManager.Content.Add);
        OrvaneConfig.LoadedConfig = content.Options;
        var serverTime = new NetworkTime(game.Stage.Clock);
        serverTime.Update(game.Stage.Clock.GetUtcNow());
        ApplicationFacade.RegisterModel(new TimeModel(serverTime));
        ApplicationFacade.RegisterModel<AccountModel>();
        ApplicationFacade.RegisterModel<TieredQuestsModel>();
        var cards = new PoolInfo<DragonCardUI>(game.Model.ContextRoot!, Templates.Get<DragonCardUI>("DragonCard"));
        ApplicationFacade.RegisterResource(new DragonCardPool(cards, initialCapacity: 0));
        Player = ApplicationFacade.RegisterModel<PlayerModel>();
        SocialManager.Instance.RegisterModel(Model);
        SocialManager.Instance.RegisterModel(new MessageCenterModel(new(new MailboxImplementation()), new(), Model));
        SocialManager.Instance.RegisterEventBus(new MessageCenterViewEventBus());
        Shop = ApplicationFacade.RegisterModel<ShopModel>();
        Shop.Sections.AddRange(ShopDatabase.Get().GetAllSections());

        // The wall asks the player's age, which only a login tells.
        Shop.Sections.ForEach(static section => section.Offers?.RemoveAll(static offer => offer.IsOfferwall));
        WebAddress.Opener = OpenedPages.Add;
    }

    public Schedule Schedule { get; } = new();

    public PlayerModel Player { get; }

    public InterstitialModel Model { get; } = new();

    public ShopModel Shop { get; }

    public List<Uri> OpenedPages { get; } = [];

    public List<(string Id, bool ActionWanted)> Pressed { get; } = [];

    /// <summary>Makes an interstitial due.</summary>
    /// <param name="id">Its name in <see cref="Pressed"/>.</param>
    /// <param name="content">The members of its JSON object, besides a title.</param>
    /// <param name="hours">For how long it runs.</param>
    public InterstitialItemModel Add(string id, string content, int hours = 2)
    {
        var scheduled = Schedule.Read<InterstitialEventV2>(Schedule.Interstitial, $$$"""{"interstitial": {"title": "global_new", {{{content}}} }}""", end: hours * Hour);
        scheduled.TrackingId = id;
        Model.UnseenInterstitialItems.Add(new(scheduled));
        return Model.UnseenInterstitialItems[^1];
    }

    /// <summary>Puts the special offer "deal" into the shop, in the place of 1000 coins for 10 runes.</summary>
    public void Offer(string reward, int runes, int limit = 0) =>
        Shop.BannerableOffers.Add(new BannerableEvent(Schedule.Read<SpecialOfferEventV2>(Schedule.SpecialOffer, $$$"""
            {"obj": {"uniqueId": "deal", "title": "shop_coins_large", "storeId": "{{{reward}}}|BIN_REWARDS", "slotId": {"productKey": "coins_small"},
                     "price": {"currency": "hardcash", "cost": {{{runes}}}, "buyLimit": {{{limit}}} } }}
            """)));

    /// <summary>What the popup is opened with: the buttons do what they do in the game.</summary>
    public InterstitialParameters Parameters(InterstitialItemModel? focused = null) => new(Model, OnPressed, null, focused);

    public void Dispose()
    {
        SocialManager.Instance.Clear();
        WebAddress.Opener = _oldOpener;
        DatabaseManager.FlushAll();
        OrvaneConfig.LoadedConfig = null;
    }

    private void OnPressed(InterstitialItemModel item, bool actionWanted)
    {
        Pressed.Add((item.InterstitialEvent.TrackingId, actionWanted));
        if (actionWanted)
        {
            new InterstitialImplementation().TriggerInterstitialAction(item);
        }
    }
}
