/*
 * Builds the saved state that a new account starts with. The public Begin makes the common start
 * with the world's random source and then lets the world's Newcomer, if there is one, change it;
 * the internal one stops at the common start. Its steps depend on their order: the purse brings
 * experience and the first gift, the team is formed from the dragons owned by then, and the
 * village opens buildings by the player's level.
 */
using Kelvar.Data;
using Kelvar.LocalServices.Accounts;

namespace Kelvar.LocalServices.Features;

/// <summary>Gives new players what they begin with.</summary>
public static class NewPlayers
{
    private const string FirstGift = "new player";

    /// <summary>The village has been at work for so long when its player arrives, who so has something to collect.</summary>
    private static readonly TimeSpan HeadStart = TimeSpan.FromHours(1);

    /// <summary>
    /// A building named here must also be in the list in BuildVillage, since its generator takes
    /// the level that was entered there.
    /// </summary>
    private static readonly (ResourceType Resource, BuildingType Building)[] Producers =
        [(ResourceType.Coin, BuildingType.Meadery), (ResourceType.Fish, BuildingType.Fishery)];

    public static Player Begin(Account account, ServiceWorld world)
    {
        var player = Begin(account, world, world.Random);
        world.Newcomer?.Apply(player);
        return player;
    }

    /// <summary>The very beginning, whoever newcomers become.</summary>
    internal static Player Begin(Account account, ServiceWorld world, Random random)
    {
        // Replaces whatever the account held as its player, and has to happen before the Player is
        // made from that account.
        account.Player = new SavedPlayer { Missions = { CurrentDifficulty = MissionDifficulty.Tutorial } };
        var player = new Player(account, world) { Random = random };
        // Comes before BuildVillage on purpose or not, the order matters: while a resource has no
        // generator the wallet knows no limit for it, so coins and fish of the first gift don't
        // overflow into the mailbox.
        FillPurse(player);
        FormTeam(player);
        BuildVillage(player);
        player.Map.Begin();

        var game = player.Game;
        game.AccountData = new AccountData { CreationTime = player.Now, NotificationTimer = NotificationUpdateHandler.Disabled };
        game.SubscriptionData.SubscriptionLevel = 1;
        game.MiscellaneousData = new MiscellaneousData();
        game.SystemPromptTrackingDatas = SystemPromptTrackingDataStorage.CreateDefaultStorage();
        game.SystemPromptTrackingDatas.ReturningUser = true;
        game.TieredQuestStateData = new TieredQuestStateData { QuestMigrationDone = true };
        game.DraftsStateData = new DraftsStateData();
        game.RewardVideosStateData = new RewardVideosStateData();
        return player;
    }

    private static void FillPurse(Player player)
    {
        // Setting zero still adds an entry for the experience to the player's resources.
        player.Wallet[ResourceType.Xp] = 0;
        player.Rewards.Give(FirstGift);
        foreach (var (energy, config) in player.Content.Options.EnergyConfig?.EnergyConfigForType ?? [])
        {
            // Set after the gift and not added to it, so the configured value replaces any of this
            // energy that the gift brought.
            player.Wallet[energy] = config.InitialValue;
        }
    }

    /// <summary>
    /// Adds a team and removes none, so a caller whose player has teams already must clear them
    /// first, as DragonsShare does. With fewer dragons than TeamSize the team is just smaller.
    /// </summary>
    internal static void FormTeam(Player player)
    {
        var members = player.Game.Dragons.Take(PlayerTeamData.TeamSize).Select((dragon, place) => new PlayerTeamData.Member { Uid = dragon.Uid, Position = place });
        player.Game.TeamState.Teams.Add(new PlayerTeamData { Dragons = [.. members] });
    }

    /// <summary>Everything that takes a player of the first level stands from the beginning; the rest is there to be unlocked.</summary>
    private static void BuildVillage(Player player)
    {
        var game = player.Game;
        game.BuildingState.WorkAssignments.Add(new BuildingsStateData.Assignment());
        foreach (var building in (BuildingType[])[BuildingType.Meadery, BuildingType.Fishery, BuildingType.Hatchery, BuildingType.Breedery, BuildingType.Missions])
        {
            // If the content has no level 1 or no upgrade for the building, the comparison with
            // null is false and the building starts locked, at level 0.
            var isOpen = player.Content.Buildings.Get(building, 1)?.Upgrade?.PlayerMinLevel <= player.PlayerLevel;
            game.BuildingState.BuildingsLevelsEntryPoint.Add(new() { Building = (int)building, Level = isOpen ? 1 : 0 });
        }

        foreach (var (resource, building) in Producers)
        {
            // Reads the level entered by the loop above, which therefore has to run first. The
            // zero point lies 3,600,000 milliseconds back, so an hour of production is already
            // waiting.
            game.Generators.Add(new ResourceBuildingServerData
            {
                ResourceIndex = (int)resource,
                Level = game.BuildingState.BuildingsLevels[building],
                ZeroTimestamp = player.Now - (long)HeadStart.TotalMilliseconds,
            });
        }
    }
}
