using Kelvar.Data;
using Kelvar.LocalServices.Features;

namespace Kelvar.LocalServices.Accounts;

/// <summary>All that is kept of a player's game. Times are Unix milliseconds.</summary>
public sealed class SavedPlayer
{
    /// <summary>What the game itself gets to see.</summary>
    public PlayerGameData Game { get; set; } = new();

    public ExplorationState Exploration { get; set; } = new();

    public MissionsStorage Missions { get; set; } = new();

    public QuestStake? QuestStake { get; set; }

    public ShopLedger Shop { get; set; } = new();

    /// <summary>For each draft box that the player has drawn from, the live event in which that was.</summary>
    public Dictionary<string, string> DraftBoxEvents { get; set; } = [];

    public ArenaLedger Arena { get; set; } = new();

    public List<TutorialState> Tutorials { get; set; } = [];

    /// <summary>The last one of the tutorial that the player is in.</summary>
    public CheckPoint? CheckPoint { get; set; }

    public SavedMail Mail { get; set; } = new();

    /// <summary>By breeding spot.</summary>
    public Dictionary<string, UnbornDragon> Unborn { get; set; } = [];

    /// <summary>Whether a dragon of a kind that the player knew has come since the last egg, or out of it.</summary>
    public bool HasHadDouble { get; set; }

    public bool WantsProgressNotifications { get; set; } = true;

    /// <summary>What the server does in each of the player's battles.</summary>
    public BattleCheats BattleCheats { get; set; }

    public LootCheats? LootCheats { get; set; }

    /// <summary>The progress of each achievement, by its key.</summary>
    public Dictionary<string, long> Achievements { get; set; } = [];

    /// <summary>Which of the milestones for attribution the game has been told of.</summary>
    public string Milestones { get; set; } = "000000";

    /// <summary>Since when the next unit of each energy is growing.</summary>
    public Dictionary<ResourceType, long> EnergyTimes { get; set; } = [];

    /// <summary>The last battle that was begun; it is forgotten with the next.</summary>
    public StartedBattle? Battle { get; set; }

    /// <summary>The latest time since which the player has been waiting for something.</summary>
    public long FindLatestMoment()
    {
        IEnumerable<long> moments =
        [
            .. EnergyTimes.Values,
            .. Game.Generators.Select(producer => producer.ZeroTimestamp),
            .. Game.BuildingState.WorkAssignments.Select(worker => worker.StartTime),
            .. Game.Hatchery.Slots.Select(slot => slot.StartTime),
            .. Game.Breeding.BreedSpots.Select(spot => spot.BreedStartTime),
            Missions.LastReroll,
            Missions.LastChestClaimTime,
        ];
        return moments.Max();
    }
}
