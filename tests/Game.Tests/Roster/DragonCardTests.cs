/*
 * Checks dragon cards, their tooltips, lists of rewards and the sorting of dragons against a
 * running game, for the most part by comparing the text read from the shown objects. The tests
 * share no state among themselves, as xUnit builds a new instance, and with it a new served game,
 * for each case. A test sets up the player through the static ApplicationFacade, shows something,
 * perhaps lets frames run, and reads the result. Kind looks a dragon kind up, and Own gives the
 * player a grown dragon beside a breeding house of a chosen level.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using Kelvar.Game.Tests.Village;
using Zodireru.Mvc;
using static Kelvar.RewardComponentBlock;
using static Kelvar.SortDragons;

namespace Kelvar.Game.Tests.Roster;

public sealed class DragonCardTests : IDisposable
{
    /// <summary>
    /// Needed by the tests that never name it as well, since they reach the game through statics
    /// such as ServedGame.Navigation.
    /// </summary>
    private readonly ServedGame _served = new();

    public void Dispose() => _served.Dispose();

    /// <summary>
    /// Each case pairs a way to show a card with the text it must then bear and the id its tap must
    /// report, null for no report. The card returns to the pool before the next case asks for one,
    /// so a banner, tab or listener left on it would spoil the case after. That is why the second
    /// case puts on a team tab and a banner and hides the power, and the third expects a bare
    /// "Sheep".
    /// </summary>
    [Fact]
    public void A_card_says_what_it_is_told_and_keeps_nothing_for_its_next_owner()
    {
        var (common, rare) = (Kind("tilsw_thatchwitch"), Kind("beltu_hushbell"));
        var dragon = new PlayerDragonData { Uid = "mine", Id = rare.Id!, Level = 1, Tier = 1 };
        (Action<DragonCardUI> Show, string Text, string? Tap)[] cases =
        [
            (card => card.ShowWithState(CardState.Owned, dragon), $"<sprite=27>{dragon.GetPowerRating()}", "mine"),
            (card => { card.ShowWithState(CardState.Owned, dragon); card.TeamTab.Show("1,3"); card.NewBanner.Show(); card.Power.Hide(); }, "1,3 | New", "mine"),
            (card => card.ShowMaxedDragon(Kind("sheep_2")), "Sheep", "sheep_2"),
            (card => card.ShowDragonTrust(rare, "25", useLootVariant: true), "<style=trust_value>25</style>", rare.Id),
            (card => card.ShowTrustDragon(rare, 60, 0), $"60/{rare.RequiredTrust}", rare.Id),
            (card => card.ShowDragonBreedingOdds(0.3f, 0, isPromo: false), "< 0.5%", null),
            (card => card.ShowDragonBreedingOdds(0.3f, 0, isPromo: true), "< 1%", null),
            (card => card.ShowDragonBreedingOdds(12, 3, isPromo: false), "12% | (+3)", null),
            (card => card.ShowMissing(common, DragonRarity.Epic), "<space=-0.5em><voffset=0.1em><sprite=7></voffset><size=1.2em>1–4", common.Id),
            (card => card.ShowWithMaxRarity("not a number"), "Max.", null),
            (card => card.ShowWithState(CardState.Undiscovered, rare), "", null),
            (card => { card.ShowWithRestrictionColor("plaid"); card.DefenseTeamIndex = 7; }, "", "place 7"),
            (card => card.EmptyBase.Show(), "", null),
        ];
        var pool = new LocalDragonCardPool(card => card.PlaceUnder(ServedGame.Navigation.Model.PopupRoot!));
        foreach (var (show, text, tap) in cases)
        {
            List<string> taps = [];
            var card = pool.Get();
            // Both kinds of tap go into one list. A locked tap is written as "place" and its
            // index, so the case that sets DefenseTeamIndex to 7 expects "place 7".
            card.EventBus.ButtonClick.Connect((id, _) => taps.Add(id));
            card.EventBus.LockedButtonClick.Connect((index, _) => taps.Add($"place {index}"));

            show(card);
            card.OnClick();

            // SingleOrDefault gives null where no tap was reported and throws on two, so a tap
            // that is told twice fails too.
            Assert.Equal((text, tap), (VillageGame.Read(card.GameObject), taps.SingleOrDefault()));
            // The one listener is the one connected above. Were an earlier owner's still there,
            // the count would be 2.
            Assert.Equal(1, card.EventBus.ButtonClick.ListenerCount);
            pool.Pool(card);
        }
    }

    /// <summary>
    /// Three taps on one card give two entries: the first finds nobody to tell, the second reaches
    /// the inspector, and the third goes to the click listener alone, although the inspection is
    /// still set up.
    /// </summary>
    [Fact]
    public void A_tap_tells_about_the_dragon_unless_it_is_meant_for_something_else()
    {
        var (card, told) = (ApplicationFacade.GetResource<DragonCardPool>().Get(), new List<string>());
        card.ShowDragonBasics(Kind("beltu_hushbell"));
        card.OnClick();
        card.GetOrCreateInspector().ReadyInspection(Kind("beltu_hushbell"), _ => told.Add("about it"));
        card.OnClick();
        card.EventBus.ButtonClick.Connect((_, _) => told.Add("chosen"));
        card.OnClick();

        Assert.Equal(["about it", "chosen"], told);
    }

    /// <summary>
    /// Both dragons have Tier 1, so three lit stars on the sheep can't come from its tier.
    /// </summary>
    [Theory]
    [InlineData("sheep_3", 3)]
    [InlineData("beltu_hushbell", 1)]
    public void A_teacher_has_all_its_stars_and_a_dragon_those_it_has_earned(string kind, int lit)
    {
        var card = ApplicationFacade.GetResource<DragonCardPool>().Get();
        card.ShowWithState(CardState.Owned, new PlayerDragonData { Uid = "mine", Id = kind, Level = 1, Tier = 1 });

        // Stars are counted by the name of their art, and inactive pictures count as well.
        Assert.Equal(lit, card.StarTiers.GetComponentsInChildren<Picture>(includeInactive: true).Count(static star => star.Art?.Name == "roster/card/star_on"));
    }

    [Fact]
    public void A_prize_is_called_known_for_as_long_as_the_player_has_such_a_dragon()
    {
        var (player, kind, cards) = (ApplicationFacade.GetModel<PlayerModel>(), Kind("beltu_hushbell"), new RewardCardSet());
        // Naming the kind as owned isn't enough for "Known": the label has to wait for an actual
        // dragon in UpdateDragons.
        player.SetOwnedDragons([kind.Id!]);
        Assert.DoesNotContain("Known", Read());

        player.UpdateDragons([new PlayerDragonData { Uid = "mine", Id = kind.Id! }], updateCache: true);
        Assert.Contains("Known", Read());

        // Shows a new card at each call, so the second reading can't be a leftover of the first.
        string Read() => VillageGame.Read(cards.ShowDragonCard(kind, 1, ServedGame.Navigation.Model.PopupRoot!)!.GameObject);
    }

    [Fact]
    public void A_kind_at_its_best_isnt_taken_for_the_players_own_dragon_with_fewer_stars()
    {
        var (player, kind) = (ApplicationFacade.GetModel<PlayerModel>(), Kind("beltu_hushbell"));
        // The same sentence is due with no dragon at all and with one at MaxTier; between them, at
        // tier 1, the text speaks of the player's own.
        Assert.StartsWith("This is what it can become", Tell());
        Own(tier: 1);
        Assert.StartsWith("Yours can become", Tell());
        Own(kind.MaxTier);
        Assert.StartsWith("This is what it can become", Tell());

        string Tell() => DragonTooltips.TellThatItIsTrained(kind);

        void Own(int tier) => player.UpdateDragons([new PlayerDragonData { Uid = "mine", Id = kind.Id!, Tier = tier }], updateCache: true);
    }

    /// <summary>Guests of a team and the dragons of other players look like his own.</summary>
    [Fact]
    public void Only_of_his_own_dragons_the_player_reads_what_takes_them_to_the_next_level()
    {
        ApplicationFacade.GetModel<PlayerModel>().UpdateDragons(
            [new PlayerDragonData { Uid = "mine", Id = "beltu_hushbell", Level = 3, Tier = 1 }, new PlayerDragonData { Uid = "sheep", Id = "sheep_1", Level = 1 }],
            updateCache: true);
        // Both tooltips get the same kind, level and tier. The uid alone differs, and just "mine"
        // is among the player's dragons.
        Assert.Equal([true, false], new[] { "mine", "another's" }.Select(Tell).Select(static told => told.Contains("Sheep bring it new levels", StringComparison.Ordinal)));

        static string Tell(string uid)
        {
            DragonTooltips.Show(new PlayerDragonData { Uid = uid, Id = "beltu_hushbell", Level = 3, Tier = 1 });
            return VillageGame.Read(ServedGame.Navigation.Model.TooltipView!.GameObject);
        }
    }

    /// <summary>
    /// The first two cases differ by one level of the house, 5 against 4, and so pin the level from
    /// which this kind can nest.
    /// </summary>
    [Theory]
    [InlineData("tiltu_slateshell", 5, "rewards_twin_note")]
    [InlineData("tiltu_slateshell", 4, "rewards_twin_later_note")]
    [InlineData("beltu_hushbell", 0, null)]
    [InlineData("coptu_towerlight", 5, "rewards_known_note")]
    public void One_more_of_a_kind_nests_only_where_the_breeding_house_takes_it(string id, int house, string? note)
    {
        var kind = Own(id, house);

        Assert.Equal(note == null ? null : Social.Localization.Get(note), DragonUtils.TellUseOfOneMore(kind));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_sold_out_isnt_praised_as_one_more(bool isSoldOut)
    {
        // Own is an argument here, so the player has the dragon before the card is shown.
        // OnHoldEnter opens the tooltip without a held finger.
        new RewardCardSet().ShowDragonCard(Own("beltu_hushbell", house: 5), 1, ServedGame.Navigation.Model.PopupRoot!, isSoldOut)!.GetOrCreateInspector().OnHoldEnter();

        var told = VillageGame.Read(ServedGame.Navigation.Model.TooltipView!.GameObject);
        // Proves that the tooltip is up. Without it the sold-out case would pass on an empty one.
        Assert.Contains("Hushbell", told);
        Assert.Equal(!isSoldOut, told.Contains("One more of its kind"));
    }

    [Fact]
    public void An_event_fills_the_heart_of_another_also_where_that_one_cannot_nest()
    {
        Own("twisw_gloamtail", house: 0);
        ServedGame.Navigation.ShowPopup<QuestEventInfoPopupHandler>(out var popup);
        popup.DragonId = "twisw_gloamtail";

        // The popup gets its DragonId after ShowPopup, so the text is awaited and not read at
        // once.
        _served.Game.RunUntil(static () => VillageGame.Read(ServedGame.Navigation.Model.PopupRoot!.GameObject).Contains("You have this dragon already."));
    }

    [Fact]
    public void An_effect_on_a_card_tells_its_moment_once_and_goes()
    {
        var card = ApplicationFacade.GetResource<DragonCardPool>().Get();
        var told = 0;

        // The callbacks add 1 and 10, so the sum tells them apart: 11 is one call of each, 12
        // would be a second call of the first.
        card.PlayNewCardMfx(() => told++);
        card.PlayLockMfx(() => told += 10);
        _served.Game.Stage.Run(frames: 40);

        Assert.Equal(11, told);
        Assert.Empty(card.GetComponentsInChildren<AnimationEventListener>());
    }

    [Fact]
    public void A_list_of_rewards_tells_what_is_missing_and_gives_its_cards_back()
    {
        var block = Templates.Get<RewardComponentBlock>("RequirementsBlock").Instantiate(ServedGame.Navigation.Model.PopupRoot);
        var cards = ApplicationFacade.GetResource<DragonCardPool>();
        // Counted before the block takes a card for its dragon, to be compared once the block has
        // been reset.
        var idle = cards.Count;

        // Coins at 5 of 5 come out green and dragons at 3 of 5 red, while Xp shows a bare 9 with
        // no tally.
        block.Show([new LevelReward(30), new ResourceReward(ResourceType.Coin, 5, 5), new DragonReward(Kind("beltu_hushbell"), 5, 3), new ResourceReward(ResourceType.Xp, 9, 1)], false);
        Assert.Equal("30 | Level | <color=#2F9A3EFF>5</color>/5 | <color=#E5484DFF>3</color>/5 | 9", VillageGame.Read(block.GameObject));

        block.ResetState();
        // Trust and an amount of zero leave no text; the 2 belongs to the sheep.
        block.Show([new RandomSheepReward(DragonRarity.Rare, 2), new TrustReward(4), new ResourceReward(ResourceType.Fish, 0)], false);
        Assert.Equal(("2", idle), (VillageGame.Read(block.GameObject), cards.Count));
    }

    [Fact]
    public void Dragons_are_sorted_by_role_and_reach_and_the_owned_before_the_others()
    {
        SortStrategy[] allowed = [SortStrategy.Power, SortStrategy.Class, SortStrategy.RarityHighToLow, SortStrategy.Role];
        // The expected list is the allowed one moved by one place, so the last strategy leads back
        // to the first. A lone strategy follows itself.
        Assert.Equal([.. allowed[1..], allowed[0]], allowed.Select(strategy => Next(strategy, allowed)));
        Assert.Equal(SortStrategy.Class, Next(SortStrategy.Class, [SortStrategy.Class]));

        var kinds = DragonDatabase.Get().AllDragons.Where(kind => kind.Species.CanBeOwned()).ToList();
        UsingStrategy(kinds, SortStrategy.Role);
        var roles = kinds.Select(kind => kind.GetSpecialty()?.Guid).ToList();
        // Keeps a role where it differs from the one before, which folds each run into one entry.
        // A role split into two runs would appear twice and fail. Kinds without a specialty come
        // last, as null.
        Assert.Equal(["specialty_damager", "specialty_helper", "specialty_saboteur", "specialty_healer", null], roles.Where((role, i) => i == 0 || role != roles[i - 1]));
        // Distinct keeps the order of first appearance, so single range has to come before multi
        // within the leading role.
        Assert.Equal(["range_single", "range_multi"], kinds.TakeWhile(kind => kind.SpecialtyId == roles[0]).Select(kind => kind.RangeId).Distinct());

        var (weak, strong) = (new PlayerDragonData { Id = "tilsw_thatchwitch", Level = 1, Tier = 1 }, new PlayerDragonData { Id = "tilsw_thatchwitch", Level = 9, Tier = 1 });
        // Starts in the reverse of the wanted order, so a sort that did nothing would fail. The
        // bare kind has no PlayerDragon and reads as null below.
        List<GameDragonData> mixed = [Kind("saivo_cinderjib"), weak, strong];
        UsingStrategy(mixed, SortStrategy.Power);
        Assert.Equal([strong, weak, null], mixed.Select(entry => entry.PlayerDragon));
    }

    /// <summary>A grown one, beside a Breeding House of that level.</summary>
    private static DragonData Own(string id, int house)
    {
        var (player, kind) = (ApplicationFacade.GetModel<PlayerModel>(), Kind(id));
        // Replaces the whole state of the buildings, so the breeding house is the one building
        // listed.
        player.BuildingsState = new() { BuildingsLevelsEntryPoint = [new() { Building = (int)BuildingType.Breedery, Level = house }] };
        player.UpdateDragons([new PlayerDragonData { Uid = "mine", Id = id, Level = kind.MaxLevel, Tier = kind.MaxTier }], updateCache: true);
        return kind;
    }

    /// <summary>
    /// The exclamation mark checks nothing at run time: a mistyped id shows up later, where the
    /// kind is used.
    /// </summary>
    private static DragonData Kind(string id) => DragonDatabase.Get().GetDragonById(id)!;
}
