/*
 * Tests the texts of the tooltips in a ServedGame, which brings the content and the player. A test
 * invokes a request on the tooltip event bus and then reads the labels under the one tooltip view
 * through Said. Some tests take the BattleRolePanel out of the open tooltip and fill it again
 * directly, to reach cases that the request doesn't offer. Expected texts go through Say, so they
 * follow the localization and not fixed words.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

/// <summary>What the tooltips say, with the real content and a player who has logged in.</summary>
public sealed class TooltipKindTests : IDisposable
{
    private readonly ServedGame _served = new();

    /// <summary>
    /// Looked up at each use, so a ServedGame has to exist before it is read.
    /// </summary>
    private static TooltipView View => ServedGame.Navigation.Model.TooltipView!;

    private static TooltipEventBus Requests => ApplicationFacade.GetEventBus<TooltipEventBus>();

    /// <summary>
    /// Collected anew at each use, in the order the labels are found. The tests count on that
    /// order, for example on the title coming first.
    /// </summary>
    private static List<string> Said => [.. View.GetComponentsInChildren<Label>().Select(label => label.Text)];

    public void Dispose() => _served.Dispose();

    [Fact]
    public void Each_kind_takes_the_place_of_the_one_before_until_the_team_is_beaten()
    {
        (Action Ask, string Title)[] kinds =
        [
            (Requests.ShowWorldAlphaPointTooltip.Invoke, "global_alphapoints"),
            (Requests.ShowWorldAlphaKeysTooltip.Invoke, "global_alphakeys"),
            (Requests.ShowEliteDragonTooltip.Invoke, "tooltip_elite_title"),
            (() => Requests.ShowArenaBattleTooltip.Invoke(true), "tooltip_arena_damage_title"),
            (() => Requests.ShowArenaBattleTooltip.Invoke(false), "tooltip_arena_health_title"),
        ];
        foreach (var (ask, title) in kinds)
        {
            ask();
            // Exactly two texts, the title and one more: anything left over from the kind before
            // would raise the count.
            Assert.Equal((2, Say(title)), (Said.Count, Said[0]));
        }

        ApplicationFacade.GetEventBus<BattleEventBus>().TeamDefeated.Invoke(false, 0);
        Assert.False(View.IsVisible());
    }

    /// <summary>Whoever has more than he can build with wants to know what to save for.</summary>
    [Theory]
    [InlineData(ResourceType.Coin, "eggs_for_coins", "royal_token_for_coins")]
    [InlineData(ResourceType.Fish, "tokens_for_fish")]
    public void Coins_and_fish_name_what_the_shop_sells_for_them_with_its_price(ResourceType resource, params string[] offers)
    {
        Requests.ShowResourceTooltip.Invoke(resource, false);

        // Single also asserts that all uses stand in one label, as it throws when there are none
        // or several.
        var uses = Said.Single(static text => text.StartsWith("- ", StringComparison.Ordinal));
        foreach (var offer in offers.Select(ShopDatabase.Get().GetOfferById))
        {
            // The expected text takes the same way through Numbers.Write as a whole, title and
            // price together, so that the digits are written alike.
            Assert.Contains(Numbers.Write($"{Say(offer!.TitleId!)} ({offer.Price!.Amount})"), uses);
        }
    }

    [Fact]
    public void A_streak_counts_today_as_long_as_it_lasts()
    {
        var now = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        // Five milliseconds more than three full days, so today is the fourth day begun and a
        // streak from then counts 4. One that starts now counts 1.
        var threeDaysAgo = now - (3 * TimeModel.DaysToMsLong) - 5;
        foreach (var (streak, since, days) in new (int, long, int?)[] { (1, now, 1), (4, threeDaysAgo, 4), (0, threeDaysAgo, null), (0, 0, null) })
        {
            Requests.ShowArenaWinStreakTooltip.Invoke(streak, 6, 8, since);
            // A streak of 0 has no line for the days, whether or not a start is given.
            string[] time = days == null ? [] : [Say("global_arena_tooltip_winstreak_sub_subtitle").Replace("{0}", $"{days}")];
            // The first two labels are passed over; the two bonuses and the days, if any, must be
            // all that follows.
            Assert.Equal(["+6", "+8", .. time], Said.Skip(2));
            // The picture is full at five wins, so a streak of 4 fills 0.8 of it.
            Assert.Equal(streak / 5f, _served.Game.Stage.Find<Picture>("wins").FillAmount);
        }
    }

    [Fact]
    public void Every_dragon_shows_its_roles_and_tags_are_cut_to_the_room_there_is()
    {
        foreach (var dragon in DatabaseManager.Content.Dragons.AllDragons)
        {
            Requests.ShowRoleTooltip.Invoke(dragon);
            // A dragon may lack a role, and OfType drops the null. The names of the roles come
            // first, then the tags, with nothing left of the dragon shown before.
            var roles = new[] { dragon.GetSpecialty(), dragon.GetSubSpecialty() }.OfType<BattleSpecialty>().Select(static role => role.NameLocKey!);
            Assert.Equal([.. roles.Concat(dragon.GetSubtags().Select(static tag => tag.InfoLocKey!)).Select(Say)], Said);
        }

        var healer = DatabaseManager.Content.BattleRoles.GetBattleSpecialty("specialty_healer");
        // Five equal tags go in and three come out, between the title of the role and its
        // description.
        var tags = Enumerable.Repeat(new BattleSubtag { InfoLocKey = "card_full" }, 5).ToList();
        View.GetComponentInChildren<BattleRolePanel>()!.ShowRoleInfo(healer, null, null, null, tags, description: true);
        Assert.Equal([Say("role_healer_title"), .. Enumerable.Repeat(Say("card_full"), 3), Say("role_healer_info")], Said);
    }

    [Theory]
    [InlineData("skyvo_rubyfloat")]
    [InlineData("twitu_coldspark", "role_tag_decoy")]
    public void An_enemy_has_no_tag_for_what_it_does_only_in_the_team_of_the_player(string kind, params string[] tags)
    {
        var dragon = DatabaseManager.Content.Dragons.GetDragonById(kind)!;
        // Makes sure that the dragon has the gem tag at all; otherwise its absence below would
        // prove nothing.
        Assert.Contains(dragon.GetSubtags(), static tag => tag.InfoLocKey == "role_tag_gems");
        Requests.ShowRoleTooltip.Invoke(dragon);
        // The request opens the tooltip as for the player's team, and only then can its panel be
        // found and filled again as for an enemy.
        View.GetComponentInChildren<BattleRolePanel>()!.ShowRoleInfo(dragon, description: false, isEnemy: true);
        // The names of both roles are taken away, so what remains are the tags. Except also drops
        // repeated texts.
        Assert.Equal(tags.Select(Say), Said.Except([Say(dragon.GetSpecialty()!.NameLocKey!), Say(dragon.GetSubSpecialty()!.NameLocKey!)]));
    }

    [Fact]
    public void Whoever_meets_a_dragon_is_told_what_its_own_ability_does()
    {
        foreach (var dragon in DatabaseManager.Content.Dragons.AllDragons.Where(static dragon => dragon.Species.CanBeTrained()))
        {
            Requests.ShowRoleTooltip.Invoke(dragon);
            View.GetComponentInChildren<BattleRolePanel>()!.ShowRoleAndAbility(dragon);
            // The text of the dragon's own ability takes the place of the general one of its
            // specialty, and no label may contain a "[".
            Assert.DoesNotContain(Said, text => text == Say(dragon.GetSpecialty()!.InfoLocKey!) || text.Contains('['));
        }
    }

    [Fact]
    public void However_much_is_at_work_on_a_dragon_its_tooltip_stays_on_the_screen()
    {
        var content = ApplicationFacade.GetModel<BattleModel>().Content;
        // The fixed seed makes the same battle at each run.
        var dragon = new BattleManager(new RandomBattle(content).CreateModel(seed: 1), seed: 1).BattleSystem.AllPlayerDragons[0];
        var effect = EffectLogic.FromModel(new BattleAbility(dragon, "midnight_toll").EffectModels[0]);
        // One effect shows the usual size, twelve force the panel to grow.
        foreach (var count in new[] { 1, 12 })
        {
            Requests.ShowDragonTooltip.Invoke(
                (_, panel) =>
                {
                    panel.SetupPotentialDragon(dragon.Data.Data, null, showUnmaxed: false, isLoot: true);
                    Enumerable.Repeat(effect, count).ToList().ForEach(panel.AddStatusEffect);
                },
                null!,
                null);
            var panel = View.GetComponentsInChildren<Transform>().Find(static node => node.GameObject.Name == "panel")!.GetComponent<RectTransform>()!;
            // The height on the screen is the panel's size times the scale of its parent, so a
            // tall panel passes if it is scaled down. The lower bound of 500 catches one that is
            // nearly gone.
            Assert.InRange(panel.Size.Y * panel.Parent!.LocalScale.Y, 500, StageSpace.Size.Y);
        }
    }

    private static string Say(string key) => LocalizationManager.GetLocalizedValue(key);
}
