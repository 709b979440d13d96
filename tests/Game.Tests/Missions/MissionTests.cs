/*
 * Checks the missions as the running game knows them, with a ServedGame that joins the game to a
 * server. Some tests feed MissionsModel or the event buses directly; others change the player on
 * the server, let the game fetch him and run it until the model or the mailbox shows the result.
 * Since answers arrive while the game runs, those tests wait with RunUntil instead of asserting at
 * once.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Social;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Missions;

public sealed class MissionTests : IDisposable
{
    private readonly ServedGame _served = new();

    private static MissionsModel Model => ApplicationFacade.GetModel<MissionsModel>();

    public void Dispose() => _served.Dispose();

    [Fact]
    public void Every_mission_of_the_lodge_can_be_read_and_told_in_both_languages()
    {
        // The fixed seed draws the same missions in each run, so a failure can be repeated.
        var (content, random) = (DatabaseManager.Content, new Random(1));
        var types = content.Buildings.GetTable<MissionsBuildingData>().SelectMany(level => level.Slot!.MissionTypes!.Keys).Distinct().ToList();
        // Guards the list itself: a type added to or dropped from the content shows here first.
        Assert.Equal(32, types.Count);
        // The texts have to be loaded before any title can be told.
        _served.Game.RunUntil(() => LocalizationManager.ContainsKey("mission_claim_btn"));
        foreach (var language in new[] { Language.German, Language.English })
        {
            ApplicationFacade.GetManager<LocalizationLoader>().SetLanguage(language);
            // The query runs only when Assert.All walks through it, which is after the language
            // was set. It draws 8 missions for each type and difficulty, and the second language
            // continues the same random numbers, so it sees other missions than the first.
            var missions =
                from type in types
                from difficulty in Enum.GetValues<MissionDifficulty>()
                from attempt in Enumerable.Range(0, 8)
                select GameMissionDataBase.GetFromServerData(MissionUtils.GenerateNewMission(content, [new(type, 1)], difficulty, 0, random))!;
            // Title and description must not be empty or contain brackets or braces.
            Assert.All(missions, mission => Assert.Matches(@"^[^\[\]{}]+: [^\[\]{}]+$", $"{mission.GetLocalizedTitle()}: {mission.GetLocalizedDescription()}"));
        }
    }

    [Fact]
    public void A_push_announces_only_what_has_just_been_completed_and_keeps_the_place_of_what_cannot_be_read()
    {
        var announced = new List<MissionType>();
        ApplicationFacade.GetEventBus<MissionsEventBus>().QueueCompletedMissions.Connect(missions => announced.AddRange(missions.Select(mission => mission.Type)));
        Model.Clear();
        Model.HasDifferentOldValues = false;
        // The counts before the push: 4 of 5, 0 of 1, and 5 of 5, which is already complete.
        Model.SetMissions([Record(MissionType.DragonPet, 4, "5"), Record(MissionType.WinChest, 0, "1"), Record(MissionType.DragonHatch, 5, "5")]);

        // Slot 0 goes from 4 to 5 and is announced. Slot 1 names no colour, cannot be read and
        // stays as null, so that the later slots keep their numbers. Slot 2 was complete before,
        // and slot 3 has no earlier record to compare with, so neither is announced.
        Model.UpdateModel(new MissionsUpdated
        {
            Missions = [Record(MissionType.DragonPet, 5, "5"), Record(MissionType.BattleWinColor, 1, "1"), Record(MissionType.DragonHatch, 5, "5"), Record(MissionType.DragonTrain, 1, "1")],
        });
        Assert.Equal([MissionType.DragonPet], announced);
        Assert.Null(Model.CurrentMissions[1]);

        Model.SetMissions([]);
        // Neither the push nor the empty list replaces the old values; they are still the counts
        // of the first list.
        Assert.Equal([4, 0, 5], Model.OldProgressionValues);
    }

    [Fact]
    public void The_missions_of_the_save_file_are_counted_on_the_device()
    {
        var events = ApplicationFacade.GetEventBus<TrackingEventBus>();
        // The null in the middle is an empty slot, which counting has to pass over and saving has
        // to keep.
        ApplicationFacade.GetResource<LocalSaveFile>().MissionsStorage.CurrentPlayerMissions =
        [
            Record(MissionType.EarnResourcesHome, 0, "99", "Fish"), Record(MissionType.EarnResourcesHome, 0, "99", "Coin"), null,
            Record(MissionType.EarnResourcesBattle, 0, "99", "Coin", "258"), Record(MissionType.DragonDefeatSpecies, 0, "9", "Ramhorn", "9"),
        ];

        // Fish count for slot 0 alone. Of the coins from battles only the 7 of the TieredQuest fit
        // slot 3, not the 10 of the Exploration, and only the Ramhorn fits slot 4.
        events.HomeResourceEarned.Invoke(ResourceType.Fish, 30);
        events.BattleResourceEarned.Invoke(BattleType.Exploration, ResourceType.Coin, 10);
        events.BattleResourceEarned.Invoke(BattleType.TieredQuest, ResourceType.Coin, 7);
        events.DragonDefeated.Invoke(DragonSpecies.Ramhorn);
        events.DragonDefeated.Invoke(DragonSpecies.Kitetail);
        _served.Game.Stage.Run();

        // Read through LoadGame and not from the object above, so the counts must have been saved
        // as well.
        Assert.Equal([30, 0, null, 7, 1], LocalSaveFile.LoadGame().MissionsStorage.CurrentPlayerMissions.Select(mission => mission?.CurrentCount));
    }

    [Fact]
    public void News_that_was_lost_with_the_connection_comes_with_the_player()
    {
        bool IsKnown() => Model.CurrentMissions is [{ Type: MissionType.DragonPet, CurrentCount: 3 }, ..];
        _served.ChangeOnServer(player =>
        {
            player.Village.SetLevel(BuildingType.Missions, 1);
            MissionWalks.Pin(player, 0, MissionType.DragonPet, 3, "5");
        });
        // Waits for the news of the change itself; if it came after Clear, it could fill the model
        // and the fetch would prove nothing.
        _served.Game.RunUntil(IsKnown);
        Model.Clear();

        _served.Ask(ServedGame.FetchPlayer());

        _served.Game.RunUntil(IsKnown);
    }

    [Fact]
    public void A_chest_that_was_opened_on_another_device_shows_its_clock_at_the_latest_when_it_is_opened_in_vain()
    {
        _served.ChangeOnServer(static player =>
        {
            player.Village.SetLevel(BuildingType.Missions, 1);
            // With enough keys the chest looks ready to the game, while the claim time of just now
            // makes the server refuse it.
            player.Wallet[ResourceType.HallrimKeys] = player.Missions.Slots.Chest.RequiredKeys;
            player.State.Missions.LastChestClaimTime = player.Now;
        });
        _served.Ask(ServedGame.FetchPlayer());
        // Fetching the player does not bring the clock; the refusal after OpenChest does.
        Assert.False(Model.ChestTimeLeft > 0);

        ApplicationFacade.GetEventBus<MissionsEventBus>().OpenChest.Invoke();

        _served.Game.RunUntil(static () => Model.ChestTimeLeft > 0);
    }

    [Fact]
    public void What_a_mission_gives_beyond_the_stores_is_in_the_mailbox_at_once()
    {
        _served.ChangeOnServer(player =>
        {
            player.Village.SetLevel(BuildingType.Missions, 1);
            MissionWalks.Pin(player, 0, MissionType.DragonPet, 5, "5");
            // Both stores are filled to the brim, so what the mission gives has no room and goes
            // to the mailbox.
            player.Wallet[ResourceType.Coin] += player.Wallet.RoomFor(ResourceType.Coin);
            player.Wallet[ResourceType.Fish] += player.Wallet.RoomFor(ResourceType.Fish);
        });
        _served.Ask(ServedGame.FetchPlayer());
        _served.Game.RunUntil(static () => Model.CurrentMissions is [{ Completed: true }, ..]);

        ApplicationFacade.GetEventBus<MissionsEventBus>().ClaimMission.Invoke(0);

        // No further fetch is made, so the mail has to reach the game by itself.
        _served.Game.RunUntil(static () => SocialManager.Instance.GetModel<MailboxModel>().Mails.Exists(static mail => mail is PendingResourcesMailItemModel));
    }

    /// <summary>
    /// The first variable is the amount to reach, and the others narrow down what counts.
    /// </summary>
    private static ServerMissionData Record(MissionType type, int count, params string[] variables) =>
        new() { RawMissionType = (int)type, CurrentCount = count, RawVariables = [.. variables] };
}
