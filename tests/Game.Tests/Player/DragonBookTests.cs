/*
 * Checks claiming rewards in the dragon book, filling it after the first tutorial, and the
 * breeding status of a missing dragon. The tests act through event buses or the player model, let
 * the served game run on, and read the model again. Where something must last, they restart the
 * game and look once more, so that what counts is what the server has kept.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Zodireru.Mvc;
using static Kelvar.DragonBreeding;

namespace Kelvar.Game.Tests.Player;

/// <summary>The book of dragons and the ways to those that are missing in it, with the real server and content.</summary>
public sealed class DragonBookTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test, so no test sees the claims or dragons of another.
    /// </summary>
    private readonly ServedGame _served = new();

    /// <summary>
    /// Asked for at each use and not kept, so lines after a restart read the model that is
    /// registered then.
    /// </summary>
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public void Dispose() => _served.Dispose();

    [Fact]
    public void Each_dragon_of_a_family_earns_one_reward_for_good()
    {
        var book = ApplicationFacade.GetEventBus<BookEventBus>();
        var (family, coins, claims) = (Player.GetClaimableFamilies().First().Id!, Player.GetResourceAmount(ResourceType.Coin), 0);
        book.OnRewardClaimed.Connect((_, _, _) => claims++);
        Assert.Equal(5, Player.GetClaimableRewardsCount());

        book.ClaimReward.Invoke(family, 1);
        // The same claim again, before the game has caught up: the reward must still come only
        // once, as the count of 1 and the 200 coins show.
        book.ClaimReward.Invoke(family, 1);
        _served.CatchUp();

        Assert.Equal((1, coins + 200), (claims, Player.GetResourceAmount(ResourceType.Coin)));
        // Asks the server directly, past the checks of the game. Count 1 has been claimed already,
        // and count 2 needs a second dragon of the family.
        Assert.Contains("not the next", _served.AskInVain(ServedGame.Backend.ClaimBookReward(new() { DragonId = family, Count = 1 })).Message);
        Assert.Contains("this takes 2", _served.AskInVain(ServedGame.Backend.ClaimBookReward(new() { DragonId = family, Count = 2 })).Message);
        _served.Restart();
        // Five before, one claimed, so four must be left after the restart.
        Assert.Equal(4, Player.GetClaimableRewardsCount());
        Assert.NotEqual(family, Player.GetClaimableFamilies().First().Id);
    }

    [Fact]
    public void All_families_are_claimed_at_once_and_shown_together()
    {
        var (shows, coins) = (new List<RewardSequencePayload>(), Player.GetResourceAmount(ResourceType.Coin));
        ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Connect((gain, _) => shows.Add(gain!));
        // With a single family the test could not tell one common show from one show for each.
        Assert.True(Player.GetClaimableFamilies().Count() > 1);

        ApplicationFacade.GetEventBus<BookEventBus>().ClaimAllRewards.Invoke();
        _served.Game.RunUntil(() => shows.Count > 0);

        Assert.Empty(Player.GetClaimableFamilies());
        // Assert.Single demands one show for all families, and its coins must equal what the
        // player gained.
        Assert.Equal(Player.GetResourceAmount(ResourceType.Coin) - coins, Assert.Single(shows).Rewards.RawResourcesGiven[(int)ResourceType.Coin]);
        _served.Restart();
        Assert.Equal(0, Player.GetClaimableRewardsCount());
    }

    [Fact]
    public void The_dragons_of_the_first_tutorial_enter_the_book_when_it_is_over()
    {
        // Emptied first, so that the five dragons awaited below can only have come after the
        // event.
        Player.ResetOwnedDragons([]);

        ApplicationFacade.GetEventBus<TutorialsEventBus>().TutorialStatesReceived.Invoke();

        // The wait is itself the check, as no assertion follows.
        _served.Game.RunUntil(() => Player.Dragons.OwnedCount == 5);
    }

    [Fact]
    public void What_can_be_bred_follows_the_dragons_and_the_breeding_house()
    {
        var child = DragonDatabase.Get().GetDragonById("saisw_duskpennant")!;
        var parents = BreedingDatabase.Get().GetParentsPairs(child.Id!)!.FindAll(pair => pair.Dominant.Species == pair.Recessive.Species);
        // The child is ruled out as its own parent, since owning it would put it in the book and
        // it would no longer be missing.
        var easy = parents.First(pair => pair.Dominant != child && pair.Recessive != child && Rarest(pair) <= DragonRarity.Uncommon);
        var rare = parents.First(pair => Rarest(pair) == DragonRarity.Rare);
        Assert.Equal((BreedingStatus.BreederyLocked, 0), (Player.GetDragonBreeding(child).Status, Player.BreedableDragons));

        Player.BuildingsState = new() { BuildingsLevelsEntryPoint = [new() { Building = (int)BuildingType.Breedery, Level = 1 }] };
        // The status changes with the player's level: too low and locked at first, and merely too
        // low once the experience for level 5 is there.
        Assert.Equal(BreedingStatus.BreederyTooLowLocked, With((rare.Dominant, 1), (rare.Recessive, 1)).Status);
        Player.SetResource(new ResourceData { Type = ResourceType.Xp, Amount = PlayerModel.GetXpForLevel(5) });
        Assert.Equal(BreedingStatus.BreederyTooLow, With((rare.Dominant, 1), (rare.Recessive, 1)).Status);

        // From here the easy pair goes through the cases of ownership. Tier 0 is a baby and tier 1
        // an adult.
        Assert.Equal(BreedingStatus.BothMissing, With().Status);
        Assert.Equal(BreedingStatus.BabyMissing, With((easy.Dominant, 0)).Status);
        Assert.Equal(BreedingStatus.AdultMissing, With((easy.Dominant, 1)).Status);
        Assert.Equal((0, false), (Player.BreedableDragons, Player.HasDragonsToBreed));
        Assert.Equal(BreedingStatus.BothBaby, With((easy.Dominant, 0), (easy.Recessive, 0)).Status);
        var mixed = With((easy.Dominant, 0), (easy.Recessive, 1));
        // The dominant one is the baby here, yet Dragon1 has tier 1, so the adult is put first.
        Assert.Equal((BreedingStatus.AdultBaby, 1), (mixed.Status, mixed.Dragon1!.Tier));
        // A baby and an adult of the same kind are owned, and the adult is the one that counts.
        Assert.Equal(BreedingStatus.BothAdult, With((easy.Dominant, 0), (easy.Dominant, 1), (easy.Recessive, 1)).Status);
        Assert.Equal(80, Player.MinBreedCost);

        var breedable = Player.BreedableDragons;
        Player.SetOwnedDragons([child.Id!]);
        // A dragon already in the book is no longer counted as breedable, so the number falls by
        // one.
        Assert.Equal(breedable - 1, Player.BreedableDragons);

        // Nobody is called to a house in which no two can breed, whether it is too small for them or they don't suit each other.
        var stranger = DragonDatabase.Get().AllDragons.First(kind =>
            kind.Rarity == easy.Dominant.Rarity && BreedingPair.CanBeParent(DatabaseManager.Content, kind) && BreedingPair.Of(DatabaseManager.Content, easy.Dominant, kind) == null);
        // Called only for its effect on the owned dragons; the status it returns is not needed.
        With((easy.Dominant, 1), (stranger, 1));
        Assert.False(Player.HasDragonsToBreed);
        With((rare.Dominant, 1), (rare.Recessive, 1));
        Assert.False(Player.HasDragonsToBreed);
        // The dragons stay the same, so the larger house alone makes the difference.
        Player.BuildingsState = new() { BuildingsLevelsEntryPoint = [new() { Building = (int)BuildingType.Breedery, Level = 5 }] };
        Assert.True(Player.HasDragonsToBreed);

        static DragonRarity Rarest(ParentPair pair) => (DragonRarity)Math.Max((int)pair.Dominant.Rarity, (int)pair.Recessive.Rarity);

        // Replaces all owned dragons, so each call starts afresh. The position serves as Uid,
        // which keeps two dragons of one kind apart.
        DragonBreeding With(params (DragonData Kind, int Tier)[] dragons)
        {
            Player.ResetOwnedDragons([]);
            Player.SetDragons(dragons.Select((dragon, at) => new PlayerDragonData { Uid = $"{at}", Id = dragon.Kind.Id!, Tier = dragon.Tier }));
            return Player.GetDragonBreeding(child);
        }
    }
}
