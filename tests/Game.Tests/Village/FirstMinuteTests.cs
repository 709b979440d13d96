/*
 * Walks one new game through its first day in a single test, since each step starts from the
 * balance and building levels that the step before has left. Taps go in through the stage, and
 * most checks read signs, popups and counters. Coins tie the steps together: 500 grow to 560,
 * shrink to 410 and 290 and end at 0, so the steps can't be reordered or run alone. A leap of one
 * day then shows what was kept and what was earned meanwhile.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Village;

/// <summary>A new player from the first frame to the next day: taps in, what can be read on the screen out, the real wire between.</summary>
public sealed class FirstMinuteTests : IDisposable
{
    private readonly VillageGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_new_player_finds_the_way_through_the_village_and_everything_again_on_the_next_day()
    {
        ArriveForTheFirstTime();
        LookAtWhatIsClosed();
        CollectInWindowsOfTwoSizes();
        UpgradeTheCoinHallAndHurry();
        UpgradeItAgainWithTooFewCoins();
        FindTheBuilderBusy();

        _game.Leave(TimeSpan.FromDays(1));
        ComeBack();
    }

    /// <summary>
    /// The terms are not accepted at the start, so a popup has to be answered before the home
    /// screen comes. The balance read at the end is the base of the later sums.
    /// </summary>
    private void ArriveForTheFirstTime()
    {
        _game.Prepare();
        _game.Game.Start(acceptTerms: false);
        _game.RunUntil(() => CorePopup.OpenCount > 0);
        _game.Stage.Run(frames: 40);
        _game.Enter<HomeView>("accept");
        ExpectCounters(runes: "100", coins: "500", fish: "300");
    }

    /// <summary>
    /// A sign is compared as a whole, while a popup only has to contain the words. Each popup is
    /// dismissed before the next tap, and the player must still be at home then.
    /// </summary>
    private void LookAtWhatIsClosed()
    {
        foreach (var (place, sign, words) in new[]
        {
            ("nest", "Level 2", "Opens at level 2. You are at level 1."),
            ("lodge", "Level 3", "Task Lodge"),
            ("breedingHouse", "", "Opens at level 5. You are at level 1."),
            ("raidNode", "", "Opens at level 7. You are at level 1."),
        })
        {
            Assert.Equal(sign, _game.Read(place));
            _game.Stage.Tap(place);
            Assert.Contains(words, _game.ReadPopup<BuildingLockedPopupHandler>());
            _game.Dismiss<BuildingLockedPopupHandler>();
            Assert.IsType<HomeView>(VillageGame.Navigation.Model.CurrentView);
        }
    }

    private void CollectInWindowsOfTwoSizes()
    {
        ClickInWindow("coinHall", width: 1400, height: 700);
        ExpectCounters(runes: "100", coins: "560", fish: "300");
        ClickInWindow("fishPier", width: 360, height: 900);
        ExpectCounters(runes: "100", coins: "560", fish: "340");
    }

    /// <summary>
    /// The first popup is dismissed and only the second confirmed, so 560 - 150 = 410 also shows
    /// that dismissing costs nothing. Finishing at once then takes one rune and no coins.
    /// </summary>
    private void UpgradeTheCoinHallAndHurry()
    {
        _game.Enter<MeadeHallView>("coinHall");
        Assert.Contains("in 14m", _game.Read("stats"));
        _game.Stage.Tap("action");
        _game.Dismiss<BuildingUpgradePopupHandler>();
        _game.Stage.Tap("action");
        _game.Confirm<BuildingUpgradePopupHandler>();
        ExpectCounters(runes: "100", coins: "410", fish: "340");
        Assert.StartsWith("Finish now", _game.Read("action"));

        _game.Stage.Tap("action");
        Assert.Contains("240/h", _game.ReadPopup<BuildingUpgradeSummaryPopupHandler>());
        _game.Confirm<BuildingUpgradeSummaryPopupHandler>();
        ExpectCounters(runes: "99", coins: "410", fish: "340");
        Assert.Equal("Coin Hall | 2", _game.Read("header"));
        _game.Enter<HomeView>("leave");
    }

    /// <summary>
    /// The fishery costs 120, which leaves 290 of the 410 coins. The hall's next level costs 400,
    /// so the offer has to name the missing 110.
    /// </summary>
    private void UpgradeItAgainWithTooFewCoins()
    {
        // The fishery takes its share of the coins first, and its minute passes.
        _game.Enter<FisheryView>("fishPier");
        _game.Stage.Tap("action");
        _game.Confirm<BuildingUpgradePopupHandler>();
        ExpectCounters(runes: "99", coins: "290", fish: "340");
        _game.HurryUntil(() => BuildingUtil.GetUpgradeTimeLeft(BuildingType.Fishery) == 0);
        _game.Confirm<BuildingUpgradeSummaryPopupHandler>();
        _game.Enter<HomeView>("leave");

        _game.Enter<MeadeHallView>("coinHall");
        _game.Stage.Tap("action");
        _game.Confirm<BuildingUpgradePopupHandler>();
        Assert.Contains("Coins needed | ×110", _game.ReadPopup<UpsellPopupHandler>());
        // Turning the offer down starts nothing, so the upgrade is asked for again. The second
        // time 2 runes buy the 110 coins, and 290 + 110 - 400 leaves 0.
        _game.Dismiss<UpsellPopupHandler>();
        _game.Stage.Tap("action");
        _game.Confirm<BuildingUpgradePopupHandler>();
        _game.Confirm<UpsellPopupHandler>();
        ExpectCounters(runes: "97", coins: "0", fish: "340");
        _game.RunUntil(() => _game.Shows("action", static text => text.StartsWith("Finish now", StringComparison.Ordinal)));
        _game.Enter<HomeView>("leave");
        // While the work goes on, the sign shows the old level and the time left, as in "2 | 9m
        // 58s". A single digit before the m means that less than ten minutes are left.
        Assert.Matches(@"^2 \| \dm \d+s$", _game.Read("coinHall"));
    }

    /// <summary>
    /// The hall's upgrade must still be running here. Confirming leads to an offer to speed it up,
    /// which is dismissed before the popup beneath it, so the hall is left to finish during the day
    /// away.
    /// </summary>
    private void FindTheBuilderBusy()
    {
        _game.Enter<FisheryView>("fishPier");
        _game.Stage.Tap("action");
        Assert.Contains("The builder has time again", _game.ReadPopup<BuildingUpgradePopupHandler>());
        _game.Confirm<BuildingUpgradePopupHandler>();
        _game.Dismiss<SpeedUpPopupHandler>();
        _game.Dismiss<BuildingUpgradePopupHandler>();
        _game.Stage.Press(Key.Back);
        _game.WaitFor<HomeView>();
    }

    private void ComeBack()
    {
        _game.Visit();
        _game.RunUntil(() => _game.Shows("coinHall", static text => text == "3 | Done"));
        Assert.Equal("Village", _game.Read("home"));
        _game.Stage.Tap("fishPier");
        // The pier has made 400 fish during the day: 340 + 400 = 740. Coins are still 0 because
        // the hall hasn't been tapped yet.
        ExpectCounters(runes: "97", coins: "0", fish: "740");

        // The hall has worked on since its upgrade was done, and what it has made is collected first.
        _game.Stage.Tap("coinHall");
        _game.RunUntil(() => _game.Shows("coins", static text => text != "0"));
        _game.Confirm<BuildingUpgradeSummaryPopupHandler>();
        // Until the new level is no longer marked as new, the sign would read "3 | Done" instead
        // of the plain "3" expected below.
        _game.RunUntil(() => !VillageGame.Player.BuildingsState.IsBuildingNewlyUpgraded(BuildingType.Meadery));

        // It pays for a larger fishery.
        Assert.Equal(("3", "Village | 1"), (_game.Read("coinHall"), _game.Read("home")));
    }

    /// <summary>
    /// All three counters have to match in the same check. Only the part of the runes label before
    /// the first " | " is compared. The 70 frames afterwards let the screen settle before the next
    /// tap.
    /// </summary>
    private void ExpectCounters(string runes, string coins, string fish)
    {
        _game.RunUntil(() => _game.Shows("runes", text => text.Split(" | ")[0] == runes) && _game.Shows("coins", text => text == coins) && _game.Shows("fish", text => text == fish));
        _game.LetPass(frames: 70);
    }

    /// <summary>The village keeps its shape between calm bars, and is hit where it is seen.</summary>
    private void ClickInWindow(string name, int width, int height)
    {
        using var picture = _game.Stage.TakePicture(width, height);
        // Both window shapes leave a bar in this corner: 1400 by 700 has them left and right, 360
        // by 900 above and below.
        Assert.Equal(StageRenderer.Surroundings, picture.GetPixel(1, 1));
        Assert.True(picture.GetPixel(width / 2, height / 2) is { Blue: > 100 });

        // The smaller ratio makes the whole village fit. For 1400 by 700 it is 700 / 2048, about
        // 0.34, so the village is some 394 pixels wide; for 360 by 900 it is 360 / 1152 = 0.3125,
        // so it is 640 high.
        var scale = Math.Min(width / 1152f, height / 2048f);
        var place = StageSpace.ToStage(_game.Stage.Find<Transform>(name).Position) * scale;
        // Stage positions count from the middle with y upwards, but the window counts y downwards,
        // so half the size is added and y is subtracted.
        _game.Stage.Hands.MoveTo(StageRenderer.PointAt((width / 2f) + place.X, (height / 2f) - place.Y, width, height));
        _game.Stage.Hands.PressButton();
        _game.Stage.Run(frames: 3);
        _game.Stage.Hands.ReleaseButton();
    }
}
