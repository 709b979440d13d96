using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Journeys;

/// <summary>How the player gets dragons, and how he makes them strong.</summary>
internal static class DragonHabits
{
    private const int MostEaten = 10;

    private static PlayerModel Player => Robot.Player;

    private static bool HasRoom => Player.Dragons.Count < Player.GetRosterCapacity() - 2;

    /// <summary>Trains every favourite that is due, as far as the means go.</summary>
    public static bool Train(Robot robot)
    {
        var hasTrained = false;
        foreach (var dragon in Flock.Favourites.Union(Flock.Fighters).Union(Flock.Invited).Where(static dragon => dragon.IsReadyToTrain && DragonUtils.CanPlayerAffordTrain(dragon)).ToList())
        {
            hasTrained |= DragonUtils.CanPlayerAffordTrain(dragon) && Visit(robot, dragon) && robot.TryTap("action") && robot.Agree();
            robot.GetFree();
        }

        return hasTrained;
    }

    /// <summary>Lets the favourites learn from the dragons that nobody needs, the youngest first.</summary>
    public static bool Feed(Robot robot)
    {
        var hasFed = false;
        foreach (var dragon in Flock.Pupils.OrderBy(static dragon => dragon.Level))
        {
            var food = Flock.FoodFor(dragon).Take(MostEaten).ToList();
            if (food.Count == 0 || !Visit(robot, dragon) || !robot.TryTap("action"))
            {
                continue;
            }

            foreach (var eaten in food.Where(static teacher => !ApplicationFacade.GetModel<NurturingModel>().IsConsumed(teacher.Uid)))
            {
                robot.Pick(eaten.Uid);
                for (var questions = 0; questions < 3 && robot.Agree(); questions++)
                {
                }
            }

            // Where all were chosen already, he has yet to look at them.
            robot.Pass(1);
            hasFed |= robot.TryTap("action");

            // Whoever would leave for nothing stays, and the others teach.
            while (Tourist.Screen.CurrentPopup?.CurrentHandler is ConfirmationPopupHandler { TitleLocalizationKey: "nur_spare_teacher_title" or "nur_spare_teachers_title" } && robot.TryTap("no"))
            {
                robot.TryTap("action");
            }

            robot.Agree();
            robot.GetFree();
        }

        return hasFed;
    }

    /// <summary>Takes the dragons that have hatched, and lays as many eggs as there are into the best nest.</summary>
    public static bool Hatch(Robot robot)
    {
        if (!Player.BuildingsState.GetBuildingUnlocked(BuildingType.Hatchery) || !HasRoom)
        {
            return false;
        }

        VillageHabits.Enter(robot, "nest");
        var hasHatched = false;
        for (var nests = 0; nests < 6 && HasRoom && robot.TryTapInList("nests/collect"); nests++)
        {
            hasHatched = true;
            robot.GetFree();
        }

        foreach (var nest in robot.Tourist.FindAll<HatchingSlot>().OrderByDescending(static nest => nest.Data.UseCosts?.Count))
        {
            if (Player.GetMaxHatchableEggsForSlot(nest.Data) > 0 && robot.TryTapInList(nest, "hatch") && robot.Agree())
            {
                hasHatched = true;
                while (Player.GetMaxHatchableEggsForSlot(nest.Data) > 0 && robot.TryTapInList(nest, "add"))
                {
                }
            }

            robot.GetFree();
        }

        return hasHatched;
    }

    public static bool Breed(Robot robot)
    {
        if (BuildingUtil.GetLevel(BuildingType.Breedery) == 0 || !HasRoom || BuildingUtil.IsBuildingUpgrading(BuildingType.Breedery)
            || (Player.IsBreeding() ? !Player.BreedSpots.Values.Any(static spot => spot.IsDone) : Flock.Parents == null))
        {
            return false;
        }

        VillageHabits.Enter(robot, "breedingHouse");
        robot.TryTap("panel/main");
        robot.GetFree();
        if (Flock.Parents is not { } pair || Robot.View is not BreedingView)
        {
            return false;
        }

        robot.Pick(pair.First.Uid);
        robot.Pick(pair.Second.Uid);
        return robot.TryTap("panel/main");
    }

    /// <summary>Claims what a completed family of the book gives.</summary>
    public static bool ClaimFromBook(Robot robot)
    {
        if (Player.GetClaimableRewardsCount() == 0 || !robot.TryTap("ZazAvadadBottomBar/roster") || !robot.TryTap("bookTab"))
        {
            return false;
        }

        robot.Pass(1);
        return robot.TryTapInList("collect");
    }

    /// <summary>Opens the care for a dragon from the roster.</summary>
    private static bool Visit(Robot robot, PlayerDragonData dragon)
    {
        robot.GetFree();
        if (Robot.View is NurturingView)
        {
            robot.Back();
        }

        return (Robot.View is BookOfDragonsView || robot.TryTap("ZazAvadadBottomBar/roster")) && robot.Pick(dragon.Uid) && Robot.View is NurturingView;
    }
}
