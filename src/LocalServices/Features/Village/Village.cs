/*
 * Keeps three linked records in the player's game: building levels, worker assignments and
 * producers. OpenBuildings raises a closed building from level 0 to 1, and StartUpgrade puts a
 * worker on an open one. ValidateUpgrade, SpeedUp and FinishAll all end in Finish, which frees the
 * worker, moves the producer's timestamp and raises the level through SetLevel. Gathered amounts
 * aren't stored: Collect works them out from the time since that timestamp. Broken rules are
 * thrown as CommandException.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The rules of a player's village: buildings open with the player's level, produce, and are upgraded one at a time.</summary>
public sealed class Village(Player player)
{
    /// <summary>
    /// In milliseconds.
    /// </summary>
    private const long Minute = 60_000;

    public BuildingsStateData Buildings => player.Game.BuildingState;

    public bool IsUpgrading(BuildingType building) => FindWorker(building) != null;

    /// <summary>Opens what the player's level allows by now. The player builds it with a tap.</summary>
    public void OpenBuildings()
    {
        // ToList fixes the closed buildings before SetLevel changes levels and writes the list
        // back.
        foreach (var closed in Buildings.BuildingsLevelsEntryPoint.Where(pair => pair.Level == 0).ToList())
        {
            var building = (BuildingType)closed.Building;
            // Without content for level 1 the left side is null, the comparison is false and the
            // building stays closed.
            if (player.Content.Buildings.Get(building, 1)?.Upgrade?.PlayerMinLevel <= player.PlayerLevel)
            {
                SetLevel(building, 1).NewUnlock = true;
            }
        }
    }

    /// <summary>The player has seen what the last upgrade brought.</summary>
    public void Enter(BuildingType building) => Find(building).NewUpgrade = false;

    /// <summary>
    /// The building already has level 1 from OpenBuildings; only the mark goes. A closed one is
    /// refused by Find.
    /// </summary>
    public void Build(BuildingType building) => Find(building).NewUnlock = false;

    public void StartUpgrade(BuildingType building)
    {
        var next = NextLevel(building);
        var worker = Buildings.WorkAssignments.Find(worker => worker.AssignedBuilding == (int)BuildingType.None)
            ?? throw Refuse("All workers are busy.");
        if (player.PlayerLevel < next.PlayerMinLevel)
        {
            throw Refuse($"Level {next.Level} of the {building} needs a player of level {next.PlayerMinLevel}.");
        }

        if (IsNesting(building))
        {
            throw Refuse($"Nothing is built at the {building} while eggs are on their way there.");
        }

        // Paid after all checks and before the worker is assigned, so a refusal costs nothing and
        // a failed payment leaves the worker free.
        player.Wallet.Spend(ResourceType.Coin, next.Cost, ErrorType.SpeedUpBuildingReward);
        (worker.AssignedBuilding, worker.StartTime) = ((int)building, player.Now);
    }

    /// <summary>Ends the upgrade when its time is up. A second call for the same level finds it done.</summary>
    public bool ValidateUpgrade(BuildingType building, int level)
    {
        // With level 2 and an expected 3, the first call after the time is up raises the building
        // to 3; a repeated call finds 3 >= 3 and changes nothing.
        if (Find(building).Level >= level)
        {
            return true;
        }

        if (FindWorker(building) is not { } worker || TimeLeft(building, worker) > 0)
        {
            return false;
        }

        Finish(building, worker);
        return true;
    }

    public void SpeedUp(BuildingType building)
    {
        var worker = FindWorker(building) ?? throw Refuse($"Nobody works on the {building}.");
        // The time left can be negative when the work is done but not yet validated; the price is
        // then that of zero time.
        var cost = player.Content.Options.GetSpeedUpCost(Math.Max(TimeLeft(building, worker), 0));
        player.Wallet.Spend(ResourceType.Rune, cost, ErrorType.ShopNotEnoughRunes);
        Finish(building, worker);
    }

    /// <summary>Ends all upgrades now, for nothing.</summary>
    public void FinishAll()
    {
        foreach (var worker in Buildings.WorkAssignments.Where(worker => worker.AssignedBuilding != (int)BuildingType.None))
        {
            Finish((BuildingType)worker.AssignedBuilding, worker);
        }
    }

    /// <summary>Gives the player what has gathered, as far as there is room for it. The rest stays in the building.</summary>
    public void Collect(ResourceType resource)
    {
        var producer = FindProducer(resource) ?? throw Refuse($"Nothing produces {resource}.");
        var building = BuildingOf(resource);
        // Production is reckoned with the generator of the current level. A building under upgrade
        // is refused, because its timestamp is only put right in Finish.
        if (FindWorker(building) != null || player.Content.Buildings.GetGenerator(resource, Find(building).Level)?.Generator is not { } generator)
        {
            throw Refuse($"The {building} doesn't produce now.");
        }

        var held = player.Wallet[resource];
        var waiting = Math.Max(generator.GetProduction(player.Now - producer.ZeroTimestamp), 0);
        // With storage for 1000, 950 held and 80 waiting, 50 are taken. A player already above the
        // storage gets 0, not a negative amount.
        var taken = (int)Math.Clamp(generator.PlayerStorage - held, 0, waiting);
        player.Wallet[resource] = held + taken;
        player.Missions.Count(MissionType.EarnResourcesHome, taken, variables => variables[0] == resource.ToString());
        // Sets the timestamp back by the time the rest takes to produce: 30 left at 60 per hour
        // make 30 minutes. Max keeps a rate of zero from dividing.
        producer.ZeroTimestamp = player.Now - ((waiting - taken) * 60 * Minute / Math.Max(generator.ProductionPerHour, 1));
    }

    public ResourceBuildingServerData? FindProducer(BuildingType building) =>
        player.Game.Generators.Find(producer => BuildingOf((ResourceType)producer.ResourceIndex) == building);

    public ResourceBuildingServerData? FindProducer(ResourceType resource) =>
        player.Game.Generators.Find(producer => producer.ResourceIndex == (int)resource);

    private static BuildingType BuildingOf(ResourceType resource) => resource switch
    {
        ResourceType.Coin => BuildingType.Meadery,
        ResourceType.Fish => BuildingType.Fishery,
        _ => BuildingType.Invalid,
    };

    private bool IsNesting(BuildingType building) => building switch
    {
        BuildingType.Breedery => player.Breeding.State.BreedSpots.Exists(static spot => spot.IsStarted),
        BuildingType.Hatchery => player.Nests.State.HasPendingHatch(),
        _ => false,
    };

    private static CommandException Refuse(string why) => new(why, ErrorType.SpeedUpBuildingReward);

    /// <summary>
    /// While it is upgraded a building neither produces nor loses what has gathered. It produces again from the moment in which the work is
    /// done, even when the player comes to see it much later.
    /// </summary>
    private void Finish(BuildingType building, BuildingsStateData.Assignment worker)
    {
        var producer = FindProducer(building);
        // Needs the old level and the start time, so it comes before both are changed. A 10-minute
        // upgrade seen after 25 minutes moves the timestamp by 10, leaving 15 minutes of
        // production; one sped up after 4 minutes moves it by 4.
        producer?.ZeroTimestamp += Math.Min(player.Now - worker.StartTime, NextLevel(building).Time * Minute);
        (worker.AssignedBuilding, worker.StartTime) = ((int)BuildingType.None, 0);
        SetLevel(building, Find(building).Level + 1).NewUpgrade = true;
    }

    /// <summary>
    /// Adds the level entry or the producer if it is missing, and keeps the producer's level equal
    /// to the building's.
    /// </summary>
    public BuildingsStateData.LevelPair SetLevel(BuildingType building, int level)
    {
        var levels = Buildings.BuildingsLevelsEntryPoint;
        var pair = levels.Find(pair => pair.Building == (int)building);
        if (pair == null)
        {
            levels.Add(pair = new BuildingsStateData.LevelPair { Building = (int)building });
        }

        pair.Level = level;
        Buildings.BuildingsLevelsEntryPoint = levels;
        if (player.Content.Buildings.Get<GeneratorBuildingData>(building, level)?.Generator is { } generator)
        {
            var producer = FindProducer(building);
            // A new producer starts empty, from now. An existing one keeps its timestamp, and so
            // what has gathered.
            if (producer == null)
            {
                player.Game.Generators.Add(producer = new ResourceBuildingServerData { ResourceIndex = (int)generator.ResourceType, ZeroTimestamp = player.Now });
            }

            producer.Level = level;
        }

        return pair;
    }

    /// <summary>
    /// An entry at level 0 counts as closed, so callers get a level of at least 1 or an exception.
    /// </summary>
    private BuildingsStateData.LevelPair Find(BuildingType building) =>
        Buildings.BuildingsLevelsEntryPoint.Find(pair => pair.Building == (int)building && pair.Level > 0)
        ?? throw Refuse($"The {building} is not open yet.");

    private BuildingsStateData.Assignment? FindWorker(BuildingType building) =>
        Buildings.WorkAssignments.Find(worker => worker.AssignedBuilding == (int)building);

    /// <summary>
    /// Throws at the highest level, where the content has no further upgrade.
    /// </summary>
    private Upgrade NextLevel(BuildingType building)
    {
        var level = Find(building).Level + 1;
        return player.Content.Buildings.Get(building, level)?.Upgrade ?? throw Refuse($"The {building} has no level {level}.");
    }

    /// <summary>
    /// Zero or less means that the work is done. The duration is that of the next level, so this
    /// holds only until SetLevel raises the building.
    /// </summary>
    private long TimeLeft(BuildingType building, BuildingsStateData.Assignment worker) =>
        worker.GetTimeLeft(NextLevel(building), player.Now);
}
