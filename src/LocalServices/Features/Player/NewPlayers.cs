using Kelvar.Data;
using Kelvar.LocalServices.Accounts;

namespace Kelvar.LocalServices.Features;

/// <summary>Gives new players what they begin with.</summary>
public static class NewPlayers
{
    private const string FirstGift = "new player";
    private const string PupilsGift = "new pupil";

    /// <summary>The village has been at work for so long when its player arrives, who so has something to collect.</summary>
    private static readonly TimeSpan HeadStart = TimeSpan.FromHours(1);

    private static readonly (ResourceType Resource, BuildingType Building)[] Producers =
        [(ResourceType.Coin, BuildingType.Meadery), (ResourceType.Fish, BuildingType.Fishery)];

    public static Player Begin(Account account, ServiceWorld world)
    {
        var player = Begin(account, world, world.Random, isTaught: world is { Newcomer: null, SkipsTutorials: false });
        world.Newcomer?.Apply(player);
        return player;
    }

    /// <summary>The very beginning, whoever newcomers become.</summary>
    /// <param name="isTaught">Whether he goes through the tutorials. Otherwise he has at once the dragons that the first one brings.</param>
    internal static Player Begin(Account account, ServiceWorld world, Random random, bool isTaught = false)
    {
        account.Player = new SavedPlayer { Missions = { CurrentDifficulty = MissionDifficulty.Tutorial } };
        var player = new Player(account, world) { Random = random };
        FillPurse(player, isTaught ? PupilsGift : FirstGift);
        BuildVillage(player);
        player.Map.Begin();
        if (isTaught)
        {
            player.Book.ClaimAll();
            player.Lessons.Enrol();
        }
        else
        {
            FormTeam(player);
            player.Lessons.PassAll();
        }

        var game = player.Game;
        game.AccountData = new AccountData { CreationTime = player.Now, NotificationTimer = NotificationUpdateHandler.Disabled };
        game.SubscriptionData.SubscriptionLevel = 1;
        game.MiscellaneousData = new MiscellaneousData();
        game.SystemPromptTrackingDatas = SystemPromptTrackingDataStorage.CreateDefaultStorage();
        game.SystemPromptTrackingDatas.ReturningUser = true;
        game.TieredQuestStateData = new TieredQuestStateData { QuestMigrationDone = true };
        game.DraftsStateData = new DraftsStateData { DraftMeter = { CurrentCycleStep = DraftMeter.BeforeFirst } };
        game.RewardVideosStateData = new RewardVideosStateData();
        return player;
    }

    private static void FillPurse(Player player, string gift)
    {
        player.Wallet[ResourceType.Xp] = 0;
        player.Rewards.Give(gift);
        foreach (var (energy, config) in player.Content.Options.EnergyConfig?.EnergyConfigForType ?? [])
        {
            player.Wallet[energy] = config.InitialValue;
        }
    }

    /// <summary>Of the first dragons, but without those with whom no battle would begin.</summary>
    internal static void FormTeam(Player player)
    {
        var fighters = player.Game.Dragons.Where(player.CanFight).DistinctBy(dragon => dragon.Id);
        var members = fighters.Take(PlayerTeamData.TeamSize).Select((dragon, place) => new PlayerTeamData.Member { Uid = dragon.Uid, Position = place });
        player.Game.TeamState.Teams.Add(new PlayerTeamData { Dragons = [.. members] });
    }

    /// <summary>Everything that takes a player of the first level stands from the beginning; the rest is there to be unlocked.</summary>
    private static void BuildVillage(Player player)
    {
        var game = player.Game;
        game.BuildingState.WorkAssignments.Add(new BuildingsStateData.Assignment());
        foreach (var building in BuildingDatabase.Types)
        {
            var isOpen = player.Content.Buildings.Get(building, 1)?.Upgrade?.PlayerMinLevel <= player.PlayerLevel;
            game.BuildingState.BuildingsLevelsEntryPoint.Add(new() { Building = (int)building, Level = isOpen ? 1 : 0 });
        }

        foreach (var (resource, building) in Producers)
        {
            game.Generators.Add(new ResourceBuildingServerData
            {
                ResourceIndex = (int)resource,
                Level = game.BuildingState.BuildingsLevels[building],
                ZeroTimestamp = player.Now - (long)HeadStart.TotalMilliseconds,
            });
        }
    }
}
