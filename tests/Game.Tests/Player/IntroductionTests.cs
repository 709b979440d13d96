/*
 * Follows a newly won dragon through the ways its card can be missed or cut short, and checks
 * whether the home screen introduces it afterwards. Each test gives the player an epic kind he
 * does not own, leads him off the normal path by a restart, the shop or the skip button, and then
 * looks at which view is current at home. A RewardSequenceView there means an introduction, a
 * HomeView means none is left to show.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Arena;
using Kelvar.Navigation;
using Kelvar.Shop;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Player;

/// <summary>A new dragon is met once, also when something cuts its card short.</summary>
public sealed class IntroductionTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void A_dragon_whose_card_was_never_seen_is_introduced_at_the_next_start_and_not_again()
    {
        _tourist.Arrive();
        var kind = "";
        // The dragon is given between the two runs, so no card can have been shown for it. The
        // callback also fills in kind, which the check below needs.
        _tourist.Restart(arrives: false, meanwhile: player => kind = GiveNewKind(player));

        _tourist.Game.Start();
        _tourist.Until(() => _tourist.Shows("RewardSequenceView", LocalizationUtils.GetDragonName(kind)));
        // An introduction that came a second time would leave a RewardSequenceView in the place of
        // home.
        _tourist.Restart();

        Assert.IsType<HomeView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void A_dragon_whose_card_another_screen_has_covered_is_introduced_at_home()
    {
        _tourist.Arrive();
        var kind = "";
        _tourist.World.ChangePlayer(1, player => kind = GiveNewKind(player));
        _tourist.Change(static _ => { });
        RewardTour.Play(RewardTour.Gain(new() { [ResourceType.Coin] = 5 }, null, kind), [kind]);
        _tourist.Until(static () => Tourist.Screen.CurrentView is RewardSequenceView);
        // The shop opens while the card is still up and has not been tapped through, which is what
        // cuts it short.
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        _tourist.WaitFor<ShopView>();
        _tourist.Back();
        _tourist.OpenArena();

        _tourist.Tap("home");

        _tourist.Until(() => _tourist.Shows("RewardSequenceView", LocalizationUtils.GetDragonName(kind)));
        _tourist.SeeRewards();
        _tourist.WaitFor<HomeView>();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Dragons_that_were_shown_all_at_once_are_not_introduced_again_at_home(bool wereListed)
    {
        _tourist.Arrive();
        List<string> kinds = [];
        _tourist.Change(player => kinds = [GiveNewKind(player), GiveNewKind(player), GiveNewKind(player), GiveNewKind(player)]);
        var gain = new RewardSequencePayload(RewardTour.Gain(kinds: [.. kinds]), [], new Dictionary<string, int>()) { CanRate = false, WasListed = wereListed };
        ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(gain, RewardSequenceStep.PlayAllSteps);

        _tourist.Tap("skipRest");
        // A single tap may not reach the end, so each poll taps again until the overview of all
        // rewards is there.
        _tourist.Until(() =>
        {
            (Tourist.Screen.CurrentView as RewardSequenceView)?.OnTap();
            return _tourist.FindAll<RewardOverview>().Count > 0;
        });
        _tourist.SeeRewards();
        _tourist.OpenArena();
        _tourist.Tap("home");
        _tourist.Settle();

        Assert.IsType<HomeView>(Tourist.Screen.CurrentView);
    }

    /// <summary>
    /// Reads OwnedDragons anew on each call, so four calls give four different kinds only if
    /// GiveDragon enters each one there. First throws when no epic is left that the player lacks.
    /// </summary>
    private static string GiveNewKind(KeptPlayer player) => player.Rewards.GiveDragon(
        player.Content.Dragons.AllDragons.First(kind => kind.Rarity == DragonRarity.Epic && !player.Game.OwnedDragons.Contains(kind.Id!)).Id!).Id;
}
