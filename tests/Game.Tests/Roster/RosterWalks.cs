/*
 * Scripted tours of the roster, the book of dragons, the reward sequence and some popups, driven
 * by a Tourist who taps, waits and makes named stops. Each method marked Walk names an account and
 * its stops, and its body makes those stops in the order listed. Steps build on what earlier ones
 * left behind, such as an open popup, a chosen tab or a changed player, so they can't be freely
 * reordered. Where taps alone would not lead to a state, the walks write it straight into the
 * player or the models. The extensions at the end do the finding, opening and asking that the
 * walks share.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Shop;
using Zodireru.Mvc;
using static Kelvar.Game.Tests.RewardTour;

namespace Kelvar.Game.Tests.Roster;

internal static class RosterWalks
{
    /// <summary>
    /// Strips taken with Film, such as roster-pick and roster-claim, are not stops and so don't
    /// appear in this list.
    /// </summary>
    [Walk("veteran", "roster-roster", "roster-preview", "roster-tags", "roster-teams", "roster-changed", "roster-book", "roster-next-reward", "roster-preview-book", "roster-elite", "roster-book-complete", "roster-book-gifts")]
    public static void Loft(Tourist tourist)
    {
        tourist.OpenRoster();
        tourist.Stop("roster-roster");
        // Shorter than the 0.6 seconds with which AskAbout brings up a tooltip, as this press is
        // to lead to the preview.
        tourist.Tap(tourist.CardOf("foafo_kelpkin"), seconds: 0.4f);
        tourist.Settle();
        tourist.Stop("roster-preview");
        tourist.Tap("roles/main");
        tourist.WaitForPopup<TagListPopupHandler>();
        tourist.Stop("roster-tags");
        tourist.Back();

        tourist.Tap("editTeams");
        tourist.Settle();
        // The search is limited to cards below "teams", because the same dragon can have a card
        // elsewhere on the screen.
        tourist.Tap(tourist.CardOf("ramwi_butterhoof", "teams"));
        tourist.Settle();
        tourist.Stop("roster-teams");
        tourist.Tap(tourist.CardOf("foafo_kelpkin", "candidates"));
        tourist.Film("roster-pick", 0.4f);
        // Leaving with a changed team brings up a question. It is answered through its handler
        // below, and only then is the way to the book free.
        tourist.Back();
        var question = tourist.WaitForPopup<YesNoPopupHandler>();
        tourist.Stop("roster-changed");
        question.OnCancel();
        tourist.Settle();

        tourist.Tap("bookTab");
        tourist.Pass(1);
        tourist.Tap("collect");
        tourist.Film("roster-claim", 1.2f);
        tourist.SeeRewards();
        tourist.Stop("roster-book");
        tourist.Tap("steps");
        tourist.Settle();
        tourist.Stop("roster-next-reward");
        tourist.TapAt(default);
        // FindAll also gives cards with an empty dragon id and cards out of reach, so both are
        // passed over. First throws if no other card is left.
        tourist.Tap(tourist.FindAll<DragonCardUI>().First(card => card.DragonId != "" && tourist.IsWithinReach(card.GameObject)));
        tourist.Settle();
        tourist.Stop("roster-preview-book");
        tourist.Back();

        // The last row is that of the elite.
        tourist.FindAll<BookOfDragonSpeciesPanel>()[0].GetComponentInParent<ScrollView>()!.VerticalNormalizedPosition = 0;
        // Position 0 is the bottom of a scroll view. The list has to come to rest there before the
        // elite can be tapped.
        tourist.Settle();
        tourist.Tap("elite");
        tourist.Until(Tourist.Screen.IsToolTipDisplayed);
        tourist.Settle();
        tourist.Stop("roster-elite");
        MissOneHybrid(tourist);
        tourist.Stop("roster-book-complete");
        // Each family gets an empty list in place of the numbers that MissOneHybrid wrote. The
        // dragons stay owned but nothing counts as collected, so the gifts wait again.
        Tourist.Player.SetBookState(BookDatabase.Get().BookFamilies.ToDictionary(static family => family.Id!, static _ => new List<int>()));
        tourist.Tap("bookTab");
        tourist.Settle();
        tourist.Stop("roster-book-gifts");
    }

    [Walk("beginner", "roster-first", "roster-first-book")]
    public static void FirstDragons(Tourist tourist)
    {
        // Given before the roster opens, so that its first stop already has the new dragon.
        tourist.Change(static player => player.Rewards.GiveDragon("saivo_cinderjib"));
        tourist.OpenRoster();
        tourist.Stop("roster-first");
        tourist.Tap("bookTab");
        tourist.Settle();
        tourist.Tap("collectAll/GoldButton");
        tourist.SeeRewards();
        tourist.Settle();
        tourist.Stop("roster-first-book");
    }

    [Walk("veteran", "roster-reveal-loot", "roster-reveal-dragon", "roster-reveal-common", "roster-reveal-trust", "roster-reveal-full", "roster-reveal-all")]
    public static void Reveal(Tourist tourist)
    {
        Play(Gain(new() { [ResourceType.Coin] = 2500 }, new() { ["kitfo_willowstring"] = 10 }, "saivo_cinderjib", "tilsw_thatchwitch"), ["saivo_cinderjib"]);
        // The heap marks the start of the animation. The fixed times after it pick moments within
        // it, so a change to its timing changes what the stops show.
        tourist.Until(() => tourist.FindAll("heap").Count > 0);
        tourist.Pass(0.7f);
        tourist.Stop("roster-reveal-loot");
        // 24 pictures in 3.6 seconds, one every 0.15 seconds if they are evenly spread.
        tourist.Film("roster-reveal-strip", 3.6f, count: 24);
        tourist.Pass(1.5f);
        tourist.Stop("roster-reveal-dragon");
        tourist.TapAt(default);
        tourist.Film("roster-reveal-flight", 0.6f);
        tourist.Pass(4);
        tourist.Stop("roster-reveal-common");
        tourist.TapAt(default);
        tourist.Pass(6);
        tourist.Stop("roster-reveal-trust");
        tourist.TapAt(default);
        // The first sequence has to be over and the home view back before the next payload is
        // played.
        tourist.WaitFor<HomeView>();

        // The overflow is as large as the gift, 10 of 10 fish, which is the case of a store
        // without any room left.
        Play(new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Fish] = 10 }, RawResourceOverflow = { [(int)ResourceType.Fish] = 10 } });
        tourist.Until(() => tourist.FindAll("resourcePlace/amount").Count > 0);
        tourist.Pass(1.4f);
        tourist.Stop("roster-reveal-full");
        tourist.WaitFor<HomeView>();

        Play(
            Gain(new() { [ResourceType.Coin] = 2500, [ResourceType.Fish] = 120 }, null, "saivo_cinderjib", "tilsw_thatchwitch", "saivo_cinderjib", "sheep_2", "ramvo_brandywool", "saifo_fernspar"),
            ["saivo_cinderjib", "saifo_fernspar"]);
        // The condition acts as well as asks: each try taps the sequence one step further until
        // the summary of all cards exists. While another view is current the cast gives null and
        // no tap is made.
        tourist.Until(
            () =>
            {
                (Tourist.Screen.CurrentView as RewardSequenceView)?.OnTap();
                return tourist.FindAll("allCards").Count > 0;
            },
            "all rewards");
        tourist.Pass(1);
        tourist.Stop("roster-reveal-all");
        tourist.SeeRewards();
    }

    [Walk("veteran", "roster-best-dragons", "roster-copies", "roster-trust-event", "roster-trust-boost")]
    public static void Popups(Tourist tourist)
    {
        var navigation = Village.VillageGame.Navigation;
        var dragons = Tourist.Player.Dragons.AllDragonUids;
        navigation.ShowPopup<DefeatRedirectionRosterPopupHandler>(out var tip);
        // Filled in after ShowPopup has handed out the handler but before Settle lets the game run
        // on. Take gives fewer than five if the player has fewer dragons.
        tip.BestDragonsUids = [.. dragons.Take(5)];
        tourist.Settle();
        tourist.Stop("roster-best-dragons");
        tourist.AskAbout(tourist.FindAll<DefeatRedirectionRosterComponentBlock>()[0].GetComponentInChildren<DragonCardUI>()!);
        tourist.Tap("yes");
        tourist.WaitFor<BookOfDragonsView>();

        Spend.CopiesOf(dragons[0], 2);
        Look("roster-copies");

        // The handler of this popup is discarded below, so its content has to be in the shop model
        // before it opens. The card that is asked about, foafo_kelpkin, is the one entered for
        // Epic.
        var trusts = ApplicationFacade.GetModel<ShopModel>().TrustRewardsByRarity;
        trusts[DragonRarity.Rare] = new() { ["beltu_hushbell"] = 5, ["twivo_scorchkin"] = 5 };
        trusts[DragonRarity.Epic] = new() { ["foafo_kelpkin"] = 15 };
        trusts[DragonRarity.Legendary] = new() { ["saivo_cinderjib"] = 40 };
        navigation.ShowPopup<TrustEventPopupHandler>(out _);
        tourist.Settle();
        tourist.AskAbout(tourist.CardOf("foafo_kelpkin"));
        Look("roster-trust-event");

        navigation.ShowPopup<TrustBoostPopupHandler>(out var boost);
        boost.Gacha = new Gacha { Id = "sample" };
        Look("roster-trust-boost");

        // Goes back at the end, so that each popup is closed before the next one opens.
        void Look(string stop)
        {
            tourist.Settle();
            tourist.Stop(stop);
            tourist.Back();
        }
    }

    /// <summary>Opens the book at the only family that is not complete, in days in which hybrids are bred more often.</summary>
    private static void MissOneHybrid(Tourist tourist)
    {
        var (player, book) = (Tourist.Player, BookDatabase.Get());
        var kinds = DragonDatabase.Get().AllDragons.Where(static kind => kind.Species.CanBeOwned()).ToList();
        // The card state depends on what the player owns now, so the hybrid has to be picked
        // before SetDragons replaces his dragons.
        var missing = kinds.Find(static kind => kind.Species.IsCrossSpecies() && DragonUtils.GetCardState(kind) == CardState.ParentsKnown)!;
        // One dragon of each kind but the missing one. As no kind occurs twice, its id can serve
        // as the uid too.
        player.SetDragons(kinds.Where(kind => kind != missing).Select(static kind => new PlayerDragonData { Uid = kind.Id!, Id = kind.Id!, Level = 1, Tier = 1 }));
        // Counts the dragons set just above, so it must come after them. A family of which 4 are
        // owned gets 1, 2, 3, 4, which marks each of its steps as collected; one of which none is
        // owned gets an empty list.
        player.SetBookState(book.BookFamilies.ToDictionary(static family => family.Id!, family => Enumerable.Range(1, player.GetOwnedCountByFamily(family)).ToList()));
        player.UpdateBreedingCache();
        // The tooltip of the elite is still open when Loft calls this, and would stay in the
        // picture.
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        ApplicationFacade.GetModel<BreedingModel>().BrimloBreedingEvents.Add(new BreedingEventV2 { CrossbreedBonus = 500 });
        tourist.Tap("bookTab");
        // Families name their dragons by entity guid, so each guid is resolved to its kind before
        // it is compared with the missing one.
        tourist.FindAll<BookOfDragonsListPanel>()[0].ScrollToTargetFamily(
            book.BookFamilies.First(family => family.Dragons!.Exists(guid => DragonDatabase.Get().GetDragonByEntityGuid(guid) == missing)).Id);
        tourist.Settle();
    }

    /// <summary>
    /// Needs the bottom bar within reach. Roster and book are tabs of the same view, which is why
    /// the book's view is awaited here.
    /// </summary>
    public static void OpenRoster(this Tourist tourist)
    {
        tourist.Tap("ZazAvadadBottomBar/roster");
        tourist.WaitFor<BookOfDragonsView>();
    }

    /// <summary>Holds a card until it tells about its dragon.</summary>
    public static string AskAbout(this Tourist tourist, DragonCardUI card)
    {
        tourist.Tap(card, seconds: 0.6f);
        tourist.Until(Tourist.Screen.IsToolTipDisplayed);
        // Read while the tooltip is still open. Back then closes it, so the caller finds the
        // screen as it was.
        var told = tourist.Read();
        Assert.Contains(LocalizationUtils.GetDragonName(card.DragonId), told);
        tourist.Back();
        return told;
    }

    /// <summary>The first card of a kind that is in sight, below an object of that name if one is given.</summary>
    public static DragonCardUI CardOf(this Tourist tourist, string kind, string? below = null) =>
        (below == null ? tourist.FindAll<DragonCardUI>() : tourist.FindAll(below).SelectMany(static part => part.GetComponentsInChildren<DragonCardUI>()))
        .First(card => card.DragonId == kind && tourist.IsWithinReach(card.GameObject));
}
