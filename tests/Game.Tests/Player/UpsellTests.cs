/*
 * Puts wishes to spend, and checks of storage space, to a running game and records how each is
 * answered. A test hands its wish to Try, which notes "done" or the reason for a refusal in one
 * shared list, then plays the player's part by confirming or backing out of the popup that
 * appears. Expect lets the game run until enough answers have come, compares the whole list and
 * empties it for the next step. The order matters: a popup has to be answered before the outcome
 * that depends on it can be expected.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Game.Tests.Backend;
using Zodireru.Mvc;
using static Kelvar.UpsellPopupHandler;

namespace Kelvar.Game.Tests.Player;

/// <summary>The checks before a spending, in the running game with the real options.</summary>
public sealed class UpsellTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so the game and the list of
    /// outcomes start afresh every time.
    /// </summary>
    private readonly ServedGame _served = new();
    private readonly List<string> _outcomes = [];

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static UpsellEventBus Checks => ApplicationFacade.GetEventBus<UpsellEventBus>();

    public void Dispose() => _served.Dispose();

    [Fact]
    public void Great_spendings_are_asked_about_and_only_the_question_about_runes_can_be_switched_off()
    {
        Hold(ResourceType.Rune, 500);
        Hold(ResourceType.Medal, 500);
        Try(Spend.Some(ResourceType.Rune, 9));
        Try(Spend.Some(ResourceType.Medal, 39));
        Expect("done", "done");

        // Spending 9 runes or 39 medals went through unasked above, while 100 runes bring up a
        // question that states the price. Backing out of it counts as an answer, Declined, and
        // doesn't leave the wish open.
        Try(Spend.Some(ResourceType.Rune, 100));
        Assert.Equal(100, _served.WaitForPopup<RuneConfirmationPopupHandler>().Price());
        BackOut();
        Expect("Declined");

        // The setting is put back before the first assertion that follows, so a failure there
        // can't leave it switched off.
        GameSettings.Settings.RuneConfirmationEnabled = false;
        Try(Spend.Some(ResourceType.Rune, 100));
        Try(Spend.Some(ResourceType.Medal, 100));
        GameSettings.Settings.RuneConfirmationEnabled = true;
        // Two wishes are out but one answer is expected: the runes went through, while the 100
        // medals still wait for the confirmation on the next line.
        Expect("done");
        _served.WaitForPopup<ConfirmationPopupHandler>().OnConfirm();
        Expect("done");
    }

    [Fact]
    public void What_runes_cannot_buy_is_not_offered_for_them()
    {
        Try(Spend.Some(ResourceType.AlphaKeys, 1));
        Assert.False(_served.WaitForPopup<UpsellPopupHandler>().ShowConfirmButton);
        BackOut();
        Expect("Declined");

        // Two resources are asked for at once. The offer is about the scales, though the coins
        // come first in the dictionary.
        Try(Spend.All(new Dictionary<ResourceType, int> { [ResourceType.Coin] = 1_000_000, [ResourceType.ScaleSavageFlawless] = 3 }));
        Assert.Equal(PopupState.DragonScales, _served.WaitForPopup<UpsellPopupHandler>().State);
        BackOut();
        Expect("Declined");

        // Confirming doesn't buy medals. The wish ends as Declined and the game leads to the arena
        // instead.
        Try(Spend.Some(ResourceType.Medal, 1));
        _served.WaitForPopup<ConfirmationPopupHandler>().OnConfirm();
        Expect("Declined");
        _served.Game.RunUntil(static () => ServedGame.Navigation.Model.IsViewLoaded<ArenaView>());
    }

    [Fact]
    public void An_offer_comes_again_after_the_runes_for_it_were_found_missing()
    {
        Hold(ResourceType.Coin, 0);
        Hold(ResourceType.Rune, 1);
        Try(Spend.Some(ResourceType.Coin, 250));
        var coins = _served.WaitForPopup<UpsellPopupHandler>();
        coins.OnConfirm();

        // The coin offer may still be around, so the wait has to exclude it by reference or it
        // could return the popup just confirmed.
        var runes = _served.WaitForPopup(otherThan: coins);
        Assert.Equal(2, runes.ResourceList[ResourceType.Rune]);
        // The helper BackOut would wait until no popup is open, but here the coin offer is due to
        // return, so navigation is called directly.
        ServedGame.Navigation.BackOut();

        Assert.Equal(250, _served.WaitForPopup(otherThan: runes).ResourceList[ResourceType.Coin]);
        // Without arguments this asserts that the list is empty: the wish for coins is still
        // undecided after the detour.
        Expect();
    }

    [Fact]
    public void Training_takes_copies_that_are_not_breeding()
    {
        var dragon = Player.Dragons.AllDragons[0];
        var end = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp + (8 * TimeModel.HoursToMsLong);
        // One additional copy is free and one sits in a nest for another eight hours. So a wish
        // for 1 copy is met, 2 would need the breeding one, and 3 are more than there are.
        Player.BreedSpots["nest"] = new PlayerBreedSpotData { Id = "nest", ExpectedEndTime = end };
        Player.UpdateDragons([new() { Uid = "free", Id = dragon.Id }, new() { Uid = "busy", Id = dragon.Id, BreedSpot = "nest" }], updateCache: true);
        // The listeners write to the same list as the wishes, so Expect also checks the order in
        // which events and answers come.
        ApplicationFacade.GetEventBus<BreedingEventBus>().SpeedUpBreeding.Connect(spot => _outcomes.Add($"hurry {spot}"));
        ApplicationFacade.GetEventBus<BreedingEventBus>().CollectEgg.Connect(spot => _outcomes.Add($"collect {spot}"));

        Try(Spend.CopiesOf(dragon.Uid, 1));
        Expect("done");

        Try(Spend.CopiesOf(dragon.Uid, 2));
        Expect("Refused");
        var hurry = _served.WaitForPopup<SpeedUpPopupHandler>();
        Assert.Equal(50, hurry.Price());
        hurry.OnConfirm();
        Expect("hurry nest");

        // The end was eight hours ahead; nine hours less puts it an hour in the past. The egg is
        // now collected instead of hurried, and the wish is still Refused.
        Player.BreedSpots["nest"].ExpectedEndTime = end - (9 * TimeModel.HoursToMsLong);
        Try(Spend.CopiesOf(dragon.Uid, 2));
        Expect("collect nest", "Refused");

        Try(Spend.CopiesOf(dragon.Uid, 3));
        var offer = _served.WaitForPopup<UpsellPopupHandler>();
        Assert.Equal((PopupState.DragonCopy, dragon.Id, 3), (offer.State, offer.DragonCopyId, offer.DragonCopyAmount));
        BackOut();
        Expect("Declined");
    }

    [Fact]
    public void A_full_store_is_offered_its_upgrade_once_the_player_may_have_it()
    {
        var village = Player.BuildingsState;
        // With a Meadery of level 4 as the only building, even 100,000 coins bring no more than a
        // refusal. The former village is put back before the next check.
        Player.BuildingsState = new() { BuildingsLevelsEntryPoint = [new() { Building = (int)BuildingType.Meadery, Level = 4 }] };
        Hold(ResourceType.Coin, 4900);
        Checks.CheckHasEnoughStorageCapacity.Invoke(ResourceType.Coin, 100_000, Try(new()));
        Player.BuildingsState = village;
        // 4900 coins held and 100 more make exactly the 5000 that the offer below carries, and the
        // answer is Refused. One coin more, 101, brings the offer.
        Checks.CheckHasEnoughStorageCapacity.Invoke(ResourceType.Coin, 100, Try(new()));
        Expect("Refused", "Refused");

        Checks.CheckHasEnoughStorageCapacity.Invoke(ResourceType.Coin, 101, Try(new()));
        var offer = _served.WaitForPopup<UpsellPopupHandler>();
        Assert.Equal((PopupState.ResourceStorage, new CapacityStruct(ResourceType.Coin, 101, 0, 5000, 10000)), (offer.State, offer.Capacity));
        Assert.Equal(2 + OrvaneConfig.GetSpeedUpCost(TimeModel.MinutesToMsLong), UpsellController.GetRuneUpgradeOrSpeedUpPrice(BuildingType.Meadery));
        offer.OnConfirm();
        Expect("done");
    }

    [Fact]
    public void A_roster_that_cannot_grow_leaves_the_subscription_and_the_tutorials()
    {
        // With the extra storage already at its maximum, a plain confirmation popup appears, and
        // leaving it gives Refused, not Declined.
        Player.CapacityState = new CapacityStateData { ExtraRosterStorage = OrvaneConfig.GetMaxExtraStorage("roster") };
        Checks.ForceCapacityUpsell.Invoke("roster", Try(new()));
        _served.WaitForPopup<ConfirmationPopupHandler>();
        BackOut();
        Expect("Refused");

        Player.SetFeatureAvailability(null);
        OrvaneConfig.LoadedConfig!.ProgressionConfig!.FeaturesUnlockLevel = new() { [Feature.Subscription] = 1 };
        Checks.ForceCapacityUpsell.Invoke("roster", Try(new()));
        var offer = _served.WaitForPopup<UpsellPopupHandler>();
        Assert.Equal((true, false), (offer.ShowVip, offer.ShowConfirmButton));
        BackOut();
        Expect("Declined");

        // While this tutorial is under way, even a wish for room for 1000 dragons goes through
        // without a popup to answer.
        ApplicationFacade.GetModel<TutorialsModel>().UpdateTutorialStates(
            [new TutorialState { TutorialId = TutorialsModel.HatcheryTutorialId, OverallState = TutorialOverallState.Started }]);
        Try(Spend.RoomForDragons(1000));
        Expect("done");
    }

    private static void Hold(ResourceType type, int amount) => Player.SetResource(new ResourceData { Type = type, Amount = amount });

    /// <summary>
    /// Returns the wired question, so that checks which take a question as an argument can be given
    /// one that reports here.
    /// </summary>
    private Question Try(Question wish) => wish.Then(() => _outcomes.Add("done")).Otherwise(why => _outcomes.Add($"{why}"));

    private void BackOut()
    {
        ServedGame.Navigation.BackOut();
        // Waits for the popup to be gone, so that the next WaitForPopup can't pick up the one
        // being closed.
        _served.Game.RunUntil(() => ServedGame.Navigation.Model.CurrentPopup == null);
    }

    private void Expect(params string[] outcomes)
    {
        // Waiting for "at least" lets surplus answers in, and the comparison of the whole list
        // then fails on them.
        _served.Game.RunUntil(() => _outcomes.Count >= outcomes.Length);
        Assert.Equal(outcomes, _outcomes);
        _outcomes.Clear();
    }
}
