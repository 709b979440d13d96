/*
 * Opens real battles on a simulated stage and measures whether words, numbers, signs and loot
 * cover what the player has to see. Most tests get a Tourist from Arrive, plan a battle by hand or
 * from the map with PlanWave, let it rest, raise an event and compare rectangles in stage
 * coordinates, where the middle is zero and Y grows upwards. Layout is checked in three ways: by
 * the tourist's own findings after Watch, by WatchNumbers after each frame, or by measuring at
 * chosen moments. Times passed between steps are part of the checks, since things rise, pop up and
 * fade.
 */
using System.Globalization;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Social;
using Zodireru.Mvc;
using LocalizationManager = OmbrelNet.Localization.LocalizationManager;

namespace Kelvar.Game.Tests.Battles;

/// <summary>What comes and goes over a battle leaves in sight what the player needs.</summary>
public sealed class BattleSightTests
{
    /// <summary>
    /// Half of it leads from the middle of a gem to its edge, as where the lower end of the board
    /// is worked out from the lowest gems.
    /// </summary>
    private const float TileWidth = 161;

    /// <summary>Between the lowest gems and the end of the board.</summary>
    private const float AirBelowGems = 18;

    /// <summary>
    /// Tries three line-ups, a great leader, a leader with an escort and a row of five, each with
    /// three lengths of text. Findings are gathered over all of them and told together at the end.
    /// </summary>
    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void Whatever_a_battle_says_lies_on_no_face_and_no_counter(string language)
    {
        using var tourist = Arrive(language);
        var leader = Fight.Plan(BattleType.Alpha, Fight.Waves([1], Fight.Enemy("spcl_em_1", 12, CharacterType.Alpha)));
        leader.SetupInfo.AlphaHp = 40_000;
        var escorted = Fight.Waves([4], Fight.Enemy("ramvo_brandywool", 60, CharacterType.BossNoBonus), Fight.Enemy("vantu_rainplume", 60));
        escorted.Waves![0].ConfigurationOverrideId = "escort";
        foreach (var plan in new[] { leader, Fight.Plan(BattleType.Exploration, escorted), Fight.Plan(BattleType.Exploration, Fight.Waves([5], null, Fight.Enemy("vantu_rainplume", 60, CharacterType.Elite))) })
        {
            var fight = new Fight(tourist, plan);
            fight.Rest();
            tourist.Watch();

            // One that fills a line, a short one, and one in two lines.
            var blow = Numbers.Fill(Localization.Get("battle_blow_ability"), "Captain Custard, who is so brave and so very strong");
            foreach (var text in new[] { Localization.Get("battle_float_aim"), Localization.Get("battle_float_auto_off"), blow })
            {
                ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(text);
                tourist.Pass(0.9f);
                // A note that never came up would cover nothing, and the test would pass without
                // having looked at anything.
                Assert.NotEmpty(tourist.FindAll<FloatingNotification>());
            }

            fight.Leave();
        }

        Assert.True(tourist.Findings.Count == 0, string.Join('\n', tourist.Findings));
    }

