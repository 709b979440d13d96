/*
 * Plays the village through a Robot: the player's state tells whether an action is worthwhile, and
 * taps on named nodes carry it out. The public actions report by their result whether something
 * came of them, apart from Enter, which only tries to get into a building. Build relies on Enter
 * for that and on IsIdle to leave busy buildings alone. No progress is kept here, since Player is
 * asked of Robot at each use.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Shop;

namespace Kelvar.Game.Tests.Journeys;

/// <summary>What there is to fetch and to build in the village, and what others have sent.</summary>
internal static class VillageHabits
{
    /// <summary>
    /// Pairs the node's name under HomeView with the type that the game's rules know. Build works
    /// through them in this order, so earlier entries get the coins first.
    /// </summary>
    public static readonly (string Node, BuildingType Type)[] Buildings =
        [("nest", BuildingType.Hatchery), ("breedingHouse", BuildingType.Breedery), ("lodge", BuildingType.Missions), ("coinHall", BuildingType.Meadery), ("fishPier", BuildingType.Fishery)];

    private static PlayerModel Player => Robot.Player;

    /// <summary>
    /// Eggs, coins and fish must all be below their limits, since one claim may bring any of them.
    /// A full store or a missing generator (a comparison with null is false) means no room.
    /// </summary>
    public static bool HasRoom => Player.GetResourceAmount(ResourceType.Egg) < Player.GetEggCapacity()
        && Array.TrueForAll([ResourceType.Coin, ResourceType.Fish], static resource => Player.GetResourceAmount(resource) < BuildingUtil.GetGenerator(resource)?.PlayerStorage);

    /// <summary>Taps whatever producer has something to give, and has room for it.</summary>
    public static bool Collect(Robot robot)
    {
        var hasTapped = false;
        foreach (var (node, resource) in new[] { ("coinHall", ResourceType.Coin), ("fishPier", ResourceType.Fish) })
        {
            var hasRoom = Player.GetResourceAmount(resource) < BuildingUtil.GetGenerator(resource)?.PlayerStorage;
            // The tap comes last, so nothing is touched without room and a visible icon. The |=
            // still runs the second producer after a success with the first.
            hasTapped |= hasRoom && Player.IsCollectIconVisible(resource) && robot.TryTap($"HomeView/{node}");
        }

        return hasTapped;
    }

    /// <summary>Opens what has been unlocked, and sends the builder wherever the coins suffice.</summary>
    public static bool Build(Robot robot)
    {
        var hasBuilt = false;
        foreach (var (node, type) in Buildings)
        {
            var isNew = Player.BuildingsState.IsBuildingNewlyUnlocked(type);
            // A building is visited if it is newly unlocked, newly upgraded, or ready for an
            // upgrade that the coins cover.
            if (isNew || Player.BuildingsState.IsBuildingNewlyUpgraded(type) || (BuildingUtil.IsUpgradable(type) && BuildingUtil.HasCoinsForUpgrade(type) && IsIdle(type)))
            {
                robot.GoHome();
                Enter(robot, node);
                // For a new building the visit itself counts. One that was just upgraded got here
                // without the checks for idleness and a further level, so they are made now,
                // before "action" is tapped.
                hasBuilt |= isNew || (IsIdle(type) && BuildingUtil.IsUpgradable(type) && robot.TryTap("action") && robot.Agree());
                robot.GetFree();
            }
        }

        return hasBuilt;
    }

    public static bool WatchFilm(Robot robot) => robot.TryTap("HomeView/film") && robot.Agree();

    /// <summary>What doesn't fit into the stores stays in the letters.</summary>
    public static bool ReadMail(Robot robot) => HasRoom && robot.TryTap("HomeView/post") && robot.TryTap("tabs/mail") && robot.TryTap("claimAll");

    /// <summary>Takes what the shop gives away.</summary>
    public static bool TakeGifts(Robot robot)
    {
        var hasTaken = false;
        if (robot.TryTap("runes/more"))
        {
            foreach (var gift in new[] { "wall", "energy_flask" })
            {
                // The wall is found by its node's name, the flask by the offer on its card and
                // then the card's "buy" button. Either may be missing, which leaves null.
                var button = gift == "wall" ? robot.Tourist.FindAll(gift).FirstOrDefault()
                    : robot.Tourist.FindAll<ShopItemUI>().Find(card => card.GetOfferId() == gift)?.GetComponentsInChildren<Button>().Find(part => part.GameObject.Name == "buy")?.GameObject;
                if (button != null)
                {
                    robot.Tourist.ScrollTo(button.Transform);
                    hasTaken |= robot.TryTap(button.Transform);
                    // Only the wall is followed by a consent, and its outcome doesn't change the
                    // result.
                    _ = gift == "wall" && robot.Agree();
                    robot.GetFree();
                }
            }
        }

        return hasTaken;
    }

    /// <summary>A member's tower gives runes each day; the first days are a gift.</summary>
    public static bool VisitTower(Robot robot) => ShopUtil.IsMember && robot.TryTap("towerKeep");

    /// <summary>The first tap may only collect.</summary>
    public static void Enter(Robot robot, string node)
    {
        // Taps again while the home view is still showing, three times at most: if the first tap
        // collects, the second can open the building. Does nothing when called from another view,
        // hence GoHome in Build.
        for (var taps = 0; taps < 3 && Robot.View is HomeView; taps++)
        {
            robot.TryTap($"HomeView/{node}");
            robot.GetFree();
            robot.Pass(1);
        }
    }

    /// <summary>
    /// The hatchery is idle when no slot holds rewards, the breedery when nothing is breeding;
    /// other types count as idle.
    /// </summary>
    private static bool IsIdle(BuildingType type) => type switch
    {
        BuildingType.Hatchery => Player.Hatchery.Slots.TrueForAll(static slot => slot.Rewards.Count == 0),
        BuildingType.Breedery => !Player.IsBreeding(),
        _ => true,
    };
}
