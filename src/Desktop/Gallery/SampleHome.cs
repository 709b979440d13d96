/*
 * Builds a player in a throwaway service world, registers the models and controllers still
 * lacking, and lets a page shape that player before the game sees it. The constructor does the
 * setup, in which SampleVillage.Prepare comes first. The chained methods then change only the game
 * data in _game and return the same object. Arrive ends the chain by passing that data to
 * PlayerController, so changes belong before it.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.Features;
using Zodireru.Mvc;

namespace Kelvar.Desktop.Gallery;

/// <summary>A new player as the server makes one, with all that the home screen reads, for a page to change as it likes.</summary>
internal sealed class SampleHome
{
    private static readonly WorldContent Content = new();

    private readonly PlayerGameData _game;

    /// <summary>To be made once the page has its event buses.</summary>
    public SampleHome()
    {
        SampleVillage.Prepare();
        var saved = MakePlayer();
        // NotificationModel is the last model registered below, so its presence is taken as the
        // sign that all of this has been done.
        if (!ApplicationFacade.IsRegistered<NotificationModel>())
        {
            RegisterWhatHomeReads();
        }

        _game = saved.Game;
        // The exploration state is saved apart from the game data, so it goes to its own model
        // here and not through Arrive.
        ApplicationFacade.GetModel<ExplorationModelV2>().SetCurrentExplorationState(saved.Exploration);
        ApplicationFacade.GetModel<ApplicationModel>().ModelsBound = true;
    }

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>
    /// Lands two thirds of the way from this level to the next: with thresholds of 100 and 400 it
    /// gives (100 + 800) / 3 = 300.
    /// </summary>
    public SampleHome AtLevel(int level) => Holding(ResourceType.Xp, (PlayerModel.GetXpForLevel(level) + (2 * PlayerModel.GetXpForLevel(level + 1))) / 3);

    public SampleHome Holding(ResourceType resource, int amount)
    {
        // Drops earlier entries, so a repeated call replaces the amount instead of adding to it.
        _game.Resources.RemoveAll(held => held.Type == resource);
        _game.Resources.Add(new ResourceData { Type = resource, Amount = amount });
        return this;
    }

    public SampleHome With(BuildingType building, int level, bool isNewlyUpgraded = false, bool isNewlyUnlocked = false)
    {
        var levels = _game.BuildingState.BuildingsLevelsEntryPoint.FindAll(pair => pair.Building != (int)building);
        _game.BuildingState.BuildingsLevelsEntryPoint =
            [.. levels, new() { Building = (int)building, Level = level, NewUpgrade = isNewlyUpgraded, NewUnlock = isNewlyUnlocked }];
        return this;
    }

    public SampleHome Upgrading(BuildingType building, int sinceMinutes)
    {
        // Replaces the whole list, so the last call decides which one building is being upgraded.
        _game.BuildingState.WorkAssignments = [new() { AssignedBuilding = (int)building, StartTime = Now - (sinceMinutes * TimeModel.MinutesToMsLong) }];
        return this;
    }

    public SampleHome Gathering(ResourceType resource, int sinceHours)
    {
        // The player must already have a generator for this resource, as Find gives null
        // otherwise.
        _game.Generators.Find(producer => producer.ResourceIndex == (int)resource)!.ZeroTimestamp = Now - (sinceHours * TimeModel.HoursToMsLong);
        return this;
    }

    public SampleHome WhileBreeding()
    {
        _game.Breeding.BreedSpots.Add(new PlayerBreedSpotData { Id = "first", ExpectedEndTime = Now + TimeModel.HoursToMsLong });
        return this;
    }

    /// <summary>Hands the player to the game.</summary>
    public void Arrive() => PlayerController.UpdatePlayerGame(_game);

    private static SavedPlayer MakePlayer()
    {
        var folder = Directory.CreateTempSubdirectory("gallery");
        var world = new ServiceWorld(folder.FullName, FrameTime.Provider, new Random(1), "") { Content = Content };
        var player = world.AsAWhole(() => NewPlayers.Begin(new Account { Id = 1, Credentials = [] }, world));
        world.Due.Dispose();
        folder.Delete(recursive: true);
        return player.State;
    }

    private static void RegisterWhatHomeReads()
    {
        Need<LoginModel>();
        Need<GameSyncModel>();
        Need<ExplorationModelV2>();
        Need<TutorialsModel>();
        Need<TieredQuestsModel>();
        Need<RewardSequenceModel>();
        Need<BreedingModel>();
        Need<AccountModel>();
        Need<DraftsModel>();
        Need<RewardVideoModel>();
        Need<NotificationModel>();
        ApplicationFacade.RegisterController<UpgradeController>();
        ApplicationFacade.RegisterController<InGameNotificationController>();
    }

    private static void Need<TModel>() where TModel : class, IModel, new()
    {
        // Some models, such as TutorialsModel, are also registered by SampleVillage.Prepare; those
        // are left as they are.
        if (!ApplicationFacade.IsRegistered<TModel>())
        {
            ApplicationFacade.RegisterModel<TModel>();
        }
    }
}
