/*
 * Checks the shipped content against known figures, so a change to the data or to a formula that
 * reads it shows up here. One static Content is loaded once and shared, which works only as long
 * as tests leave it unchanged. The quest test needs its own reward context and therefore loads a
 * second copy.
 */
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Data;

/// <summary>The game's own content, as the build made it.</summary>
public class GameContentTests
{
    private static readonly GameContent Content = GameContent.Load();

    [Theory]
    [InlineData("saitu_merrymast", 966, 181, 211)]
    [InlineData("vanfo_thicketquill", 866, 201, 171)]
    [InlineData("tilsw_thatchwitch", 786, 231, 151)]
    [InlineData("ramvo_brandywool", 806, 241, 141)]
    [InlineData("kitwi_marigust", 886, 211, 171)]
    public void Stats_follow_from_level_and_tier(string id, int hp, int attack, int defence)
    {
        var dragon = Content.Dragons.GetDragonById(id)!;
        Assert.Equal((hp, attack, defence), (dragon.GetHp(5, 1), dragon.GetAttack(5, 1), dragon.GetDefense(5, 1)));
        // At level 5 and tier 0 the hit points are twice the base value; the figures in the rows
        // are for tier 1.
        Assert.Equal(dragon.BaseValueHp * 2, dragon.GetHp(5, 0));
        Assert.Equal(2, dragon.GetSize(0));
    }

    [Fact]
    public void Alphas_have_the_hit_points_they_say()
    {
        var alpha = Content.Dragons.GetDragonById("spcl_st_1")!;
        // Level and tier add nothing to an alpha's hit points: even at 50 and 4 they equal the
        // base value.
        Assert.Equal(alpha.BaseValueHp, alpha.GetHp(50, 4));
        // The species code is the dragon's id without its closing number.
        Assert.Equal("spcl_st", alpha.Species.GetCode());
    }

    [Fact]
    public void Power_rating_counts_stats_and_ability()
    {
        var dragon = Content.Dragons.GetDragonById("saitu_merrymast")!;
        Assert.Equal(317, dragon.GetPowerRating(5, 1, 0));
        // The ability part adds 40 at 3 and nothing at 0. Above 10 it stops growing, as 12 gives
        // the same value as 10.
        Assert.Equal(317 + 10 + 30, dragon.GetPowerRating(5, 1, 3));
        Assert.Equal(dragon.GetAbilityPowerRatingValue(10), dragon.GetAbilityPowerRatingValue(12));
    }

    /// <summary>
    /// No training level can reach int.MaxValue, so tier 6 is closed to training, while tiers 0 and
    /// 1 ask for nothing.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 0)]
    [InlineData(2, 15)]
    [InlineData(6, int.MaxValue)]
    public void Training_asks_for_a_level(int tier, int level) => Assert.Equal(level, Content.GetTrainLevel(tier));

    [Theory]
    [InlineData(1, 600)]
    [InlineData(25, 900)]
    public void A_quest_shows_what_it_gives_at_the_players_level(int level, int coins)
    {
        var content = GameContent.Load();
        // The context counts levels from zero: player level 1 goes in as 0 and 25 as 24. Setting
        // it on the shared Content would change what other tests see.
        content.RewardContext = new LevelReached(level - 1);
        var coinsFirst = content.Rewards.GetRewardsForName("quest_coins easy 1")[0];
        var preview = content.Rewards.PreviewContainer(coinsFirst);
        // Equal bounds mean a fixed amount, not a range.
        Assert.Equal((coins, coins), (preview.MinAmount, preview.MaxAmount));
    }

    [Fact]
    public void A_server_hands_out_the_same_content()
    {
        var served = ServedContent.Open(Kelvar.Engine.Device.ContentPath);
        var text = string.Concat(served.GetDatabase("BIN_DRAGONS")!);
        var dragons = SerializationUtils.DeserializedFromServerBinary<DragonDatabase>(text);

        // The served text is read back and compared by its number of entities with the content
        // loaded directly.
        Assert.Equal(Content.Dragons.GetAllEntities().Count, dragons.Entities!.Count);
        Assert.Equal(24, served.Hashes.Count);
        // A key that isn't served gives null instead of an exception.
        Assert.Null(served.GetDatabase("BIN_CONFIG"));
    }

    [Fact]
    public void Each_step_of_an_ability_is_found_once()
    {
        var steps = Content.Abilities.GetBehaviours("bi_fair_wind_1");
        // Comparing the whole list also catches a step that is returned twice. The type of a step
        // tells which kind of behaviour its guid names, so only the first is looked up as a dragon
        // behaviour.
        Assert.Equal([AbilityContextType.Dragon, AbilityContextType.Effect], steps.ConvertAll(step => step.BehaviourType));
        Assert.Equal(DragonBehaviourType.AttackUp, Content.Abilities.GetDragonBehaviour("bi_fair_wind_1", steps[0].BehaviourGuid)!.Type);
        Assert.True(MultiAbilityData.IsMultiAbility(Content.Abilities.GetAbilityData("AB_MH_shadows")));
    }
}
