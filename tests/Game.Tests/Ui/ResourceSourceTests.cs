/*
 * Hints on where to get a resource are checked against what the player can really reach at his
 * level: the tooltip's chips, the shop's note on royal tokens, the ways out of tasks and the
 * battles named for sheep and scales. Each test drives the same kind of visitor, created and
 * brought in anew by the constructor. Most tests first call Reach to set the level, then open a
 * hint, let the stage run and read what is shown. The last one goes further and fights the named
 * battle to see that it pays.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Draws;
using Kelvar.Game.Tests.Exploration;
using Kelvar.Game.Tests.Shop;
using Kelvar.Shop;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

/// <summary>Nobody is sent anywhere for what he can't have there yet.</summary>
public sealed class ResourceSourceTests : IDisposable
{
    /// <summary>
    /// Highest level that is tried. Tell relies on it to know whether a place stayed until the end.
    /// </summary>
    private const int LastLevel = 12;

    private readonly Tourist _tourist = new("veteran");

    public ResourceSourceTests() => _tourist.Arrive();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void A_place_is_named_from_the_level_on_at_which_it_has_the_resource()
    {
        // On a Saturday, while the quests for the lanterns are on, and without the chests that the shop has by chance.
        string[] places =
        [
            "Coin: Village 1, Battles 1, Shop 1, Quests 4, Arena 6",
            "Fish: Village 1, Battles 1, Shop 1, Quests 6",
            "Egg: Battles 1, Shop 1, Missions 3, Arena 6, Quests 7",
            "Rune: Shop 1, Quests 4, Arena 6, Guild 7",
            "Xp: Battles 1, Quests 4",
            "ScaleDefenderStandard: Battles 1, Quests 5",
            "DragonTokenBasic: Battles 1, Shop 1, Quests 4",
            "DragonTokenPremium: Shop 1",
        ];
        // The rows of the table also name the resources to try. The inner dictionary keeps places
        // in the order in which they were first found, so a row lists them by rising level, and by
        // the order of the chips within a level.
        var named = places.ToDictionary(static row => Enum.Parse<ResourceType>(row.Split(':')[0]), static _ => new OrderedDictionary<string, List<int>>());
        for (var level = 1; level <= LastLevel; level++)
        {
            Reach(level);
            ApplicationFacade.GetModel<ShopModel>().DirectChests.Clear();
            foreach (var (resource, found) in named)
            {
                ApplicationFacade.GetEventBus<TooltipEventBus>().ShowResourceTooltip.Invoke(resource, false);
                // The tooltip is read only after the stage has run.
                _tourist.Stage.Run();
                foreach (var chip in Tourist.Screen.TooltipView!.GetComponentsInChildren<SourceChip>())
                {
                    // The chip's parent carries the place in its name: "FromVillage" gives
                    // "Village".
                    var place = chip.Transform.Parent!.GameObject.Name["From".Length..];
                    found.TryAdd(place, []);
                    // Two chips for one place at the same level would add that level twice and so
                    // spoil the count in Tell.
                    found[place].Add(level);
                }
            }
        }

        // Both sides are joined into one text, so the order of rows and places counts too.
        Assert.Equal(string.Join('\n', places), string.Join('\n', named.Select(static row => $"{row.Key}: {string.Join(", ", row.Value.Select(static place => $"{place.Key} {Tell(place.Value)}"))}")));

        // A place that is there without a gap is told by its first level alone: found from 4 to 12
        // it has nine levels, and 12 + 1 - 4 is nine. With a gap at 7 the text becomes
        // "4+5+6+8+9+10+11+12", which matches no row.
        static string Tell(List<int> levels) => levels.Count == LastLevel + 1 - levels[0] ? $"{levels[0]}" : string.Join('+', levels);
    }

    [Fact]
    public void A_royal_token_tells_when_its_draw_opens_then_calls_there_and_leads_to_it()
    {
        var level = ApplicationFacade.GetModel<ShopModel>().EpicGacha!.LevelLock;
        _tourist.Change(static player => player.Wallet[ResourceType.DragonTokenPremium] = 0);
        // The closed draw comes first, one level below the lock, then the open one exactly at the
        // lock.
        foreach (var isOpen in new[] { false, true })
        {
            Reach(isOpen ? level : level - 1);
            // Counted before the token is given, since only the difference tells what the token
            // adds, whatever else is free.
            var draws = ShopUtil.CountFreeDraws();
            _tourist.Change(static player => player.Wallet[ResourceType.DragonTokenPremium]++);
            Assert.Equal(isOpen ? 1 : 0, ShopUtil.CountFreeDraws() - draws);
            ApplicationFacade.GetEventBus<TooltipEventBus>().ShowResourceTooltip.Invoke(ResourceType.DragonTokenPremium, false);
            _tourist.Stage.Run();
            // The pattern takes exactly one note. None at all reads as an empty text, which is
            // what an open draw must give.
            Assert.Equal(isOpen ? "" : $"Opens at level {level}.", _tourist.FindAll("capacity") is [var note] ? note.GetComponent<Label>()!.Text : "");
            Assert.Equal(isOpen ? 1 : 0, _tourist.FindAll("draw").Count);
        }

        // The meter's banner shows tokens over any draw.
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        _tourist.OpenMarket();
        // Starts from another draw on purpose, so that the tap has to switch to the royal one.
        _tourist.OpenDraw("draw_daily");
        ApplicationFacade.GetEventBus<TooltipEventBus>().ShowResourceTooltip.Invoke(ResourceType.DragonTokenPremium, false);
        _tourist.Stage.Run();
        _tourist.Tap("TooltipView/draw");
        _tourist.Until(() => _tourist.Shows("single", "Draw <sprite=22>1"), "the royal draw");
    }

    /// <summary>Once the free flask is taken, only a keg has energy, in a lower row of a long section.</summary>
    [Fact]
    public void Who_comes_to_the_shop_for_something_sees_it()
    {
        _tourist.Change(static player => player.Shop.Buy("energy_flask"));
        ShopView.OpenFor(ResourceType.PuzzleEnergy);
        _tourist.WaitFor<ShopView>();
        _tourist.Pass(1);
        // Single also fails the test if the keg is missing or listed twice.
        var card = _tourist.FindAll<ShopItemUI>().Single(static card => card.GetOfferId() == "energy_keg").Transform.WorldRect;
        var window = _tourist.FindAll("ShopView/list")[0].Transform.WorldRect;
        // The whole card must lie within the height of the list. In a window from 0 to 100 a card
        // 30 high may start at 70 at most.
        Assert.InRange(card.Min.Y, window.Min.Y, window.Max.Y - card.Height);
    }

    /// <summary>
    /// One level below the lock the note is there, and at the lock itself it is gone.
    /// </summary>
    [Theory]
    [InlineData(-1, true)]
    [InlineData(0, false)]
    public void The_shop_tells_from_which_level_on_a_royal_token_is_good_for_something(int levelsMore, bool isTold)
    {
        var level = ApplicationFacade.GetModel<ShopModel>().EpicGacha!.LevelLock;
        Reach(level + levelsMore);
        _tourist.OpenShop();
        Assert.Equal(isTold, _tourist.Read("ShopView").Contains($"From level {level}", StringComparison.Ordinal));
    }

    [Fact]
    public void A_task_leads_to_where_it_can_be_done()
    {
        // The numbers stand for quests, and for quests and the map. The map has a nest from its second region on.
        (string Task, int Level, int Region, Action Way)[] cases =
        [
            ("Coin 267", 3, 1, MissionDestinations.GoToExploration), ("Coin 267", 4, 1, TieredQuestView.TryOpen),
            ("Fish 267", 5, 1, MissionDestinations.GoToExploration), ("Fish 267", 6, 1, TieredQuestView.TryOpen),
            ("Egg 258", 7, 1, TieredQuestView.TryOpen), ("Egg 258", 7, 2, MissionDestinations.GoToExploration),
        ];
        Assert.All(cases, row =>
        {
            Reach(row.Level);
            // Set after the level, and with nothing but the region, as that alone differs between
            // the two rows for eggs.
            ApplicationFacade.GetModel<ExplorationModelV2>().SetCurrentExplorationState(new() { ExplorationModeStates = [new() { CurrentRegionNumber = row.Region }] });
            // "Coin 267" becomes the raw variables "2", "Coin" and "267". Delegates are equal when
            // they point to the same method, so the way is compared without being taken.
            Assert.Equal(row.Way, MissionDestinations.GetGoToFeatureCallback(new EarnResourcesBattleMissionData(new() { RawVariables = ["2", .. row.Task.Split(' ')] })));
        });
    }

    /// <summary>Also while the player has yet to go on from a battle that he has won.</summary>
    [Theory]
    [InlineData(1, 4, true)]
    [InlineData(2, 3, false)]
    [InlineData(3, 1, true)]
    public void Who_wins_the_battle_that_is_named_for_sheep_or_scales_gets_some(int chapter, int node, bool isWon)
    {
        Reach(3);
        MapWalks.GoTo(_tourist, 1, chapter, node, player => player.State.Exploration.CurrentNodeState = isWon ? NodeState.BattleWon : NodeState.PreBattleDialogueSeen);
        // Null stands for sheep, which are counted among the dragons and not in the wallet.
        List<(string Answer, ResourceType? Scale)> answers = [(WayToSheep.FindAny()!.Text, null)];
        foreach (var scale in new[] { ResourceType.ScaleCunningStandard, ResourceType.ScaleDefenderStandard, ResourceType.ScaleValorousStandard })
        {
            // Asks for more than the player has, so that the popup with the advice opens instead
            // of a purchase.
            Spend.Some(scale, 10_000);
            _tourist.WaitForPopup<UpsellPopupHandler>();
            answers.Add((_tourist.Read("GenericPopupView"), scale));
            _tourist.ClosePopups();
        }

        Assert.All(answers, answer =>
        {
            // An answer that names no battle leaves the group empty, and parsing that throws,
            // which fails the row.
            var battle = int.Parse(Regex.Match(answer.Answer, @"Battle (\d+)").Groups[1].Value, CultureInfo.InvariantCulture);
            // The battle must still lie ahead: after five victories it has to be number 6 or
            // later.
            Assert.InRange(battle, MapWalks.Map.CountVictories() + 1, int.MaxValue);
            _tourist.World.ChangePlayer(1, player =>
            {
                // Battles are numbered from 1 through all chapters of the region. If the first
                // chapter had four nodes, battle 6 would be element 5, with chapter index 1 and
                // node index 1.
                var (place, id) = player.Content.Exploration.GetRegion(player.State.Exploration)!.Chapters!
                    .SelectMany(static (chapter, index) => chapter.Nodes!.Select((node, place) => ((Chapter: index, Node: place), node.Id!))).ElementAt(battle - 1);
                // Jumps straight to the named battle, so those before it needn't be fought.
                player.Map.MoveTo(ExplorationMode.Normal, 1, place.Chapter, place.Node);
                var before = Count();
                player.Map.EndBattle(id, isVictory: true, alphaDamage: 0);
                Assert.InRange(Count(), before + 1, int.MaxValue);

                // Called before and after the victory, so it must read the current state each
                // time.
                int Count() => answer.Scale is { } scale ? player.Wallet[scale] : player.Game.Dragons.Count(static dragon => dragon.Id.StartsWith("sheep", StringComparison.Ordinal));
            });
        });
    }

    /// <summary>
    /// Brings the player to a level, up or down, as the experience is set and not added. The
    /// missions building stands from level 3 on, which is where the table first names Missions.
    /// Unlocked quests are cleared and renewed last, so that they follow from the new level and not
    /// from an earlier one.
    /// </summary>
    private void Reach(int level) => _tourist.Change(player =>
    {
        player.Village.SetLevel(BuildingType.Missions, level < 3 ? 0 : 1);
        player.Quests.State.UnlockedState.Clear();
        player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(level);
        player.Quests.Renew();
    });
}
