/*
 * Plays reward payloads in a served game and checks which cards come, in what order, and when the
 * sequence waits, goes on or ends. The constructor connects listeners that write the played cards
 * into _cards as text and set _isDone at the end of the sequence. A test prepares the player,
 * hands a payload to Play and then runs frames until something is true, meanwhile asking for the
 * next card, tapping the view or leaving it alone. Play resets neither _cards nor _isDone, so a
 * test that plays several gains has to do that itself where it matters.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using Kelvar.Navigation;
using Zodireru.Mvc;
using static Kelvar.RewardComponentBlock;

namespace Kelvar.Game.Tests.Player;

/// <summary>
/// xUnit makes a new instance for every test case, so each one starts with its own game, an empty
/// card list and _isDone unset.
/// </summary>
public sealed class RewardSequenceTests : IDisposable
{
    private readonly ServedGame _served;
    private readonly List<string> _cards = [];
    /// <summary>
    /// Set by SequenceDone and cleared by nobody but the tests. If it is still set from an earlier
    /// gain, a wait for the next end is over at its first check.
    /// </summary>
    private bool _isDone;

    public RewardSequenceTests()
    {
        // The game has to be there before the listeners are connected, because Events asks
        // ApplicationFacade for the bus at every use.
        _served = new ServedGame();
        // The tests compare these texts literally, so their form is part of the expectations: a
        // resource reads "Coin 30 full, 5 left" or "Xp 5, 0 left", where the last number is how
        // many cards are still to come.
        Events.PlayResourceSequence.Connect((card, left) => Note($"{card.Type} {card.Amount}{(card.IsFull ? " full" : "")}, {left} left"));
        // The number is written for more than one, so that three equal sheep read "sheep_2 ×3" and
        // a single one just "sheep_2".
        Events.PlayDragonSequence.Connect((dragon, amount, left, isNew) =>
            Note($"{dragon.Id}{(amount > 1 ? $" ×{amount}" : "")}{(isNew ? " new" : "")}, {left} left"));
        // Trust reads as the points given and the value reached, as in "trust 5 to 5, 0 left",
        // with "unlocked" when the card brings the dragon.
        Events.PlayTrustSequence.Connect((card, left) => Note($"trust {card.TrustGiven} to {card.NewTrustValue}{(card.IsUnlocked ? " unlocked" : "")}, {left} left"));
        Events.SequenceDone.Connect(() => _isDone = true);
    }

    private static RewardSequenceEventBus Events => ApplicationFacade.GetEventBus<RewardSequenceEventBus>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static bool IsViewOpen => ApplicationFacade.GetModel<KelvarNavigationModel>().IsViewLoaded(typeof(RewardSequenceView));

    public void Dispose() => _served.Dispose();

    /// <summary>
    /// Takes the result of a won battle through the same steps as a client: the trust is captured
    /// before the player model takes in the dragons, and UpdateDragons returns the kinds that the
    /// payload then calls new. One card is expected for every reward that the payload counts, and
    /// the last must say that none are left.
    /// </summary>
    [Fact]
    public void The_gain_of_a_battle_is_shown_card_by_card_until_the_view_closes()
    {
        var end = ServedBattles.Win(_served);
        var trust = Player.CaptureTrust();
        Player.SetResources(end.UpdatedResources);
        var newKinds = Player.UpdateDragons(end.Rewards.PlayerDragonsGiven, updateCache: true);

        Play(new RewardSequencePayload(end.Rewards, newKinds, trust));
        SeeAllCards();

        Assert.Equal(end.Rewards.Count, _cards.Count);
        Assert.Contains(_cards, card => card.StartsWith("Coin 60"));
        Assert.EndsWith(", 0 left", _cards[^1]);
        Assert.False(IsViewOpen);
    }

    /// <summary>
    /// The payload names Xp before Coin, yet Coin comes first and Xp last, with dragons and trust
    /// between them. The Coin card carries the 30 that overflowed, not the 100 given. Of two
    /// dragons of one new kind, the first alone is called new. Trust starts two points short, so
    /// the first trust card gives 2 and unlocks, and a second one reads 3 to 3.
    /// </summary>
    [Fact]
    public void Resources_dragons_trust_and_experience_come_in_their_order()
    {
        var kind = DragonDatabase.Get().AllDragons.First(dragon => dragon.RequiredTrust > 10);
        var required = kind.RequiredTrust;
        var dragon = new PlayerDragonData { Uid = "a", Id = kind.Id! };
        var rewards = new RewardPayload
        {
            RawResourcesGiven = { [(int)ResourceType.Xp] = 5, [(int)ResourceType.Coin] = 100 },
            RawResourceOverflow = { [(int)ResourceType.Coin] = 30 },
            PlayerDragonsGiven = [dragon, dragon],
            RawTrustsGiven = { [kind.Id!] = 3 },
        };

        Play(new RewardSequencePayload(rewards, [kind.Id!], new Dictionary<string, int> { [kind.Id!] = required - 2 }));
        SeeAllCards();

        Assert.Equal(
            [
                "Coin 30 full, 5 left", $"{kind.Id} new, 4 left", $"{kind.Id}, 3 left",
                $"trust 2 to {required} unlocked, 2 left", "trust 3 to 3, 1 left", "Xp 5, 0 left",
            ],
            _cards);
    }

    /// <summary>
    /// The dragon on the card is itself among those the player owns. With one owned it is the only
    /// one of its kind, so nothing is said; with two there is another beside it, and the text
    /// appears.
    /// </summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void One_more_of_its_kind_is_only_who_finds_another(int owned, bool isOneMore)
    {
        // The player must own none of this kind beforehand, or the count would not be the one that
        // the test case gives.
        var kind = DragonDatabase.Get().AllDragons.First(static dragon => dragon.Species.CanBeTrained() && Player.Dragons.CountOwnedDragonOfSpecies(dragon.Id!) == 0);
        var dragons = Enumerable.Range(0, owned).Select(number => new PlayerDragonData { Uid = $"{number}", Id = kind.Id! }).ToList();
        Player.SetOwnedDragons([kind.Id!]);
        Player.UpdateDragons(dragons, updateCache: true);
        Play(new RewardSequencePayload(new RewardPayload { PlayerDragonsGiven = [dragons[0]] }, [], Player.GetTrusts()));

        var shown = "";
        // The condition also stores what it has read, so that after the wait shown holds the text
        // of the very frame in which the dragon's name appeared.
        _served.Game.RunUntil(() => (shown = Stage.Current.FindComponent<RewardSequenceView>() is { } view ? Village.VillageGame.Read(view.GameObject) : "")
            .Contains(LocalizationUtils.GetDragonName(kind.Id!)));
        Assert.Equal(isOneMore, shown.Contains("One more of its kind"));
    }

    /// <summary>
    /// Of 100 coins 30 find no room, and still the card says ×100, with a note about the mail.
    /// Nobody taps here: the Xp card, which has no overflow, follows by itself, and the note must
    /// be gone with it.
    /// </summary>
    [Fact]
    public void What_has_no_room_is_shown_whole_and_said_to_wait_in_the_mail()
    {
        var rewards = new RewardPayload
        {
            RawResourcesGiven = { [(int)ResourceType.Coin] = 100, [(int)ResourceType.Xp] = 5 },
            RawResourceOverflow = { [(int)ResourceType.Coin] = 30 },
        };
        Play(new RewardSequencePayload(rewards, [], Player.GetTrusts()));

        _served.Game.RunUntil(() => ReadView().Contains("in your mail."));
        Assert.Contains("×100", ReadView());
        _served.Game.RunUntil(() => _cards.Count == 2);

        Assert.DoesNotContain("mail", ReadView());

        static string ReadView() => Stage.Current.FindComponent<RewardSequenceView>() is { } view ? Village.VillageGame.Read(view.GameObject) : "";
    }

    /// <summary>
    /// With WasListed four resources make a single resource event, in the name of Coin, and so
    /// there are two cards with the sheep. No card is asked for, as the sequence has to end by
    /// itself.
    /// </summary>
    [Fact]
    public void What_a_panel_has_listed_flies_to_the_counters_together_and_by_itself()
    {
        var counted = new List<ResourceType>();
        // Collects which counters are told to update. A resource that was updated twice, or not at
        // all, would make the list differ from the four expected.
        ApplicationFacade.GetEventBus<NavigationEventBus>().ForceTopBarResourceUpdate.Connect(counted.Add);
        var rewards = new RewardPayload
        {
            RawResourcesGiven = { [(int)ResourceType.Xp] = 5, [(int)ResourceType.Coin] = 100, [(int)ResourceType.Fish] = 7, [(int)ResourceType.ScaleSavageStandard] = 2 },
            RawResourceOverflow = { [(int)ResourceType.Fish] = 3 },
            PlayerDragonsGiven = [new PlayerDragonData { Uid = "a", Id = "sheep_2" }],
        };

        // Another sheep is nobody to be met, even in a new colour.
        Player.SetOwnedDragons(["sheep_1"]);
        Play(new RewardSequencePayload(rewards, ["sheep_2"], Player.GetTrusts()) { WasListed = true });
        _served.Game.RunUntil(() => _isDone);

        Assert.Equal(["Coin 100, 1 left", "sheep_2 new, 0 left"], _cards);
        // Sorted by enum value, so the order in which the counters were updated is left open.
        Assert.Equal([ResourceType.Coin, ResourceType.Fish, ResourceType.Xp, ResourceType.ScaleSavageStandard], counted.Order());
        Assert.False(IsViewOpen);
    }

    /// <summary>
    /// From the moment the note is there, 120 frames pass without a tap, about two seconds at the
    /// 60 frames that these tests take for one. The note must outlast them whether or not a panel
    /// has listed the gain, and then the sequence still has to end by itself.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_gain_without_room_stays_until_the_player_can_have_read_where_the_rest_is(bool wasListed)
    {
        var rewards = new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Coin] = 100 }, RawResourceOverflow = { [(int)ResourceType.Coin] = 30 } };
        Play(new RewardSequencePayload(rewards, [], Player.GetTrusts()) { WasListed = wasListed });
        _served.Game.RunUntil(() => _served.Game.Stage.FindAll("mailNote").Count > 0);

        _served.Game.Stage.Run(frames: 120);
        Assert.NotEmpty(_served.Game.Stage.FindAll("mailNote"));
        _served.Game.RunUntil(() => _isDone);
    }

    /// <summary>
    /// The four gains are played in one game, because what the player has just seen changes how the
    /// next gain is shown. Three resources first take three cards, then one card together, and
    /// after a dragon in between they still take one. The order of the list is therefore part of
    /// the test.
    /// </summary>
    [Fact]
    public void Who_has_just_seen_resources_one_by_one_sees_the_next_ones_side_by_side_also_after_a_dragon()
    {
        var resources = new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Coin] = 100, [(int)ResourceType.Fish] = 20, [(int)ResourceType.Xp] = 5 } };
        var dragon = new RewardPayload { PlayerDragonsGiven = [new PlayerDragonData { Uid = "a", Id = "ramvo_brandywool" }] };
        foreach (var (rewards, expected) in new[] { (resources, 3), (resources, 1), (dragon, 1), (resources, 1) })
        {
            // Both are left over from the gain before. Without this SeeAllCards would stop at once
            // and the cards of all gains would be added up.
            _isDone = false;
            _cards.Clear();
            Play(new RewardSequencePayload(rewards, [], Player.GetTrusts()));
            SeeAllCards();
            Assert.Equal(expected, _cards.Count);
        }
    }

    /// <summary>
    /// Three equal sheep become one card with ×3, while two equal dragons keep a card each, which
    /// makes three cards out of five animals. The text after the comma is cut off and the rest
    /// sorted, since the number left depends on the order in which they came.
    /// </summary>
    [Fact]
    public void Equal_sheep_share_a_card()
    {
        var sheep = new PlayerDragonData { Uid = "a", Id = "sheep_2" };
        var dragon = new PlayerDragonData { Uid = "b", Id = "ramvo_brandywool" };
        Play(new RewardSequencePayload(new RewardPayload { PlayerDragonsGiven = [sheep, dragon, sheep, dragon, sheep] }, [], Player.GetTrusts()));
        SeeAllCards();

        // Dragons are shown in any order.
        Assert.Equal(["ramvo_brandywool", "ramvo_brandywool", "sheep_2 ×3"], _cards.Select(card => card.Split(',')[0]).Order());
    }

    /// <summary>
    /// The gains are 5, 3 and required - 6. After the first two the player has 8, so the third
    /// leads to required + 2: the first of its cards gives the missing required - 8 and unlocks the
    /// dragon, the second gives the 2 beyond. In the end the player has 2 points and one dragon. A
    /// required trust above 10 keeps the first two gains below the goal.
    /// </summary>
    [Fact]
    public void Trust_of_the_server_fills_up_and_brings_its_dragon()
    {
        var kind = DragonDatabase.Get().AllDragons.First(dragon => dragon.RequiredTrust > 10 && !Player.Dragons.IsOwned(dragon.Id!));
        var required = kind.RequiredTrust;

        Gain(5);
        Gain(3);
        Gain(required - 6);

        Assert.Equal(["trust 5 to 5, 0 left", "trust 3 to 8, 0 left", $"trust {required - 8} to {required} unlocked, 1 left", "trust 2 to 2, 0 left"], _cards);
        Assert.Equal((2, 1), (Player.GetTrustPoints(kind.Id!), Player.Dragons.CountOwnedDragonOfSpecies(kind.Id!)));

        // Lets the server give the points and shows the outcome to the client. The order matters:
        // the old trust is captured before the server changes anything and before the fetch brings
        // the new state, because the cards count up from the old value.
        void Gain(int points)
        {
            var (before, given) = (Player.CaptureTrust(), new RewardPayload());
            // The payload comes from the server's own Rewards.Give, so the test covers how the
            // server divides points at the goal and not just how the client shows them.
            _served.ChangeOnServer(player =>
            {
                var reward = player.Content.Rewards.CreateEntity($"trust {points}");
                var head = reward.AddComponent<RewardTypeData>()!;
                (head.RewardType, head.Amount) = (RewardType.Trust, new Amount { MinAmount = points, MaxAmount = points });
                reward.AddComponent<TrustRewardData>()!.DragonId = kind.Id;
                given = player.Rewards.Give(reward);
            });
            _served.Ask(ServedGame.FetchPlayer());
            _isDone = false;
            Play(new RewardSequencePayload(given, null, before));
            SeeAllCards();
        }
    }

    /// <summary>
    /// SetupForRewardComponent adds to the list it is handed. The 10 coins already there and the 5
    /// given become one entry of 15, the fish get a new one, and the five animals are counted as
    /// three sheep, listed with their rarity, and two dragons.
    /// </summary>
    [Fact]
    public void What_an_action_gave_is_listed_by_its_kinds()
    {
        var (sheep, dragon) = (Player.Dragons.AllDragons[0], Player.Dragons.AllDragons[1]);
        // Turns the first dragon's data into that of a sheep, so that the two instances fall under
        // different kinds.
        sheep.Data!.Species = DragonSpecies.Sheep;
        var rewards = new RewardPayload(
            new Dictionary<ResourceType, int> { [ResourceType.Fish] = 2, [ResourceType.Coin] = 5 }, [sheep, dragon, sheep, dragon, sheep], null, null);
        List<BaseReward> entries = [new ResourceReward(ResourceType.Coin, 10)];

        RewardUtil.SetupForRewardComponent(entries, rewards);

        Assert.Equal(
            [new ResourceReward(ResourceType.Coin, 15), new ResourceReward(ResourceType.Fish, 2), new RandomSheepReward(sheep.Data!.Rarity, 3), new RandomDragonReward(2)],
            entries);
    }

    /// <summary>
    /// Losing the focus while one of two cards is still to come ends the sequence and moves the
    /// shop on, once. A second loss of focus and a late request for the next card must then do
    /// nothing.
    /// </summary>
    [Fact]
    public void A_screen_that_covers_the_cards_ends_them_once()
    {
        var movesOn = 0;
        ApplicationFacade.GetEventBus<ShopEventBus>().MoveSequence.Connect(() => movesOn++);
        Play(new RewardSequencePayload(new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Coin] = 1, [(int)ResourceType.Fish] = 1 } }, null, Player.GetTrusts()));
        _served.Game.RunUntil(() => _cards.Count == 1);
        Events.Play.Invoke(null, RewardSequenceStep.ShowView);

        Events.FocusLost.Invoke();
        Assert.Equal((true, 1), (_isDone, movesOn));
        // Cleared so that a second SequenceDone would show up in the check below.
        _isDone = false;
        Events.FocusLost.Invoke();
        Events.PlayNextInSequence.Invoke();
        _served.Game.Stage.Run(frames: 3);

        Assert.Equal((false, 1), (_isDone, movesOn));
        Assert.Single(_cards);
    }

    /// <summary>
    /// The shop lies over the cards, and the view with the cards is still loaded beneath it. Going
    /// home has to remove that one too, even though the shop is the current view.
    /// </summary>
    [Fact]
    public void Who_goes_home_from_a_screen_over_the_cards_leaves_both_at_once()
    {
        Play(new RewardSequencePayload(new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Coin] = 1 } }, null, Player.GetTrusts()));
        _served.Game.RunUntil(() => _cards.Count == 1);
        ServedGame.Navigation.AddView<ShopView>();
        WaitFor<ShopView>();
        Assert.True(IsViewOpen);

        ServedGame.Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        WaitFor<HomeView>();

        Assert.False(IsViewOpen);

        // An empty queue is asked for as well, because the wanted view may already be current
        // while further steps of the navigation are still to be done.
        void WaitFor<TView>() => _served.Game.RunUntil(static () => ServedGame.Navigation.Model is { CurrentView: TView, NavigationQueue.Count: 0 });
    }

    /// <summary>
    /// The view is covered before any card was played. The sequence must nevertheless report its
    /// end and move the shop on once, and SequenceWillPlay must not stay set.
    /// </summary>
    [Fact]
    public void A_screen_that_comes_before_the_first_card_ends_them_too()
    {
        var movesOn = 0;
        ApplicationFacade.GetEventBus<ShopEventBus>().MoveSequence.Connect(() => movesOn++);
        // The tutorial's EnterView event serves as the moment at which the view exists but no card
        // has come. The listener then tells the view that it is covered.
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Connect(static _ => Stage.Current.FindComponent<RewardSequenceView>()!.OnOcclusionStateChanged(true));
        Play(new RewardSequencePayload(new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Coin] = 1 } }, null, Player.GetTrusts()));
        _served.Game.RunUntil(() => _isDone);
        _served.Game.Stage.Run(frames: 3);

        Assert.Equal(1, movesOn);
        Assert.Empty(_cards);
        Assert.False(ApplicationFacade.GetModel<RewardSequenceModel>().SequenceWillPlay);
    }

    /// <summary>
    /// Play and the way home are asked for with no frame between them, so the two compete. However
    /// that turns out, the sequence has to end, and the lock on the resources in the top bar has to
    /// be released.
    /// </summary>
    [Fact]
    public void A_screen_that_is_asked_for_at_the_same_time_leaves_nothing_locked()
    {
        Play(new RewardSequencePayload(new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Coin] = 1 } }, null, Player.GetTrusts()));
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        _served.Game.RunUntil(() => _isDone);

        Assert.False(ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarResourcesLocked.IsHeld);
    }

    /// <summary>
    /// The second gain is played while the first still has a card to show. Its card comes after
    /// those of the first, and the number left is counted for each gain by itself, so "0 left"
    /// appears twice. SequenceDone must come once, after both.
    /// </summary>
    [Fact]
    public void The_cards_of_a_later_gain_follow_and_both_end_once()
    {
        var ends = 0;
        Events.SequenceDone.Connect(() => ends++);
        Play(new RewardSequencePayload(new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Coin] = 1, [(int)ResourceType.Xp] = 1 } }, null, Player.GetTrusts()));
        _served.Game.RunUntil(() => _cards.Count == 1);

        Play(new RewardSequencePayload(new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Fish] = 2 } }, null, Player.GetTrusts()));
        SeeAllCards();
        // Gives a second end, or a view that stays open, the time to show itself before the check.
        _served.Game.Stage.Run(frames: 60);

        Assert.Equal(["Coin 1, 1 left", "Xp 1, 0 left", "Fish 2, 0 left"], _cards);
        Assert.Equal((1, false), (ends, IsViewOpen));
    }

    /// <summary>
    /// SimulateTap is sent at every check, as hastily as possible. The flag remembers whether the
    /// panel of the new dragon was there at any of them, since it is gone again when the sequence
    /// is done.
    /// </summary>
    [Fact]
    public void The_end_of_a_lesson_doesnt_send_a_dragon_away_that_the_player_hasnt_met()
    {
        var kind = DragonDatabase.Get().AllDragons.First(dragon => dragon.Species.CanBeTrained() && !Player.Dragons.IsOwned(dragon.Id!));
        var hasMet = false;
        Play(new RewardSequencePayload(new RewardPayload { PlayerDragonsGiven = [new PlayerDragonData { Uid = "a", Id = kind.Id! }] }, [kind.Id!], Player.GetTrusts()));

        _served.Game.RunUntil(() =>
        {
            Events.SimulateTap.Invoke();
            hasMet |= Stage.Current.FindComponent<NewDragonPanel>() != null;
            return _isDone;
        });

        Assert.True(hasMet);
    }

    /// <summary>
    /// The wait stops at the first check at which the dragon's name can be read. At that moment the
    /// titles must be active, so a name that appeared while the card was still covered would fail
    /// here.
    /// </summary>
    [Fact]
    public void Hearts_tell_whose_they_are_only_when_their_card_is_turned()
    {
        var kind = DragonDatabase.Get().AllDragons.First(dragon => dragon.RequiredTrust > 10 && !Player.Dragons.IsOwned(dragon.Id!));
        var name = LocalizationUtils.GetDragonName(kind.Id!);
        var shown = "";
        Play(new RewardSequencePayload(new RewardPayload { RawTrustsGiven = { [kind.Id!] = 3 } }, null, Player.GetTrusts()));

        _served.Game.RunUntil(() => (shown = Stage.Current.FindComponent<RewardSequenceView>() is { } view ? Village.VillageGame.Read(view.GameObject) : "")
            .Contains(name, StringComparison.Ordinal));

        Assert.True(_served.Game.Stage.Find<GameObject>("titles").Active);
        Assert.Contains("hearts", shown, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>
    /// mostStars is the highest tier of the kind and stars the tier of this dragon. With 3 and 1
    /// the panel has two star_off pictures and one star_on. "Grows up to" is expected for 3 and 0,
    /// but not for a dragon that already has a star.
    /// </summary>
    [Theory]
    [InlineData(1, 1, false)]
    [InlineData(3, 1, false)]
    [InlineData(3, 0, true)]
    public void A_new_dragon_wears_only_those_stars_in_gold_that_it_has(int mostStars, int stars, bool isToldOfThem)
    {
        var kind = DragonDatabase.Get().AllDragons.First(dragon => dragon.Species.CanBeTrained() && dragon.MaxTier == mostStars && !Player.Dragons.IsOwned(dragon.Id!));
        var dragon = new PlayerDragonData { Uid = "a", Id = kind.Id!, Tier = stars };
        // UpdateDragons puts the dragon into the player model and returns its kind as new. It has
        // to happen before the panel is shown, because the count of the family found is compared
        // with the model.
        Play(new RewardSequencePayload(new RewardPayload { PlayerDragonsGiven = [dragon] }, Player.UpdateDragons([dragon], updateCache: true), Player.GetTrusts()));

        _served.Game.RunUntil(() => Stage.Current.FindComponent<NewDragonPanel>() != null);

        var shown = _served.Game.Stage.Find<GameObject>("stamps").GetComponentsInChildren<Picture>().Select(static star => star.Art!.Name);
        // Sorted by name, star_off comes before star_on, so the expected list begins with the
        // missing stars.
        Assert.Equal([.. Enumerable.Repeat("roster/card/star_off", mostStars - stars), .. Enumerable.Repeat("roster/card/star_on", stars)], shown.Order());
        Assert.Equal(isToldOfThem, Village.VillageGame.Read(Stage.Current.FindComponent<NewDragonPanel>()!.GameObject).Contains("Grows up to"));
        // The family is found through its members, as the dragon's kind is looked up from their
        // guids.
        var family = BookDatabase.Get().BookFamilies.First(family => family.Dragons!.Exists(member => DragonDatabase.Get().GetDragonByEntityGuid(member) == kind));
        Assert.Equal($"{LocalizationUtils.GetDragonSpecies(kind.Species)}: {Player.GetOwnedCountByFamily(family)}/{family.Dragons!.Count}", _served.Game.Stage.Find<Label>("found").Text);
    }

    /// <summary>
    /// Five dragons of four kinds give four cards in the overview, one of them with ×2. The kinds
    /// are sorted by falling rarity and the new one is the last of them, so it can stand first
    /// because it is new and not because it is rare.
    /// </summary>
    [Fact]
    public void Many_cards_are_followed_by_all_of_them_side_by_side_with_the_new_kinds_first()
    {
        var kinds = DragonDatabase.Get().AllDragons.Where(static dragon => dragon.Species.CanBeTrained()).OrderByDescending(static dragon => dragon.Rarity).Take(4).ToList();
        var dragons = kinds.Append(kinds[0]).Select((kind, index) => new PlayerDragonData { Uid = $"{index}", Id = kind.Id! }).ToList();
        Play(new RewardSequencePayload(
            new RewardPayload { PlayerDragonsGiven = dragons, RawResourcesGiven = { [(int)ResourceType.Coin] = 77 } }, [kinds[3].Id!], Player.GetTrusts()));

        _served.Game.RunUntil(static () =>
        {
            Stage.Current.FindComponent<RewardSequenceView>()?.OnTap();
            return Stage.Current.FindComponent<RewardOverview>() != null;
        });

        var overview = Stage.Current.FindComponent<RewardOverview>()!;
        var cards = overview.GetComponentsInChildren<DragonCardUI>().Select(static card => Village.VillageGame.Read(card.GameObject)).ToList();
        Assert.Equal([true, false, false, false], cards.Select(static card => card.Contains("New")));
        Assert.Single(cards, static card => card.Contains("×2"));
        Assert.Contains("77", Village.VillageGame.Read(overview.GameObject));
        // The overview waits for a tap of its own, so reaching it is not yet the end.
        Assert.False(_isDone);
        _served.Game.RunUntil(() =>
        {
            Stage.Current.FindComponent<RewardSequenceView>()?.OnTap();
            return _isDone;
        });
    }

    /// <summary>
    /// The first gain, of 11 coins, is played with AutoExit off and before the others. The overview
    /// of the second gain must show its 55 fish and 77 coins, although they came together, and
    /// nothing of the 11. One MiscCardUI is expected beside them, as the payload says that it
    /// contains a free draft box pull.
    /// </summary>
    [Fact]
    public void All_of_them_are_those_that_came_side_by_side_too_but_none_of_an_earlier_gain()
    {
        Play(new RewardSequencePayload(new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Coin] = 11 } }, null, Player.GetTrusts()) { AutoExit = false });
        SeeAllCards();
        _isDone = false;

        var dragons = DragonDatabase.Get().AllDragons.Where(static dragon => dragon.Species.CanBeTrained()).Take(4).Select(static kind => new PlayerDragonData { Uid = kind.Id!, Id = kind.Id! });
        var rewards = new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Coin] = 77, [(int)ResourceType.Fish] = 55 }, PlayerDragonsGiven = [.. dragons] };
        Play(new RewardSequencePayload(rewards, null, Player.GetTrusts(), containsFreeDraftBoxPull: true) { ComesTogether = true });
        _served.Game.RunUntil(static () =>
        {
            Stage.Current.FindComponent<RewardSequenceView>()?.OnTap();
            return Stage.Current.FindComponent<RewardOverview>() != null;
        });

        var overview = Stage.Current.FindComponent<RewardOverview>()!;
        Assert.Equal(["×55", "×77"], overview.GetComponentsInChildren<ResourceCardUI>().Select(static card => Village.VillageGame.Read(card.GameObject)).Order());
        Assert.Single(overview.GetComponentsInChildren<MiscCardUI>());
    }

    /// <summary>
    /// Both banners are queued before they are shown. When the first card comes the banner area
    /// must be empty and stay so for 60 frames, and the second banner may appear after the cards
    /// have ended.
    /// </summary>
    [Fact]
    public void A_banner_makes_way_for_the_cards_and_the_next_one_waits_for_their_end()
    {
        foreach (var title in new[] { "First", "Second" })
        {
            ServedGame.Navigation.EnqueueTopBanner<MissionCompletedTopBannerHandler>(out var banner);
            banner.TitleText = title;
        }

        ServedGame.Navigation.DoShowAllTopBanners();
        _served.Game.RunUntil(static () => ReadBanner() == "First");
        Play(new RewardSequencePayload(new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Coin] = 1, [(int)ResourceType.Fish] = 1 } }, null, Player.GetTrusts()));

        _served.Game.RunUntil(() => _cards.Count == 1);
        Assert.Equal("", ReadBanner());
        _served.Game.Stage.Run(frames: 60);
        Assert.Equal("", ReadBanner());
        SeeAllCards();
        _served.Game.RunUntil(static () => ReadBanner() == "Second");

        static string ReadBanner() => Village.VillageGame.Read(ServedGame.Navigation.Model.TopBannerRoot!.GameObject);
    }

    /// <summary>
    /// Two of the five dragons are new, the second and the fourth. After a tap on skipRest those
    /// two are introduced and all others wait in the overview, where the new ones stand first and
    /// the fish that overflowed bring the note about the mail.
    /// </summary>
    [Fact]
    public void Who_wants_to_see_all_at_once_meets_the_new_kinds_without_their_eggs_and_finds_all_side_by_side()
    {
        var kinds = DragonDatabase.Get().AllDragons.Where(dragon => dragon.Species.CanBeTrained() && !Player.Dragons.IsOwned(dragon.Id!)).Take(5).ToList();
        var dragons = kinds.Select((kind, index) => new PlayerDragonData { Uid = $"{index}", Id = kind.Id! }).ToList();
        var rewards = new RewardPayload
        {
            RawResourcesGiven = { [(int)ResourceType.Coin] = 5, [(int)ResourceType.Fish] = 7 },
            RawResourceOverflow = { [(int)ResourceType.Fish] = 3 },
            PlayerDragonsGiven = dragons,
        };
        Play(new RewardSequencePayload(rewards, [kinds[1].Id!, kinds[3].Id!], Player.GetTrusts()) { HatchesDragons = true });
        _served.Game.RunUntil(() => _served.Game.Stage.FindAll("skipRest").Count > 0);
        _served.Game.Stage.Run(frames: 30);
        _served.Game.Stage.Tap("skipRest");

        // A set, because the same panel is read at many checks while it is open.
        var introduced = new HashSet<string>();
        _served.Game.RunUntil(() =>
        {
            // Checked throughout the wait, so an egg that showed up between two introductions
            // would be noticed too.
            Assert.Null(Stage.Current.FindComponent<HatchingScene>());
            if (Stage.Current.FindComponent<NewDragonPanel>() != null)
            {
                introduced.UnionWith(_served.Game.Stage.FindAll("dragonName").Select(static name => name.GetComponent<Label>()!.Text));
            }

            Stage.Current.FindComponent<RewardSequenceView>()?.OnTap();
            return Stage.Current.FindComponent<RewardOverview>() != null;
        });
        Assert.Equal<HashSet<string>>([LocalizationUtils.GetDragonName(kinds[1].Id!), LocalizationUtils.GetDragonName(kinds[3].Id!)], introduced);
        var overview = Stage.Current.FindComponent<RewardOverview>()!;
        var cards = overview.GetComponentsInChildren<DragonCardUI>().Select(static card => Village.VillageGame.Read(card.GameObject));
        Assert.Equal([true, true, false, false, false], cards.Select(static card => card.Contains("New")));
        Assert.Contains("in your mail", Village.VillageGame.Read(overview.GameObject));
        _served.Game.Stage.Run(frames: 30);
        Assert.Equal(0, _served.Game.Stage.Find<CanvasGroup>("deck").Alpha);

        // A card that is held tells about its dragon, and a tap on it goes on as one beside it does.
        var card = overview.GetComponentsInChildren<DragonCardUI>()[0].Transform;
        // Held for a second, the card opens the preview of the dragon's abilities and must not
        // count as a tap that ends the sequence. The tooltip has to be hidden again before the
        // short press below can do so.
        _served.Game.Stage.Press(card, seconds: 1);
        _served.Game.RunUntil(static () => Stage.Current.FindComponent<BattleAbilityPreviewPanel>() != null);
        Assert.False(_isDone);
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        _served.Game.Stage.Run(frames: 60);
        _served.Game.Stage.Press(card);
        _served.Game.RunUntil(() => _isDone);
    }

    /// <summary>
    /// Taps at every check until the panel of the new dragon is there, with an egg or without one.
    /// Then the taps stop, and the panel must outlast 120 frames: none of the earlier taps may
    /// still take effect and close it. One more tap ends the sequence.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Hasty_taps_bring_a_new_dragon_sooner_and_dont_send_it_away_unseen(bool hatches)
    {
        var kind = DragonDatabase.Get().AllDragons.First(dragon => dragon.Species.CanBeTrained() && !Player.Dragons.IsOwned(dragon.Id!));
        Play(new RewardSequencePayload(new RewardPayload { PlayerDragonsGiven = [new PlayerDragonData { Uid = "a", Id = kind.Id! }] }, [kind.Id!], Player.GetTrusts())
        {
            HatchesDragons = hatches,
        });
        _served.Game.RunUntil(static () =>
        {
            Stage.Current.FindComponent<RewardSequenceView>()?.OnTap();
            return Stage.Current.FindComponent<NewDragonPanel>() != null;
        });
        _served.Game.Stage.Run(frames: 120);
        Assert.False(_isDone);

        Stage.Current.FindComponent<RewardSequenceView>()!.OnTap();
        _served.Game.RunUntil(() => _isDone);
    }

    /// <summary>
    /// Two common dragons go by within 20 seconds and no hint asks for a tap. Two epic ones, or a
    /// common one alone, are still there after that time, and the hint has been visible.
    /// </summary>
    [Theory]
    [InlineData(DragonRarity.Common, 2, true)]
    [InlineData(DragonRarity.Epic, 2, false)]
    [InlineData(DragonRarity.Common, 1, false)]
    public void Known_dragons_in_a_row_go_by_themselves_as_coins_do_unless_they_are_rare_and_one_alone_waits_to_be_met(DragonRarity rarity, int eggs, bool goes)
    {
        HatchKnown(rarity, eggs);
        var asksForTap = false;
        for (var second = 0; second < 20; second++)
        {
            _served.Game.Stage.Run(frames: 60);
            // Looked at once a second and remembered. When the view has closed the expression is
            // null, and the comparison with true makes that a no.
            asksForTap |= Stage.Current.FindComponent<RewardSequenceView>()?.GetComponentsInChildren<CanvasGroup>().Exists(static group => group is { GameObject.Name: "hint", Alpha: > 0 }) == true;
        }

        Assert.Equal(goes, _isDone);
        Assert.Equal(!goes, asksForTap);
    }

    /// <summary>
    /// Counted from the first card, the other four of five have 720 frames to come, about 12
    /// seconds. Then the overview shows all five and, unlike a pair of common dragons, waits for a
    /// tap.
    /// </summary>
    [Fact]
    public void Many_known_dragons_hatch_in_little_time_and_then_wait_side_by_side()
    {
        HatchKnown(DragonRarity.Common, eggs: 5);
        _served.Game.RunUntil(() => _cards.Count == 1);
        _served.Game.Stage.Run(frames: 720);

        Assert.Equal(5, _cards.Count);
        Assert.Equal(5, Stage.Current.FindComponent<RewardOverview>()!.GetComponentsInChildren<DragonCardUI>().Count);
        Assert.False(_isDone);
        Stage.Current.FindComponent<RewardSequenceView>()!.OnTap();
        _served.Game.RunUntil(() => _isDone);
    }

    /// <summary>
    /// Nothing is tapped for 900 frames, about 15 seconds, and the card must still be there,
    /// whatever it holds. The note about the mail is expected for the coins alone, since nothing
    /// else here overflows. The hearts start at 2 and get 5, which stays below a required trust of
    /// more than 9.
    /// </summary>
    [Theory]
    [InlineData("coins")]
    [InlineData("sheep")]
    [InlineData("hearts")]
    public void What_was_in_a_chest_waits_for_a_tap_and_tells_each_time_where_the_rest_is(string content)
    {
        var kind = DragonDatabase.Get().AllDragons.First(static dragon => dragon.RequiredTrust > 9);
        Player.SetOwnedDragons(["sheep_1"]);
        // The player counts as already told about the mail, so that the note is seen to come again
        // for a chest.
        ApplicationFacade.GetModel<RewardSequenceModel>().KnowsOfMail = true;
        var rewards = content switch
        {
            "coins" => new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Coin] = 100 }, RawResourceOverflow = { [(int)ResourceType.Coin] = 30 } },
            "sheep" => new RewardPayload { PlayerDragonsGiven = [new PlayerDragonData { Uid = "a", Id = "sheep_1" }] },
            _ => new RewardPayload { RawTrustsGiven = { [kind.Id!] = 5 } },
        };
        Play(new RewardSequencePayload(rewards, [], new Dictionary<string, int> { [kind.Id!] = 2 }) { ComesFromChest = true });
        _served.Game.Stage.Run(frames: 900);
        Assert.False(_isDone);
        Assert.Equal(content == "coins", Village.VillageGame.Read(Stage.Current.FindComponent<RewardSequenceView>()!.GameObject).Contains("in your mail"));

        Stage.Current.FindComponent<RewardSequenceView>()!.OnTap();
        _served.Game.RunUntil(() => _isDone);
    }

    /// <summary>
    /// Nobody taps while the first card is the only one so far, nor while the note about the mail
    /// can be read. Once other cards have come, taps hurry those without the note. The frames with
    /// the note are added up, wherever they occur, and must exceed 120 before the sequence ends;
    /// one dragon or six may follow the coins.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(6)]
    public void A_chest_tells_each_time_where_the_rest_is_whatever_follows(int dragons)
    {
        var kinds = DragonDatabase.Get().AllDragons.Where(static dragon => dragon.Species.CanBeTrained()).Take(dragons).ToList();
        Player.SetOwnedDragons([.. kinds.Select(static kind => kind.Id!)]);
        ApplicationFacade.GetModel<RewardSequenceModel>().KnowsOfMail = true;
        var rewards = new RewardPayload
        {
            RawResourcesGiven = { [(int)ResourceType.Coin] = 100 },
            RawResourceOverflow = { [(int)ResourceType.Coin] = 30 },
            PlayerDragonsGiven = kinds.ConvertAll(static kind => new PlayerDragonData { Uid = kind.Id!, Id = kind.Id! }),
        };
        Play(new RewardSequencePayload(rewards, [], Player.GetTrusts()) { ComesFromChest = true });
        var readFor = 0;
        _served.Game.RunUntil(() =>
        {
            var isThere = Stage.Current.FindComponent<RewardSequenceView>() is { } view && Village.VillageGame.Read(view.GameObject).Contains("in your mail");
            readFor += isThere ? 1 : 0;
            if (!isThere && _cards.Count > 1)
            {
                Stage.Current.FindComponent<RewardSequenceView>()?.OnTap();
            }

            return _isDone || readFor > 120;
        });
        Assert.True(readFor > 120);
    }

    /// <summary>
    /// Measures the time from the first appearance of the view to the first card. The gold chest
    /// takes between one and two seconds, and at most half a second when it is tapped. For an id
    /// without a drawn chest the cards come just as soon, and no object called "raised" exists.
    /// </summary>
    [Theory]
    [InlineData("chest_gold", false, 1, 2)]
    [InlineData("chest_gold", true, 0, 0.5)]
    [InlineData("a chest that nobody has drawn", false, 0, 0.5)]
    public void A_chest_opens_before_its_cards_come_unless_a_tap_hurries_it(string chestId, bool taps, double leastSeconds, double mostSeconds)
    {
        Play(new RewardSequencePayload(new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Coin] = 100 } }, [], Player.GetTrusts()) { ChestId = chestId });
        _served.Game.RunUntil(static () => Stage.Current.FindComponent<RewardSequenceView>() != null);
        var seconds = 0f;
        _served.Game.RunUntil(() =>
        {
            if (taps)
            {
                Stage.Current.FindComponent<RewardSequenceView>()!.OnTap();
            }

            seconds += FrameTime.DeltaTime;
            return _cards.Count > 0;
        });

        Assert.InRange(seconds, leastSeconds, mostSeconds);
        Assert.Equal(chestId == "chest_gold", _served.Game.Stage.FindAll("raised").Count > 0);
        _served.Game.RunUntil(() =>
        {
            Stage.Current.FindComponent<RewardSequenceView>()?.OnTap();
            return _isDone;
        });
    }

    /// <summary>
    /// Two common known dragons would be gone within 20 seconds. With the game paused the same 1200
    /// frames must not end the sequence, and after the pause it must finish without a tap.
    /// </summary>
    [Fact]
    public void A_card_that_goes_by_itself_waits_for_who_has_minimised_the_window()
    {
        HatchKnown(DragonRarity.Common, eggs: 2);
        _served.Game.RunUntil(() => _cards.Count > 0);
        Stage.Current.ChangePause(true);
        _served.Game.Stage.Run(frames: 1200);
        Assert.False(_isDone);

        Stage.Current.ChangePause(false);
        _served.Game.RunUntil(() => _isDone);
    }

    /// <summary>Its egg opens by itself, just as somebody taps to hurry it.</summary>
    [Fact]
    public void A_tap_that_comes_too_late_for_the_egg_doesnt_send_away_who_was_in_it()
    {
        var kind = DragonDatabase.Get().AllDragons.First(dragon => dragon.Species.CanBeTrained() && !Player.Dragons.IsOwned(dragon.Id!));
        Play(new RewardSequencePayload(new RewardPayload { PlayerDragonsGiven = [new PlayerDragonData { Uid = "a", Id = kind.Id! }] }, [kind.Id!], Player.GetTrusts())
        {
            HatchesDragons = true,
        });
        // Waits until an animation in the view has reached its state "join", which is the moment
        // at which the egg is already opening by itself. The tap below is meant to fall exactly
        // there.
        _served.Game.RunUntil(static () => Stage.Current.FindComponent<RewardSequenceView>()?.GetComponentsInChildren<Animator>().Exists(static part => part.Timeline.GetState().Name == "join") == true);

        Stage.Current.FindComponent<RewardSequenceView>()!.OnTap();
        // Long enough for a tap that was wrongly kept to close the panel before it is looked for.
        _served.Game.Stage.Run(frames: 400);

        Assert.NotNull(Stage.Current.FindComponent<NewDragonPanel>());
    }

    /// <summary>
    /// One coin card, three dragons and one heart card make five, and a tap comes at every check.
    /// The time in which a title or a note is on screen is added to the latest card, and each must
    /// get between 0.7 and 1.5 seconds: long enough to read, but still hurried by the taps.
    /// </summary>
    [Fact]
    public void Each_card_can_be_read_however_fast_somebody_taps()
    {
        var known = DragonDatabase.Get().AllDragons.Where(static dragon => dragon.Species.CanBeTrained()).Take(2).ToList();
        var unknown = DragonDatabase.Get().AllDragons.First(dragon => dragon.Species.CanBeTrained() && !known.Contains(dragon) && !Player.Dragons.IsOwned(dragon.Id!));
        var heartsOf = DragonDatabase.Get().AllDragons.First(static dragon => dragon.RequiredTrust > 9);
        var rewards = new RewardPayload
        {
            RawResourcesGiven = { [(int)ResourceType.Coin] = 100 },
            PlayerDragonsGiven = [.. known.Append(unknown).Select(static kind => new PlayerDragonData { Uid = kind.Id!, Id = kind.Id! })],
            RawTrustsGiven = { [heartsOf.Id!] = 5 },
        };
        Play(new RewardSequencePayload(rewards, [unknown.Id!], Player.GetTrusts()));

        // One place per expected card. A sixth card would run past the end of the array and fail
        // the test.
        var secondsToRead = new float[5];
        _served.Game.RunUntil(() =>
        {
            Stage.Current.FindComponent<RewardSequenceView>()?.OnTap();
            if (_cards.Count > 0 && (_served.Game.Stage.FindAll("titles").Count > 0 || _served.Game.Stage.FindAll("note").Count > 0))
            {
                secondsToRead[_cards.Count - 1] += FrameTime.DeltaTime;
            }

            return _isDone;
        });

        Assert.All(secondsToRead, static seconds => Assert.InRange(seconds, 0.7f, 1.5f));
    }

    /// <summary>
    /// Plays the hatching of dragons of different kinds and one rarity. The list of new kinds is
    /// empty, which makes them known to the sequence even if the player doesn't own them. No frames
    /// are run here, so the caller decides how long to wait.
    /// </summary>
    private static void HatchKnown(DragonRarity rarity, int eggs)
    {
        var kinds = DragonDatabase.Get().AllDragons.Where(dragon => dragon.Species.CanBeTrained() && dragon.Rarity == rarity).Take(eggs);
        Play(new RewardSequencePayload(new RewardPayload { PlayerDragonsGiven = [.. kinds.Select(static kind => new PlayerDragonData { Uid = kind.Id!, Id = kind.Id! })] }, [], Player.GetTrusts())
        {
            HatchesDragons = true,
        });
    }

    /// <summary>
    /// Just sends the event; the cards come while the caller runs frames.
    /// </summary>
    private static void Play(RewardSequencePayload payload) => Events.Play.Invoke(payload, RewardSequenceStep.PlayAllSteps);

    private void Note(string card) => _cards.Add(card);

    /// <summary>
    /// Asks for the next card before each look at _isDone, so no card is waited out. Use it where
    /// the cards themselves matter and not their timing, and with _isDone unset.
    /// </summary>
    private void SeeAllCards() => _served.Game.RunUntil(() =>
    {
        Events.PlayNextInSequence.Invoke();
        return _isDone;
    });
}