    /// <summary>The player looks for a match while he reads, or for a card to tap. Those that are ready rise towards the gems, and their signs with them.</summary>
    [Theory]
    [InlineData("en", true)]
    [InlineData("de", true)]
    [InlineData("de", false)]
    public void What_a_sign_on_a_card_means_is_written_between_the_gems_and_the_cards(string language, bool areCardsReady)
    {
        using var tourist = Arrive(language);
        var plan = Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("vantu_rainplume", 60)), "forest", "twifo_fenlight", "beltu_hushbell", "saifo_fernspar", "ramvo_brandywool", "foavo_coralsnap");
        var fight = new Fight(tourist, plan);
        fight.Rest();
        // The filter ignores the dragon, so it yields the whole team or nobody: either every card
        // is charged and rises, or none.
        fight.Team.FindAll(_ => areCardsReady).ForEach(fight.Charge);
        tourist.Watch();
        // The lower edge of the board: the middle of the lowest gem less half its width. With the
        // middle at -300 that is -380.5.
        var board = fight.View.Grid.TileViews.Values.Min(static tile => StageSpace.ToStage(tile.Transform.Position).Y) - (TileWidth / 2);
        // Each card comes twice, since a sign on one dragon and the same sign on all of them are
        // introduced with different words.
        foreach (var (card, isOfAll) in fight.View.Ui.Team.Cards.SelectMany(static card => new[] { (card, false), (card, true) }))
        {
            ShowSign(card.Dragon, DragonBehaviourType.DefenseDownVsTactical, caster: fight.Enemies[0]);
            // The game remembers which signs it has explained. Both notes are wiped in each round,
            // or the word would come for the first card and not for the later ones.
            EnginePreferences.Set("Told battle_sign_exposed_to", 0);
            EnginePreferences.Set("Named in battle battle_sign_exposed_to", 0);
            card.Icons.Introduce(isOfAll);
            tourist.Pass(1.5f);

            var word = tourist.FindAll("signWord").Single().Transform;
            var place = StageSpace.ToStage(word, word.Rect);
            // The upper edge of the word may lie up to 40 below the end of the board or reach 18
            // into the air under the gems. The next check takes whichever side reaches further
            // from the middle, which must stay within half the stage's width.
            Assert.InRange(place.Max.Y, board - 40, board + AirBelowGems);
            Assert.InRange(Math.Max(-place.Min.X, place.Max.X), 0, StageSpace.Size.X / 2);
            // The old word has to be gone before the next round, because Single fails if it finds
            // two.
            card.Icons.Clear();
            tourist.Pass(0.5f);
        }

        Assert.True(tourist.Findings.Count == 0, string.Join('\n', tourist.Findings));
    }

    /// <summary>The player reads it where he looks for the gem, and a great leader fills the whole sky.</summary>
    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void What_is_said_of_gems_is_written_in_one_line_between_them_and_the_cards(string language)
    {
        using var tourist = Arrive(language);
        var fight = new Fight(tourist, PlanWave("R1C2N1", 1));
        fight.Rest();
        // Charged cards rise towards the gems, so this is the case with the least room between
        // them.
        fight.Team.ForEach(fight.Charge);
        tourist.Watch();
        var board = fight.View.Grid.TileViews.Values.Min(static tile => StageSpace.ToStage(tile.Transform.Position).Y) - (TileWidth / 2);
        // The height of the highest card's middle and 100 more, taken as the lower limit for the
        // words.
        var faces = fight.View.Ui.Team.Cards.Max(static card => StageSpace.ToStage(card.Transform.Position).Y) + 100;
        // The keys are picked by their beginning, so a new remark about gems is tested as soon as
        // its text is there. ToList fixes the list before any text is shown.
        foreach (var key in LocalizationManager.Keys.Where(static key => key.StartsWith("battle_mark_", StringComparison.Ordinal)).Append(BattleRemarks.NoMatch).Append("battle_float_shuffled").ToList())
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(Localization.Get(key), isBelowGems: true);
            tourist.Pass(1);
            var place = tourist.FindAll<FloatingNotification>()[^1].Place;
            // Upper and lower edge are both checked, so a text that needs a second line is found
            // out when it no longer fits between the faces and the gems.
            Assert.InRange(place.Max.Y, faces, board + AirBelowGems);
            Assert.InRange(place.Min.Y, faces, board);
            Assert.InRange(Math.Max(-place.Min.X, place.Max.X), 0, StageSpace.Size.X / 2);
        }

        Assert.True(tourist.Findings.Count == 0, string.Join('\n', tourist.Findings));

        // The next one uses the same note.
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(Localization.Get("battle_float_aim"));
        tourist.Pass(1);
        // Without isBelowGems the note must be back in the sky, in the upper quarter of the stage.
        // On a stage 2000 high that is between 500 and 1000 above the middle.
        Assert.InRange(tourist.FindAll<FloatingNotification>()[^1].Place.Min.Y, StageSpace.Size.Y / 4, StageSpace.Size.Y / 2);
    }

    /// <summary>Its counter hangs at the lower end of the gem.</summary>
    [Fact]
    public void What_is_said_of_a_keg_lies_below_the_gems_unless_the_keg_does()
    {
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 1, CharacterType.BossHard))));
        fight.Rest();
        // The charge happens once, at the start. Then the loop looks for a keg, skips a turn if
        // there is none, and rests before it looks again, so that it goes on from a battle at
        // rest.
        for (fight.Charge(fight.Enemies[0]); tourist.FindAll<BombBoardEffectView>().Count == 0; fight.Rest())
        {
            fight.Battle.SkipTurn();
        }

        var keg = tourist.FindAll<BombBoardEffectView>()[0].Effect;
        // The last row is the lowest. With a keg in the row above it the words must lie wholly
        // below the middle of the stage; with one in the last row they mustn't.
        foreach (var row in new[] { BattleSystem.GridHeight - 2, BattleSystem.GridHeight - 1 })
        {
            var cell = new CellCoord(3, row);
            // The keg is carried there by hand, so its own coordinates and the tile that holds it
            // are both changed; they have to agree before the words look for a place.
            keg.InitializeBoardCoordinates(cell);
            ((IKelvarTile)fight.Battle.Board.TileGrid[cell]!).AdoptEffect(keg);
            fight.Battle.EventBus.ShowNotification.Invoke("battle_mark_keg");
            tourist.Pass(1);
            Assert.Equal(row < BattleSystem.GridHeight - 1, tourist.FindAll<FloatingNotification>()[^1].Place.Max.Y < 0);
        }
    }

    /// <summary>A leader's plate hangs between the two who stand before him, as low as their heads.</summary>
    [Fact]
    public void The_mark_of_a_target_has_no_corner_behind_somebody_elses_plate()
    {
        const float corner = 40;
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, PlanWave("R1C1N4", 0));
        fight.Rest();
        var plates = fight.View.Ui.Enemies.Plates;
        // Makes sure that the map still has a leader with two companions here. With fewer plates
        // there would be hardly anything to cover the corners.
        Assert.Equal(3, plates.Count);
        foreach (var plate in plates)
        {
            // Two squares of 40 by 40, one at the origin of the focus's top and one that ends at
            // its far corner. Neither may touch the plate of another enemy; its own plate doesn't
            // count.
            var top = plate.TopOfFocus;
            Rect[] corners = [top with { Size = new Vector2(corner) }, new Rect(top.Max - new Vector2(corner), new Vector2(corner))];
            Assert.DoesNotContain(plates, other => other != plate && corners.Any(StageSpace.ToStage(other.Transform, other.Transform.Rect).Overlaps));
        }
    }

    /// <summary>The combo is counted in the sky above him, and what he leaves would rise into it.</summary>
    [Fact]
    public void What_falls_from_an_enemy_at_the_side_can_be_read_below_the_combo()
    {
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([5], null, Fight.Enemy("vantu_rainplume", 60))));
        fight.Rest();
        // Has to be on the model before the strike, since it falls when the victim does.
        fight.Battle.Model.SetRandomLoot([new DragonLootList { Loots = [new LootItem { ResourcePair = new ResourceAmountPair { Type = ResourceType.Coin, Amount = 12 } }] }]);
        fight.Battle.EventBus.GridAction.Invoke();
        fight.Battle.EventBus.ComboChanged.Invoke(2, 3);
        var combo = tourist.FindAll<BattleComboView>().Single();
        // Looks for the enemy furthest out on the combo's side, leaving out the bottom row. With
        // the combo on the left X is turned round: of -300 and 200 come 300 and -200, so the one
        // at -300 is taken. This is where loot and combo are most likely to meet.
        var victim = fight.Enemies.Where(static enemy => enemy.Data.Row != BattleRow.Bottom).MaxBy(enemy => ((BattleDragon)enemy.DragonInstance!).Transform.Position.X * (combo.IsOnLeft ? -1 : 1))!;
        // Twice the full stamina, so that it falls whatever softens the blow a little.
        fight.Strike(victim, victim.StaminaMax * 2);
        tourist.Until(() => tourist.FindAll<LootResourceCollect>().Count > 0);
        tourist.Pass(0.35f);
        var loot = tourist.FindAll<LootResourceCollect>().Single().GetComponentsInChildren<Picture>().First(static picture => picture.Art?.Name == "battle/hud/loot_common").Transform;
        // Words is null while no combo is shown, and then there would be nothing to overlap.
        Assert.NotNull(combo.Words);
        Assert.False(combo.Words.Value.Overlaps(StageSpace.ToStage(loot, loot.Rect)));
    }

    /// <summary>The first numbers have risen by then, where the other side left them room.</summary>
    [Fact]
    public void The_combo_stays_on_the_side_that_was_chosen_when_the_move_began()
    {
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, PlanWave("R1C3N2", 0));
        fight.Rest();
        var combo = tourist.FindAll<BattleComboView>().Single();
        // This event begins a move, and the combo picks its side at that moment.
        fight.Battle.EventBus.GridAction.Invoke();
        var side = combo.IsOnLeft;
        // All enemies are put on the side the combo has just chosen. A choice made now would go
        // the other way, so the test can tell a kept side from a new one.
        var crowded = new Vector2(side ? -400 : 400, 300);
        fight.Enemies.ForEach(enemy => ((BattleDragon)enemy.DragonInstance!).Transform.AnchoredPosition = crowded);

        fight.Battle.EventBus.ResetCombo.Invoke();
        fight.Battle.EventBus.ComboChanged.Invoke(1, 3);
        Assert.Equal(side, combo.IsOnLeft);

        // The move ends only when the battle comes to rest. The next GridAction may then choose
        // again, and with the enemies crowded on the old side it has to take the other.
        fight.Battle.EventBus.CameToRest.Invoke();
        tourist.Pass(2);
        fight.Battle.EventBus.GridAction.Invoke();
        Assert.NotEqual(side, combo.IsOnLeft);
    }

    /// <summary>Beside the leader there is no room for it, but further away.</summary>
    [Fact]
    public void What_a_sign_of_all_enemies_means_is_not_written_across_their_leader()
    {
        using var tourist = Arrive("en");
        // Only the last wave is played, where the leader stands; Single below relies on there
        // being exactly one.
        var fight = new Fight(tourist, PlanWave("R1C2N2", ^1));
        fight.Rest();
        tourist.Pass(5);
        var leader = fight.View.Ui.Enemies.Plates.Single(static plate => plate.Dragon.Model.Data.Type.IsBossCharacter());
        ShowSign(leader.Dragon, DragonBehaviourType.DefenseUpVsTactical, caster: leader.Dragon.Model);
        // Wiped so that the sign counts as not yet explained and Introduce has something to say.
        EnginePreferences.Set("Told battle_sign_protected_from", 0);
        leader.Icons.Introduce(isOfAll: true);
        tourist.Pass(1.5f);

        var word = tourist.FindAll("signWord").Single().Transform;
        // A square of 120 by 120 around the point where the leader is hit must stay free of the
        // word.
        Assert.False(StageSpace.ToStage(word, word.Rect).Overlaps(new Rect(StageSpace.ToStage(leader.Dragon.HitPosition) - new Vector2(60), new Vector2(120))));
    }

    /// <summary>They pop up only after its place has been chosen.</summary>
    [Theory]
    [InlineData("R3C2N1")]
    [InlineData("R3C3N2")]
    public void What_a_new_sign_means_is_written_clear_of_all_signs(string node)
    {
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, PlanWave(node, ^1));
        fight.Rest();
        tourist.Pass(5);
        var plates = fight.View.Ui.Enemies.Plates;
        // All signs are put up first and only the leader's is introduced afterwards, so the word
        // has to find its place while the signs of all plates are still popping up.
        foreach (var plate in plates)
        {
            ShowSign(plate.Dragon, DragonBehaviourType.DefenseUpVsTactical, caster: plate.Dragon.Model);
        }

        EnginePreferences.Set("Told battle_sign_protected_from", 0);
        plates.Single(static plate => plate.Dragon.Model.Data.Type.IsBossCharacter()).Icons.Introduce(isOfAll: true);
        tourist.Pass(1.5f);

        var word = tourist.FindAll("signWord").Single().Transform;
        Assert.DoesNotContain(plates.SelectMany(static plate => plate.Signs), sign => StageSpace.ToStage(sign, sign.Rect).Overlaps(StageSpace.ToStage(word, word.Rect)));
    }

    /// <summary>He stands in the back row, where his mane reaches far beyond his face.</summary>
    [Fact]
    public void Words_go_out_of_the_way_of_a_leaders_mane()
    {
        using var tourist = Arrive("en");
        // Saved before the fight is made, so that the battle opens with autoplay on and shows the
        // reminder waited for below.
        AutoplayPreferences.SaveAutoPlayMode(AutoplayMode.Auto, BattleType.Exploration);
        var battle = Fight.Content.Game.Battles.GetBattleByNodeIdAndMode("R4C1N2", ExplorationMode.Normal)!;
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, new BattleData { Id = "fight", Waves = [battle.Waves![^1]], Enemies = battle.Enemies, Bosses = battle.Bosses }));
        tourist.Until(() => tourist.FindAll("stillOn").Count > 0);
        tourist.Pass(0.5f);
        AssertHidesLittle(tourist, fight, tourist.FindAll("stillOn")[0].Transform);

        // Autoplay is turned off again, and six seconds let the earlier words go before the next
        // ones are measured.
        tourist.Tap("autoplay");
        tourist.Pass(6);
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(Localization.Get("battle_mark_keg"));
        tourist.Pass(0.5f);
        AssertHidesLittle(tourist, fight, tourist.FindAll<FloatingNotification>()[^1].GetComponentsInChildren<Picture>()[0].Transform);
    }

    /// <summary>A leader in the middle, one at the side, and four enemies in the corners. Each may hover or have turned round when the words come.</summary>
    [Theory]
    [InlineData("R1C1N4", 0)]
    [InlineData("R1C2N1", 1)]
    [InlineData("R1C2N2", 1)]
    [InlineData("R4C2N6", 0)]
    public void Two_lines_of_german_leave_every_head_in_sight(string node, int wave)
    {
        using var tourist = Arrive("de");
        var fight = new Fight(tourist, PlanWave(node, wave));
        fight.Rest();
        // Each text comes twice, because between the two the heads have moved and the place has to
        // be chosen for another posture.
        foreach (var key in new[] { "battle_mark_keg", "battle_float_charged_by_hits", "battle_mark_keg", "battle_float_charged_by_hits" })
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(Localization.Get(key));
            tourist.Pass(3);
            AssertHidesLittle(tourist, fight, tourist.FindAll<FloatingNotification>()[^1].GetComponentsInChildren<Picture>()[0].Transform);
        }
    }

    /// <summary>He may look down when the words come, and up again while they are read.</summary>
    [Theory]
    [InlineData("en", "R1C3N4")]
    [InlineData("en", "R2C1N2")]
    [InlineData("de", "R1C2N1")]
    [InlineData("de", "R1C3N4")]
    public void What_is_said_of_a_leader_leaves_his_face_in_sight(string language, string node)
    {
        // The hidden part is averaged over this many looks, so that a glance down for a moment
        // doesn't decide the test.
        const int looks = 10;
        using var tourist = Arrive(language);
        var fight = new Fight(tourist, PlanWave(node, ^1));
        fight.Rest();
        var leader = (BattleDragon)fight.Enemies.Single(static enemy => enemy.Data.Type.IsBossCharacter()).DragonInstance!;
        foreach (var key in new[] { "battle_blow_ability", "battle_advice_throws_back", "battle_advice_decoy", "battle_float_thrown_back", "battle_advice_hidden" })
        {
            // The name of the leader is filled in, as the length of the words decides how much
            // room they need.
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(BattleRemarks.TellOf(leader.Model, Localization.Get(key), LocalizationUtils.GetDragonName(leader.Model.DragonId)));
            tourist.Pass(0.6f);
            var hidden = 0f;
            for (var look = 0; look < looks; look++)
            {
                tourist.Pass(0.2f);
                var (words, face) = (tourist.FindAll<FloatingNotification>()[^1].Place, leader.Face);
                // The width and height shared by the two rectangles. A negative value means a gap
                // and is raised to zero; otherwise gaps in both directions would multiply to a
                // positive area.
                var shared = Vector2.Max(default, Vector2.Min(words.Max, face.Max) - Vector2.Max(words.Min, face.Min));
                hidden += shared.X * shared.Y / (face.Width * face.Height) / looks;
            }

            // At most a tenth of the face on average. Words over a fifth of it in four looks out
            // of ten give 0.08 and pass; in six looks they give 0.12 and fail.
            Assert.InRange(hidden, 0, 0.1f);
        }
    }

    /// <summary>
    /// One wave of each line-up, with its leaders and the tallest of its followers. What counts is how much of a face is hidden on average:
    /// whoever looks round or dozes off may pass below a neighbour's badge.
    /// </summary>
    [Fact]
    public void Enemies_stand_so_that_no_face_lies_below_a_neighbour_or_a_sign()
    {
        const int looks = 8;
        using var tourist = Arrive("en");
        // The text names the line-up, the cover and both dragons, and serves as the key under
        // which the shares of all looks are added up.
        var covers = new List<(string What, float Share)>();
        foreach (var (lineUp, fight) in MeetEveryLineUp(tourist))
        {
            var plates = fight.View.Ui.Enemies.Plates;
            for (var look = 0; look < looks; look++)
            {
                tourist.Pass(0.25f);
                // Each plate is compared with each other one and with itself. Whoever stands lower
                // on the stage counts as being in front, and so may hide others with his body.
                covers.AddRange(
                    from plate in plates
                    from other in plates
                    from cover in GetCovers(other, isOwn: plate == other, isInFront: other.Dragon.Transform.AnchoredPosition.Y <= plate.Dragon.Transform.AnchoredPosition.Y)
                    select ($"{lineUp}: the {cover.Name} of {other.Dragon.Model.DragonId} covers the face of {plate.Dragon.Model.DragonId}", GetShare(plate.Dragon.Face, cover.Place)));

                // It can be read with its rim below a sign.
                covers.AddRange(
                    from plate in plates
                    from other in plates
                    where plate != other
                    from sign in other.Icons.Signs
                    select ($"{lineUp}: the sign of {other.Dragon.Model.DragonId} covers the turns of {plate.Dragon.Model.DragonId}", GetShare(GetBadge(plate), GetPlace(sign)) / 2));
            }

            fight.Leave();
        }

        // Eight looks at 0.15 make 1.2, so a share of 0.2 each time (1.6) is reported and 0.1
        // (0.8) isn't. Shares of a sign over a badge were halved before, so these may hide twice
        // as much.
        var hidden = covers.GroupBy(static cover => cover.What, static cover => cover.Share).Where(static shares => shares.Sum() > 0.15f * looks).Select(static shares => shares.Key).ToList();
        Assert.True(hidden.Count == 0, string.Join('\n', hidden));

        // Inactive children are searched as well, so the badge is found even if it is switched off
        // just then.
        static Rect GetBadge(BattleEnemyUi plate) =>
            GetPlace(plate.GetComponentsInChildren<Picture>(includeInactive: true).Single(static picture => picture.GameObject.Name == "spikes").Transform);

        // What of this plate can hide a face. Its own sign and word count even against its own
        // dragon, its plate and badge only against others, and its body and face only against
        // those behind it.
        static IEnumerable<(string Name, Rect Place)> GetCovers(BattleEnemyUi plate, bool isOwn, bool isInFront)
        {
            foreach (var sign in plate.Icons.Signs)
            {
                // Until it pops up it is larger.
                sign.LocalScale = Vector3.One;
                yield return ("sign", GetPlace(sign));
            }

            yield return ("word", GetPlace(plate.GetComponentsInChildren<Label>(includeInactive: true).Single(static label => label.GameObject.Name == "targetWord").Transform));
            if (!isOwn)
            {
                yield return ("plate", GetPlace(plate.Transform));
                yield return ("badge", GetBadge(plate));
            }

            if (!isOwn && isInFront)
            {
                // The body is narrower than the figure's extent: 17 per cent of the width to each
                // side of the feet and 80 per cent of the height. An extent of 300 by 400 gives a
                // box 102 wide and 320 high. The part after "with" belongs to body alone, so the
                // box begins at the feet.
                var (feet, body) = (StageSpace.ToStage(plate.Dragon.Transform.Position), plate.Dragon.Extent * new Vector2(0.17f, 0.8f));
                yield return ("body", Rect.FromCorners(feet - body with { Y = 0 }, feet + body));
                yield return ("face", plate.Dragon.Face);
            }
        }

        // Both corners go through the transform, so that the scale and the place of the parents
        // are counted in.
        static Rect GetPlace(RectTransform place) => Rect.FromCorners(
            StageSpace.ToStage(place.TransformPoint(new Vector3(place.Rect.Min, 0))), StageSpace.ToStage(place.TransformPoint(new Vector3(place.Rect.Max, 0))));

        // The share is that of the wanted rectangle, so the order of the arguments matters: a
        // small sign on a large face gives little, the other way round much.
        static float GetShare(Rect wanted, Rect cover)
        {
            var shared = Vector2.Max(default, Vector2.Min(wanted.Max, cover.Max) - Vector2.Max(wanted.Min, cover.Min));
            return shared.X * shared.Y / (wanted.Width * wanted.Height);
        }
    }

    /// <summary>On the ground below him it would look as if somebody else had been hit, and above him is the bar with the waves.</summary>
    [Fact]
    public void What_an_enemy_loses_is_written_on_him()
    {
        const float bar = 890;
        const float heightOfDigits = 58;
        using var tourist = Arrive("en");
        var astray = new HashSet<string>();
        foreach (var (lineUp, fight) in MeetEveryLineUp(tourist))
        {
            // Three sorts of blow for each enemy, one after the other. The events only show a
            // number, so nobody falls and the line-up stays whole for the next.
            foreach (var (actor, type) in fight.View.Ui.Enemies.Plates.SelectMany(static plate => new[] { DamageType.Basic, DamageType.Strong, DamageType.Critical }, static (plate, type) => (plate.Dragon, type)))
            {
                actor.EventBus.DisplayDamage.Invoke(new DamageEvent(163, 0, 163, false, null, TileColor.Any, type, DamageOrigin.Basic, true), actor.HitPosition);
                tourist.Pass(0.1f);
                // Found by its text. Single also demands that the number before has gone, which is
                // why 1.3 seconds pass in each round.
                var number = tourist.FindAll<AnimatedEffectView>().Single(static view => view.Text?.Text == "163");
                var (feet, place) = (StageSpace.ToStage(actor.Transform.Position), StageSpace.ToStage(number.Transform.Position));
                // Measured early, before the number has risen: it may lie 10 below the feet at
                // most and 170 to either side. With feet at (100, 200) it has to be at 190 or
                // higher and between -70 and 270. Critical blows are left out of this check.
                if (type != DamageType.Critical && (place.Y < feet.Y - 10 || Math.Abs(place.X - feet.X) > 170))
                {
                    astray.Add($"{lineUp}: {type} of {actor.Model.DragonId} at {feet} is written at {place}");
                }

                tourist.Pass(0.5f);
                // Half a second later the upper edge counts, for critical blows too: the middle of
                // the number and half the height of its digits, times its scale. At a scale of 1.5
                // that adds 43.5. The pattern keeps the value as top for the message.
                if (StageSpace.ToStage(number.Text!.Transform.Position).Y + (heightOfDigits / 2 * number.Transform.LocalScale.Y) is > bar and var top)
                {
                    astray.Add($"{lineUp}: {type} of {actor.Model.DragonId} reaches up to {top}");
                }

                tourist.Pass(0.7f);
            }

            fight.Leave();
        }

        Assert.True(astray.Count == 0, string.Join('\n', astray));
    }

    [Fact]
    public void A_tall_leaders_hat_stays_clear_of_the_bar()
    {
        using var tourist = Arrive("en");
        var battle = Fight.Content.Game.Battles.GetBattleByNodeIdAndMode("R5C1N5", ExplorationMode.Normal)!;
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, new BattleData { Id = "fight", Waves = [battle.Waves![^1]], Enemies = battle.Enemies, Bosses = battle.Bosses }));
        fight.Rest();
        var leader = fight.View.Ui.Enemies.Plates.Select(static plate => plate.Dragon).Single(static dragon => dragon.Model.Data.Type.IsBossCharacter());
        var top = 0f;
        // The head moves, so the highest point of several looks is taken.
        for (var look = 0; look < 10; look++)
        {
            tourist.Pass(0.25f);
            top = Math.Max(top, leader.Face.Max.Y);
        }

        // There is a lower limit as well: a leader who no longer comes near the bar would prove
        // nothing about it.
        Assert.InRange(top, 860, 895);
    }

    /// <summary>Whoever waits for the enemies doesn't want to see a long entrance twice.</summary>
    [Theory]
    [InlineData("vantu_rainplume", "vantu_rainplume")]
    [InlineData("vantu_rainplume", "tilsw_thatchwitch")]
    public void An_ability_that_comes_again_or_after_that_of_another_enemy_takes_less_time(string first, string second)
    {
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([4], null, Fight.Enemy(first, 60), Fight.Enemy(second, 60))));
        fight.Rest();
        tourist.Watch();
        // Puts one enemy of each kind in front of the whole row and takes three. With two kinds
        // that gives A, B, A; with one kind it gives the first enemy twice and then its neighbour.
        // ToList plays the casts at once and in this order.
        var seconds = fight.Enemies.DistinctBy(static enemy => enemy.DragonId).Concat(fight.Enemies).Take(3).Select(Cast).ToList();

        // After a first cast of 2 seconds the second may take 1.3 at most. The lower limit sees to
        // it that it is still played, and the third must take as long as the second, give or take
        // 0.1.
        Assert.InRange(seconds[1], 0.2, 0.65 * seconds[0]);
        Assert.Equal(seconds[1], seconds[2], 0.1);
        Assert.True(tourist.Findings.Count == 0, string.Join('\n', tourist.Findings));

        // Listens before the cast is started, so that the trigger can't be missed. The time runs
        // up to that trigger; the half second after it keeps the casts apart and isn't counted.
        double Cast(BattleDragonModel caster)
        {
            var (start, end) = (FrameTime.GameTime, 0d);
            caster.DragonInstance!.EventBus.AbilityVfxTriggered.ConnectOnce(() => end = FrameTime.GameTime);
            fight.Battle.EventBus.PlayAbilityVfx.Invoke(new SingleDragonVfxParameters(caster, caster, null, static _ => { }, static () => { }), true);
            tourist.Until(() => end > 0);
            tourist.Pass(0.5f);
            return end - start;
        }
    }

    [Fact]
    public void Only_the_weightiest_voice_is_heard()
    {
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("vantu_rainplume", 60))));
        fight.Rest();
        tourist.Watch();
        var enemies = fight.Enemies.ConvertAll(static enemy => (BattleDragon)enemy.DragonInstance!);
        var texts = tourist.FindAll<DamageTextDisplay>()[0];
        // These are the English texts as the game shows them, so they have to change along with
        // the translation.
        string[] all = ["Dark columns hit nobody", "Will strike back", "Rainplume's Song", "Your turn again."];

        // The voices come in rising weight: darkness, a caption, a counter blow, a notification.
        // Each heavier one replaces the one before, and a lighter one that comes later leaves the
        // heavier in place; ExplainDarkness tells by its result whether it was heard.
        Assert.True(texts.ExplainDarkness(enemies[0].HitPosition));
        AssertHeard(all[0]);
        texts.DisplayCaption(all[2], enemies[1]);
        AssertHeard(all[2]);
        texts.DisplayCounterBlow(enemies[1]);
        AssertHeard(all[1]);
        texts.DisplayCaption(all[2], enemies[2]);
        Assert.False(texts.ExplainDarkness(enemies[0].HitPosition));
        AssertHeard(all[1]);
        fight.Battle.EventBus.ShowNotification.Invoke("battle_float_auto_off");
        AssertHeard(all[3]);
        texts.DisplayCounterBlow(enemies[0]);
        AssertHeard(all[3]);
        Assert.True(tourist.Findings.Count == 0, string.Join('\n', tourist.Findings));

        void AssertHeard(string words)
        {
            tourist.Pass(0.4f);
            // Of all labels on the stage only the four texts count, and exactly the expected one
            // may be among them. A voice that should have been silenced therefore fails the test
            // as well.
            Assert.Equal([words], tourist.FindAll<Label>().Select(static label => label.Text).Intersect(all));
        }
    }

    /// <summary>As when a great dragon strikes the whole team and a second blow follows. Critical ones need the most room.</summary>
    [Fact]
    public void What_the_whole_team_loses_at_once_is_written_side_by_side_and_within_the_window()
    {
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, Fight.Plan(BattleType.Alpha, Fight.Waves([1], Fight.Enemy("spcl_th_1", 12, CharacterType.Alpha))));
        fight.Rest();
        var findings = WatchNumbers(tourist);
        DamageType[] types = [DamageType.Critical, DamageType.Weak, DamageType.Strong, DamageType.Basic];
        // Shifts the sorts of blow by one place each time. In the first pass the team takes
        // critical, weak, strong, basic and critical again, and the second round begins with weak,
        // so wide and narrow numbers meet in many ways.
        for (var first = 0; first < types.Length; first++)
        {
            for (var round = 0; round < 2; round++)
            {
                foreach (var (place, dragon) in fight.Team.Index())
                {
                    // Three digits and two by turns, so that neighbours' numbers differ in width.
                    var (actor, loss) = ((BattleDragon)dragon.DragonInstance!, place % 2 == 0 ? 303 : 63);
                    var blow = new DamageEvent(loss, 0, loss, false, fight.Enemies[0], TileColor.Any, types[(first + place + round) % types.Length], DamageOrigin.Ability, true);
                    actor.EventBus.DisplayDamage.Invoke(blow, actor.HitPosition);
                }

                tourist.Pass(0.3f);
            }

            tourist.Pass(1);
        }

        Assert.True(findings.Count == 0, string.Join('\n', findings));
    }

    /// <summary>Whoever counts what is left of a dragon has to read both.</summary>
    [Fact]
    public void What_two_enemies_take_from_a_dragon_at_once_is_written_with_room_between()
    {
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("vantu_rainplume", 60))));
        fight.Rest();
        tourist.Watch();
        DamageType[] types = [DamageType.Weak, DamageType.Basic, DamageType.Strong, DamageType.Critical];
        // Each of the four sorts is paired with each, itself included, which makes 16 turns. The
        // dragon changes with the turn and begins again with the first after the last one.
        foreach (var (turn, (first, second)) in types.SelectMany(_ => types, static (first, second) => (first, second)).Index())
        {
            var actor = (BattleDragon)fight.Team[turn % fight.Team.Count].DragonInstance!;
            // Both blows come in the same frame from two different enemies, so neither number has
            // risen out of the other's way yet.
            foreach (var (enemy, loss, type) in new[] { (0, 813, first), (1, 1512, second) })
            {
                actor.EventBus.DisplayDamage.Invoke(new DamageEvent(loss, 0, loss, false, fight.Enemies[enemy], TileColor.Any, type, DamageOrigin.Basic, true), actor.HitPosition);
            }

            tourist.Pass(1.5f);
        }

        Assert.True(tourist.Findings.Count == 0, string.Join('\n', tourist.Findings));
    }

    [Fact]
    public void Blows_of_all_kinds_that_hit_a_great_dragon_in_a_row_are_one_number()
    {
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, Fight.Plan(BattleType.Alpha, Fight.Waves([1], Fight.Enemy("spcl_th_1", 12, CharacterType.Alpha))));
        fight.Rest();
        var actor = (BattleDragon)fight.Enemies[0].DragonInstance!;
        foreach (var type in new[] { DamageType.Strong, DamageType.Basic, DamageType.Critical, DamageType.Weak })
        {
            actor.EventBus.DisplayDamage.Invoke(new DamageEvent(100, 0, 100, false, null, TileColor.Red, type, DamageOrigin.Basic, true), actor.HitPosition);
            tourist.Pass(0.4f);
        }

        // The four blows of 100 have to end up in a single label. Texts without digits are left
        // out, as words may be shown beside the numbers.
        Assert.Equal(["400"], tourist.FindAll("numbers/text").Select(static text => text.GetComponent<Label>()!.Text).Where(static text => text.Any(char.IsDigit)));
    }

    /// <summary>Of 205 and 1,084 beside each other nobody could tell where one ends.</summary>
    [Theory]
    [InlineData(2, DamageType.Basic, 205, 879)]
    [InlineData(3, DamageType.Basic, 205, 879)]
    [InlineData(5, DamageType.Critical, 905, 9879)]
    public void What_neighbours_lose_never_reads_like_one_number(int enemies, DamageType type, int loss, int more)
    {
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([enemies], null, Fight.Enemy("tilsw_thatchwitch", 60))));
        fight.Rest();
        // With a negative allowance even numbers that don't touch are reported, if the gap between
        // them is less than 10.
        var findings = WatchNumbers(tourist, mayShare: -10);
        foreach (var growing in fight.Enemies)
        {
            // All are hit together and one of them again 0.1 seconds later, so that its number
            // grows while the neighbours' are still there: 205 and 879 make 1,084, 905 and 9,879
            // make 10,784.
            fight.Enemies.ForEach(enemy => Hit(enemy, loss, type));
            tourist.Pass(0.1f);
            Hit(growing, more, type);
            tourist.Pass(1.2f);
        }

        Assert.True(findings.Count == 0, string.Join('\n', findings));
    }

    /// <summary>A cascade lands a blow every few frames. Each of them is felt, but none flashes: a great dragon fills half the window.</summary>
    [Theory]
    [InlineData("spcl_th_1", true)]
    [InlineData("tilsw_thatchwitch", false)]
    public void Many_blows_in_a_row_throw_one_steady_light(string enemy, bool isGreat)
    {
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, isGreat
            ? Fight.Plan(BattleType.Alpha, Fight.Waves([1], Fight.Enemy(enemy, 12, CharacterType.Alpha)))
            : Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy(enemy, 60))));
        fight.Rest();
        var actor = (BattleDragon)fight.Enemies[0].DragonInstance!;
        var puppet = actor.GetComponentsInChildren<Puppet>()[0];
        // The flash of the puppet in each frame, beginning with none. A puppet without a material
        // counts as unlit.
        List<float> light = [0];
        tourist.Stage.AfterFrame = () => light.Add(puppet.Material?.GetFloat(Material.Flash) ?? 0);
        // Twelve blows in 0.72 seconds, each landing before the light of the last has gone.
        for (var blow = 0; blow < 12; blow++)
        {
            actor.PlayDamageAnimation(100, DamageType.Strong);
            tourist.Pass(0.06f);
        }

        tourist.Pass(1);
        tourist.Stage.AfterFrame = null;

        // Up to the brightest frame the light may only grow or stay, and from there on only fade
        // or stay. Any flicker between two blows would break one of the two orders. At the end it
        // has to be out.
        var brightest = light.IndexOf(light.Max());
        Assert.InRange(light.Max(), 0.15f, 0.5f);
        Assert.Equal(light[..brightest].Order(), light[..brightest]);
        Assert.Equal(light[brightest..].OrderDescending(), light[brightest..]);
        Assert.Equal(0, light[^1]);
    }

    /// <summary>It is the last blow that hurls somebody up. Who was in the air by then would fall twice.</summary>
    [Fact]
    public void Of_enemies_that_fall_one_after_the_other_the_last_is_hurled_up()
    {
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("ramvo_brandywool", 60), Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        // One mark for each enemy, in their order. Once set it stays set, because the throw lasts
        // only some frames and the enemy may be gone by the end.
        var hurled = fight.Enemies.ConvertAll(static _ => false);
        tourist.Stage.AfterFrame = () => hurled = [.. hurled.Zip(fight.Enemies, static (was, enemy) => was || IsHurled(enemy))];
        // The victory is entered before the blows, so both enemies fall in a battle that is
        // already won.
        fight.Battle.InstanceData.End(isVictory: true, 0);
        fight.Enemies.ForEach(enemy =>
        {
            fight.Strike(enemy, 1_000_000);
            tourist.Pass(0.25f);
        });

        Assert.Equal([false, true], hurled);

        // Counts only while the figure is still animated and its timeline is in the part called
        // "felled"; an enemy whose figure is gone is not hurled.
        static bool IsHurled(BattleDragonModel enemy) =>
            ((BattleDragon)enemy.DragonInstance!).GetComponentsInChildren<Animator>() is [{ IsActiveAndEnabled: true } figure, ..] && figure.Timeline.FindCurrent("felled") is not null;
    }

    /// <summary>There is little room over an enemy, so that a number goes when it has been read, and a scratch as soon as a blow follows.</summary>
    [Theory]
    [InlineData(3, 0.6f, false)]
    [InlineData(5, 0.5f, true)]
    public void What_an_enemy_loses_is_never_written_on_what_it_has_lost_before(int enemies, float pause, bool isScratchedFirst)
    {
        using var tourist = Arrive("en");
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([enemies], null, Fight.Enemy("tilsw_thatchwitch", 60), Fight.Enemy("twivo_scorchkin", 60))));
        fight.Rest();
        var findings = WatchNumbers(tourist);
        // Each enemy has its turn to be hit again while the first numbers of all are still about.
        // A find means that an old number hadn't made way, be it its own or a neighbour's.
        foreach (var enemy in fight.Enemies)
        {
            fight.Enemies.ForEach(static other => Hit(other, 100, DamageType.Critical));
            tourist.Pass(pause);
            if (isScratchedFirst)
            {
                Hit(enemy, 19, DamageType.DragonMissing);
            }

            Hit(enemy, 131, DamageType.Critical);
            tourist.Pass(1.2f);
        }

        Assert.True(findings.Count == 0, string.Join('\n', findings));
    }

    /// <summary>Of a number over somebody else, nobody could tell whose it is.</summary>
    [Theory]
    [InlineData(2, null)]
    [InlineData(3, null)]
    [InlineData(4, null)]
    [InlineData(0, "R1C1N1")]
    [InlineData(0, "R1C1N2")]
    [InlineData(0, "R1C1N4")]
    [InlineData(0, "R1C1N5")]
    [InlineData(0, "R1C2N1")]
    [InlineData(0, "R1C2N2")]
    [InlineData(0, "R1C2N3")]
    [InlineData(0, "R1C2N4")]
    public void In_a_long_cascade_every_loss_is_written_over_who_has_lost_it_and_beside_the_combo(int enemies, string? node)
    {
        using var tourist = Arrive("en");
        var plan = node is not null ? PlanWave(node, ^1)
            : Fight.Plan(BattleType.Exploration, Fight.Waves([enemies], null, Fight.Enemy("tilsw_thatchwitch", 60), Fight.Enemy("twivo_scorchkin", 60)));
        var fight = new Fight(tourist, plan);
        fight.Rest();
        var (combo, astray) = (tourist.FindAll<BattleComboView>().Single(), new HashSet<string>());
        DamageType[] kinds = [DamageType.Critical, DamageType.Basic, DamageType.Strong, DamageType.Basic];
        // Begins a move, so that the combo chooses its side before the first number is shown.
        fight.Battle.EventBus.GridAction.Invoke();
        tourist.Stage.AfterFrame = Look;
        for (var match = 1; match <= 8; match++)
        {
            if (match > 1)
            {
                fight.Battle.EventBus.ComboChanged.Invoke(match, 3);
            }

            // A third of the enemies is spared in each match, and others each time: in the first
            // match the one at index 2, in the second the one at 1. So their numbers grow at
            // different moments.
            foreach (var (index, enemy) in fight.Enemies.Index().Where(enemy => (enemy.Index + match) % 3 != 0))
            {
                // The index is hidden in the loss, so that Look can tell from a number alone whose
                // it is.
                Hit(enemy, 100 + index, kinds[(match + index) % kinds.Length]);
                tourist.Pass(0.1f);
            }

            tourist.Pass(0.3f);
        }

        Assert.True(astray.Count == 0, string.Join('\n', astray));

        void Look()
        {
            foreach (var (text, place) in FindNumbers(tourist))
            {
                // How often somebody was hit tells who it was.
                var sum = int.Parse(text, CultureInfo.InvariantCulture);
                // An enemy at index 3 that was hit four times shows 4 times 103, which is 412:
                // four hits, and 12 divided by 4 gives 3 again. This holds while hits times index
                // stay below 100; with eight matches that allows indices up to 12.
                var owner = sum % 100 / (sum / 100);
                // A number is astray if the middle of another enemy lies between its left and
                // right edge. This is checked for the rows planned by hand; on waves of the map
                // only the combo is looked at.
                astray.UnionWith(fight.Enemies.Index().Where(other => node is null && other.Index != owner && GetMiddle(other.Item) is var middle && place.Min.X < middle && middle < place.Max.X)
                    .Select(other => $"{text} of enemy {owner + 1} lies over enemy {other.Index + 1}"));
                if (combo.Words?.Overlaps(place) == true)
                {
                    astray.Add($"{text} of enemy {owner + 1} lies on the combo");
                }
            }
        }

        static float GetMiddle(BattleDragonModel enemy) => StageSpace.ToStage(((BattleDragon)enemy.DragonInstance!).Transform.Position).X;
    }

    /// <summary>A battle of the map from that wave on.</summary>
    private static BattleModel PlanWave(string node, Index wave)
    {
        // The range keeps the later waves too: 0 plays the whole battle, ^1 the last wave alone.
        // The node has to exist on the normal map.
        var battle = Fight.Content.Game.Battles.GetBattleByNodeIdAndMode(node, ExplorationMode.Normal)!;
        return Fight.Plan(BattleType.Exploration, new BattleData { Id = "fight", Waves = [.. battle.Waves![wave..]], Enemies = battle.Enemies, Bosses = battle.Bosses });
    }

    /// <summary>
    /// Raises the event that an effect was added, on this dragon's bus, so that its sign comes up
    /// without anybody casting. Single demands that the parameters give exactly one behaviour.
    /// </summary>
    private static void ShowSign(BattleDragon dragon, DragonBehaviourType type, BattleDragonModel caster)
    {
        var effect = BattleUtil.CreateEffectLogic(
            "sign",
            caster,
            new EffectParameters(AbilityContextType.Dragon, TriggerType.AbilityCast, 9, TrackExpire: true),
            [new DragonBehaviourParameters(type, DragonTargetType.EffectTarget, TriggerType.AbilityCast)],
            []);
        dragon.EventBus.EffectAdded.Invoke(effect.GetBehaviours(filterLocked: false).OfType<DragonBehaviourLogic>().Single());
    }

    /// <summary>
    /// Only shows the loss and strikes nobody, unlike Fight.Strike. Stamina stays as it was, so
    /// enemies can be hit as often as a test needs.
    /// </summary>
    private static void Hit(BattleDragonModel enemy, int loss, DamageType type)
    {
        var actor = (BattleDragon)enemy.DragonInstance!;
        actor.EventBus.DisplayDamage.Invoke(new DamageEvent(loss, 0, loss, false, null, TileColor.Any, type, DamageOrigin.Basic, true), actor.HitPosition);
    }

    /// <summary>
    /// Opens each fight when the caller asks for the next one, with the battle already at rest. The
    /// caller has to leave a fight before going on, as both loops that use this do.
    /// </summary>
    private static IEnumerable<(string LineUp, Fight Fight)> MeetEveryLineUp(Tourist tourist)
    {
        var game = Fight.Content.Game;
        // Turned round before the doubles are dropped, so the last wave of the map with a line-up
        // stands for it. If waves 2 and 9 share one, 9 is shown.
        var waves = game.Exploration.SortedNormalRegionDatas.Concat(game.Exploration.SortedVuzezovidRegionDatas)
            .SelectMany(region => region.Chapters!.SelectMany(static chapter => chapter.Nodes!).Select(node => game.Battles.GetBattleByNodeIdAndMode(node.Id, region.Mode)!))
            .SelectMany(static battle => battle.Waves!.Select((wave, index) => (Battle: battle, LineUp: wave.ConfigurationOverrideId, Index: index)))
            .Where(static wave => !string.IsNullOrEmpty(wave.LineUp)).Reverse().DistinctBy(static wave => wave.LineUp).ToList();
        // Guards the search itself: if the content were read wrongly and hardly any line-up found,
        // the tests would otherwise pass with little examined.
        Assert.InRange(waves.Count, 12, 40);
        foreach (var (battle, lineUp, first) in waves)
        {
            var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, new BattleData { Id = "fight", Waves = [.. battle.Waves!.Skip(first)], Enemies = battle.Enemies, Bosses = battle.Bosses }));
            fight.Rest();
            yield return (lineUp!, fight);
        }
    }

    /// <summary>
    /// The words are measured once and the heads anew at each look. It is enough that at one moment
    /// no head is hidden by more than a fifth; after twelve looks, three seconds, the test fails
    /// and names the dragon.
    /// </summary>
    private static void AssertHidesLittle(Tourist tourist, Fight fight, RectTransform words)
    {
        // A dragon may stretch its neck just then.
        var place = StageSpace.ToStage(words, words.Rect);
        for (var look = 0; fight.View.Ui.Enemies.Plates.FirstOrDefault(plate => GetHidden(plate.Dragon.Head) > 0.2f)?.Dragon is { } hidden; look++)
        {
            Assert.True(look < 12, $"The words at {place} lie on the head of {hidden.Model.DragonId} at {hidden.Head}.");
            tourist.Pass(0.25f);
        }

        float GetHidden(Rect head)
        {
            // Raised to zero where there is a gap, so that words clear of the head in both
            // directions don't count as an overlap.
            var shared = Vector2.Max(default, Vector2.Min(place.Max, head.Max) - Vector2.Max(place.Min, head.Min));
            return shared.X * shared.Y / (head.Width * head.Height);
        }
    }

    /// <returns>The numbers that can't be read, from now on.</returns>
    private static HashSet<string> WatchNumbers(Tourist tourist, float mayShare = 20)
    {
        // Handed out empty and filled after each later frame, so the caller must read it only
        // after time has passed. As a set it names a pair once, however many frames it lasts. Look
        // takes the place of any earlier AfterFrame.
        var findings = new HashSet<string>();
        tourist.Stage.AfterFrame = Look;
        return findings;

        void Look()
        {
            var numbers = FindNumbers(tourist);
            findings.UnionWith(numbers.Where(static number => number.Place.Min.Y < -StageSpace.Size.Y / 2).Select(static number => $"{number.Text} is cut by the window's edge"));
            // Compares each pair once. Negative values of shared are kept here, since they give
            // the width of the gap that a negative mayShare asks for. Up to 20 of the height may
            // overlap in any case.
            findings.UnionWith(
                from one in numbers.Index()
                from other in numbers.Skip(one.Index + 1)
                let shared = Vector2.Min(one.Item.Place.Max, other.Place.Max) - Vector2.Max(one.Item.Place.Min, other.Place.Min)
                where shared.X > mayShare && shared.Y > 20
                select $"{one.Item.Text} and {other.Text} cover each other");
        }
    }

    /// <summary>Those that haven't begun to fade, with their digits' places on the stage.</summary>
    private static List<(string Text, Rect Place)> FindNumbers(Tourist tourist)
    {
        return [.. tourist.FindAll<AnimatedEffectView>()
            .Where(static view => view is { Sign: not null, Text: { Text.Length: > 0 } text } && text.GetComponent<CanvasGroup>() is { Alpha: >= 1 })
            .Select(static view => (view.Text!.Text, GetPlace(view.Text!)))];

        // Measured from the width of the text and the height of the digits, not from the label's
        // box, which may be larger. A text 120 wide reaches 60 to each side and 29 up and down,
        // before its scale is applied.
        static Rect GetPlace(Label number)
        {
            const float heightOfDigits = 58;
            var half = new Vector2(number.PreferredWidth, heightOfDigits) / 2;
            return Rect.FromCorners(StageSpace.ToStage(number.Transform.TransformPoint(new Vector3(-half, 0))), StageSpace.ToStage(number.Transform.TransformPoint(new Vector3(half, 0))));
        }
    }

    /// <summary>
    /// The caller owns the tourist and has to dispose of it. Pictures are asked for through the
    /// environment variable, which is null if it isn't set. The alpha rules are marked as seen for
    /// each species, so that no explanation comes over a battle that is being measured.
    /// </summary>
    private static Tourist Arrive(string language)
    {
        var tourist = new Tourist("veteran", language, Environment.GetEnvironmentVariable("TOUR_PICTURES"));
        tourist.Arrive();
        Tourist.Player.SetAlphaRulesSeen(Enum.GetNames<DragonSpecies>().ToDictionary(static species => species, static _ => true));

        // No server has heard of these battles.
        ApplicationFacade.GetEventBus<BattleEventBus>().TeamDefeated.Clear();
        return tourist;
    }
}
