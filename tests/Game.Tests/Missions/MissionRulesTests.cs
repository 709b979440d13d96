/*
 * Checks the server's mission rules on players of a TestWorld: which deeds count for which
 * mission, which missions may be drawn, and how the chest and its choice follow each other. Most
 * tests put a known mission into a slot with MissionWalks.Pin, act through the player's features
 * and read the mission's count or the slots. The deeds in the table are small helpers at the end
 * of the class, each of which prepares what its action needs. One test turns to the game's own
 * MissionsModel instead.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;
using OmbrelNet.WebServices;
using static Kelvar.Data.MissionType;
using static Kelvar.Game.Tests.Missions.MissionWalks;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Missions;

public sealed class MissionRulesTests : IDisposable
{
    private readonly TestWorld _world = new(newcomer: "veteran");

    /// <summary>The variables are those after the amount. What does not fit them counts nothing.</summary>
    private static IEnumerable<(MissionType Type, string Variables, Action<KeptPlayer> Deed, int Count)> Deeds =>
    [
        (BattleWin, "9", WinOnTheMap, 1),
        (BattleWin, "258", WinOnTheMap, 0),
        (BattleWinColor, "Blue", WinOnTheMap, 1),
        (BattleWinColor, "Red", player => Win(player, BattleType.Exploration, "BLUE"), 0),
        (BattleWinTwoColors, "Blue Red", WinOnTheMap, 1),
        (BattleWinTwoColors, "Blue Red", player => Win(player, BattleType.Exploration, "BLUE", "BLUE"), 0),
        (BattleRainbow, "", WinOnTheMap, 1),
        (BattleRainbow, "", player => Win(player, BattleType.Exploration, "BLUE", "RED", "RED", "GREEN", "YELLOW"), 0),
        (DragonDefeat, "267", WinOnTheMap, 5),
        (DragonDefeatSpecies, "Kitetail 267", WinOnTheMap, 3),
        (DragonDefeatBoss, "", WinOnTheMap, 1),
        (DragonColorAbility, "Red", WinOnTheMap, 4),
        (DragonColorAbility, "Blue", WinOnTheMap, 0),
        (UseSpecialTiles, "", WinOnTheMap, 6),
        (BattleWinPvp, "", WinOnTheMap, 0),
        (CompleteQuest, "", WinOnTheMap, 0),
        (EarnResourcesBattle, "Rune 9", WinOnTheMap, 7),
        (EarnResourcesBattle, "Xp 258", player => player.Map.FetchEggs(2), 60),
        (SpendEnergy, "PuzzleEnergy", player => player.Map.FetchEggs(2), 14),
        (SpendEnergy, "PvPEnergy", player => player.Map.FetchEggs(2), 0),
        (SpendToken, "", player => player.Draws.Buy("draw_epic"), 1),
        (EarnResourcesHome, "Fish", player => player.Village.Collect(ResourceType.Fish), 310),
        (EarnResourcesHome, "Coin", player => player.Village.Collect(ResourceType.Fish), 0),
        (DragonLevelUp, "", LevelUp, 1),
        (DragonTrain, "", player => player.Care.Train(Owned(player, "foavo_coralsnap")), 1),
        (DragonPet, "", player => player.Care.Pet([player.Game.Dragons[0].Uid, player.Game.Dragons[1].Uid, "gone"]), 2),
        (DragonHatch, "", Hatch, 1),
        (DragonBabyHatchColor, "Green", Hatch, 1),
        (DragonBabyHatchColor, "Red", Hatch, 0),
        (DragonBreed, "", Breed, 1),
        (DragonBreedTwo, "Sailwing Twinwisp", Breed, 1),
        (DragonBreedTwo, "Sailwing Ramhorn", Breed, 0),
        (CompleteMission, "", player => Claim(player, 1), 1),
        (PvpShopBuyItem, "", BuyForMedals, 1),
        (PvpShopBuyItem, "", player => player.Arena.BuyProtection(), 1),
        (JoinGuild, "", FoundFirstGuild, 1),
    ];

    public void Dispose() => _world.Dispose();

    [Fact]
    public void News_that_overtakes_the_content_at_the_start_is_left_to_the_next_question()
    {
        // Without content the model cannot read the mission in the news. It has to stay empty and
        // must not throw.
        DatabaseManager.FlushAll();
        var missions = new MissionsModel();

        missions.UpdateModel(new MissionsUpdated { Missions = [new() { RawMissionType = (int)DragonPet, RawVariables = ["5"] }] });

        Assert.Empty(missions.CurrentMissions);
    }

    [Fact]
    public void Each_deed_counts_for_its_mission() => Assert.All(Deeds, row =>
    {
        // Each row gets an account of its own, so no deed adds to the count of another row.
        _world.World.ChangePlayer(_world.AddAccount(), player =>
        {
            // The amount of 1000 is beyond every count in the table, so no deed completes the
            // mission. "Kitetail 267" becomes ["1000", "Kitetail", "267"], and an empty text
            // leaves just ["1000"], since empty entries are removed.
            var mission = Pin(player, 0, row.Type, 0, ["1000", .. row.Variables.Split(' ', StringSplitOptions.RemoveEmptyEntries)]);
            row.Deed(player);
            // The type and variables stand on both sides only so that a failure names its row.
            Assert.Equal((row.Type, row.Variables, row.Count), (row.Type, row.Variables, mission.CurrentCount));
            // Pin announces the missions before the deed does anything, and some deeds pin a
            // second one. Still one piece of news may be waiting, not one for each change.
            Assert.Single(player.News.OfType<MissionsUpdated>());
        });
    });

    [Fact]
    public void A_young_village_gets_different_missions_and_none_that_it_cannot_do()
    {
        // Without this, new accounts would begin as the "veteran", who has what these missions
        // need.
        _world.World.Newcomer = null;
        var player = _world.NewPlayer();
        player.Village.SetLevel(BuildingType.Missions, 4);
        // A single token is not yet enough for SpendToken to be asked, which is why that type is
        // among the locked ones.
        player.Wallet[ResourceType.DragonTokenPremium] = 1;
        MissionType[] locked = [CompleteQuest, JoinGuild, BattleWinPvp, EarnTrophies, WorldAlphaDefeat, DragonHatch, DragonBreed, SpendToken];
        // The missions are drawn at random, so one round would prove little.
        for (var round = 0; round < 50; round++)
        {
            // Renew fills the slots that are empty; clearing them first makes it draw all four
            // again.
            player.State.Missions.CurrentPlayerMissions.Clear();
            player.Missions.Renew();

            Assert.Equal(4, player.Missions.Slots.All.DistinctBy(mission => mission.MissionType).Count());
            Assert.DoesNotContain(player.Missions.Slots.All, mission => locked.Contains(mission.MissionType) || mission.RawVariables.Contains("258"));
        }
    }

    /// <summary>
    /// At level 6 eggs are not asked for, even after 8 days, when the quest "ember_trail" is there.
    /// At level 7 they are, although that quest is missing. So the level decides, not a quest that
    /// comes and goes.
    /// </summary>
    [Theory]
    [InlineData(6, 0, false)]
    [InlineData(6, 8, false)]
    [InlineData(7, 0, true)]
    public void Nobody_is_to_win_eggs_in_quests_before_one_brings_them_that_is_always_there(int level, int days, bool isAsked)
    {
        var player = _world.Later(_world.NewPlayer(), TimeSpan.FromDays(days));
        player.Village.SetLevel(BuildingType.Missions, 2);
        // Exactly the experience at which the level begins.
        player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(level);
        player.Quests.State.UnlockedState.Clear();
        player.Quests.Renew();
        Assert.Equal(days > 0, player.Quests.Find("ember_trail") != null);
        var isEverAsked = false;
        // One hit in 200 rounds is enough where eggs may be asked for; where they may not, every
        // round has to be without them.
        for (var round = 0; round < 200; round++)
        {
            player.State.Missions.CurrentPlayerMissions.Clear();
            player.Missions.Renew();
            isEverAsked |= player.Missions.Slots.All.Exists(static mission => mission.RawVariables is [_, "Egg", "258"]);
        }

        Assert.Equal(isAsked, isEverAsked);
    }

    [Fact]
    public void A_mission_that_nobody_can_complete_any_more_makes_room_for_another()
    {
        var player = _world.NewPlayer();
        // Both are of the same type and differ only in their pair. Pin renews the slots before it
        // fills one, so the second call may already drop the first mission; the Renew below then
        // also shows that the sound one stays.
        var (old, sound) = (Pin(player, 0, DragonBreedTwo, 0, "1", "Kitetail", "Skybuoy"), Pin(player, 1, DragonBreedTwo, 0, "1", "Sailwing", "Twinwisp"));

        player.Missions.Renew();

        Assert.DoesNotContain(old, player.Missions.Slots.All);
        Assert.Contains(sound, player.Missions.Slots.All);
    }

    [Fact]
    public void Each_chest_brings_one_choice_among_its_pair_and_a_wait()
    {
        _world.World.Newcomer = null;
        var player = _world.NewPlayer();
        player.Village.SetLevel(BuildingType.Missions, 1);
        Assert.Equal(ErrorType.MissionCollectNotEnoughKeys, Refused(() => player.Missions.OpenChest()));
        // There is nothing to choose before a chest has been opened.
        Refused(() => player.Missions.Choose(MissionDifficulty.Medium));

        // The key from one claimed mission is enough for the chest at this level.
        Claim(player, 0);
        Assert.True(player.Missions.OpenChest().RawResourcesGiven.Count > 0);
        // Hard is not in the pair offered here. Choosing Medium twice is accepted, so a repeated
        // command does no harm, but after it the choice cannot be changed.
        Refused(() => player.Missions.Choose(MissionDifficulty.Hard));
        player.Missions.Choose(MissionDifficulty.Medium);
        player.Missions.Choose(MissionDifficulty.Medium);
        Refused(() => player.Missions.Choose(MissionDifficulty.Hard));

        // With the keys at hand, only the wait can be the reason for a refusal. It lasts ten
        // minutes: refused after 9, granted one minute later.
        player.Wallet[ResourceType.HallrimKeys] = 5;
        player = _world.Later(player, TimeSpan.FromMinutes(9));
        Assert.Equal(ErrorType.MissionCollectChestNotReady, Refused(() => player.Missions.OpenChest()));
        player = _world.Later(player, TimeSpan.FromMinutes(1));
        player.Missions.OpenChest();
        Assert.Equal(0, player.Wallet[ResourceType.HallrimKeys]);
    }

    /// <summary>
    /// ThrowsAny also accepts exceptions derived from BackendException, which Throws would not.
    /// </summary>
    private static ErrorType Refused(Action command) => Assert.ThrowsAny<BackendException>(command).Error.ErrorType;

    /// <summary>
    /// The player has to own a dragon of this kind; otherwise null is returned and the caller fails
    /// on it.
    /// </summary>
    private static PlayerDragonData Owned(KeptPlayer player, string kind) => player.Game.Dragons.Find(dragon => dragon.Id == kind)!;

    private static void Claim(KeptPlayer player, int slot)
    {
        // Two of two are done, so the mission can be claimed at once.
        Pin(player, slot, DragonPet, 2, "2");
        player.Missions.Claim(slot);
    }

    private static void WinOnTheMap(KeptPlayer player) => Win(player, BattleType.Exploration, "BLUE", "GREEN", "PURPLE", "RED", "YELLOW");

    /// <summary>Species and the colours of abilities are reported by number.</summary>
    private static void Win(KeptPlayer player, BattleType type, params string[] team)
    {
        // These 7 runes are what the EarnResourcesBattle row for runes counts.
        var runes = new LootItem { ResourcePair = new() { Type = ResourceType.Rune, Amount = 7 } };
        // The battle has to be under way before it can end, with the same type and id as in the
        // report below.
        player.State.Battle = new StartedBattle(type, "elsewhere", player.Now) { Loot = [new DragonLootList { Loots = [runes] }] };
        // Defeats are 3 Kitetails and 2 Ramhorns: DragonDefeat counts all 5, DragonDefeatSpecies
        // for Kitetail only 3. Just red abilities are reported, so the row for blue stays at 0.
        player.Battles.End(new BattleEndData
        {
            BattleType = type,
            BattleId = "elsewhere",
            IsPlayerVictory = true,
            TeamColors = [.. team],
            DefeatedDragons = new() { [$"{(int)DragonSpecies.Kitetail}"] = 3, [$"{(int)DragonSpecies.Ramhorn}"] = 2 },
            AbilitiesUsed = new() { [$"{(int)TileColor.Red}"] = 4 },
            DefeatedBosses = 1,
            SpecialTilesUsed = 6,
        });
    }

    private static void LevelUp(KeptPlayer player)
    {
        var dragon = Owned(player, "twifo_fenlight");
        // Adds experience point by point until it suffices for another level, so LevelUp has just
        // enough. The loop ends only if the dragon can still rise.
        while (LevelWalk.Of(player.Content, player.KindOf(dragon), dragon, dragon.ExpPoints).Level == dragon.Level)
        {
            dragon.ExpPoints++;
        }

        player.Care.LevelUp(dragon);
    }

    /// <summary>
    /// Speeding up hatches the egg at once, without moving the clock.
    /// </summary>
    private static void Hatch(KeptPlayer player) => player.Nests.SpeedUp(player.Nests.AddEgg("green nest").Id);

    private static void Breed(KeptPlayer player)
    {
        // The pair counts for Sailwing with Twinwisp and not for Sailwing with Ramhorn, so other
        // dragons here would change the rows of the table.
        player.Breeding.Start(BreedingPair.SpotId, Owned(player, "twivo_scorchkin"), Owned(player, "saisw_duskpennant"));
        player.Breeding.SpeedUp(BreedingPair.SpotId);
    }

    private static void FoundFirstGuild(KeptPlayer player)
    {
        // The player must be without a guild before he founds one. The guild is founded in the
        // world by account id, and the upkeep then brings it to the player, where the mission
        // counts it.
        player.Game.GuildData = null;
        player.World.Guilds.Found(player.Account.Id, GuildType.Open);
        GuildUpkeep.Update(player);
    }

    private static void BuyForMedals(KeptPlayer player)
    {
        // Enough medals for the first offer of the section, whatever content puts there.
        player.Wallet[ResourceType.Medal] = 10_000;
        player.Shop.Buy(player.Content.Shop.GetPvpSection()!.Offers![0].Id!);
    }
}
