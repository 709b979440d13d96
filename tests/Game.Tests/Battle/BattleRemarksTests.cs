/*
 * Fights battles with a simulated player and checks what is said in them: floating remarks, words
 * beside new signs, answers to taps, and pale gems. A test usually sets up a `Fight`, often
 * through `Begin`, then alters health, spirit, countdowns or effects, lets a turn go by, and has
 * `Rest` and `Pass` give the battle and the remarks their time. `_said` keeps the history of
 * remarks, while `ReadSky` gives only those on the screen now. What has been told is remembered in
 * preferences under "Told …": a test sets such an entry to 0 to hear a remark, or calls `NoteTold`
 * to keep it from disturbing.
 */
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Battles;

/// <summary>Whether what a battle says is true, and still is while it can be read.</summary>
public sealed class BattleRemarksTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");
    /// <summary>
    /// Texts in the order in which they were announced, over several fights if a test has them.
    /// Tests clear it where only later remarks count; `[0]` is then the first since, and `[^1]` the
    /// latest.
    /// </summary>
    private readonly List<string> _said = [];

    public BattleRemarksTests()
    {
        _tourist.Arrive();
        // Drops what has subscribed to a defeat by then, so a team that falls during a test
        // doesn't set it off.
        ApplicationFacade.GetEventBus<BattleEventBus>().TeamDefeated.Clear();
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification.Connect(remark => _said.Add(remark.Text));
    }

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Nobody_is_told_that_it_is_his_turn_who_has_let_his_dragons_go_on()
    {
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 60));
        _tourist.Tap("autoplay");
        // Autoplay has to be in the middle of a move before the next two taps. They switch it off
        // and on again within that turn, so by its end the word about being off would be untrue.
        _tourist.Until(() => !fight.Battle.Interactable);
        _tourist.Tap("autoplay");
        _tourist.Tap("autoplay");
        fight.Rest();
        _tourist.Pass(1);

        Assert.True(fight.Battle.AutoPlayEnabled);
        Assert.DoesNotContain(LocalizationManager.GetLocalizedValue("battle_float_auto_off"), _said);
    }

    /// <summary>Its colours have endings, and others where they stand alone.</summary>
    [Fact]
    public void Which_colour_beats_which_is_also_told_in_good_German()
    {
        // Counted as told beforehand, the advice on stripes can't take the place of the remark
        // under test.
        BattleRemarks.NoteTold("battle_advice_striped");
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 1)), "forest", "ramfo_mossknoll"));
        fight.Rest();
        // Switched after the battle has begun but before the blow, so the remark has to be put
        // together in the language that holds when it is spoken.
        ApplicationFacade.GetManager<LocalizationLoader>().SetLanguage(Language.German);
        // Multiplied first and divided after, in whole numbers: of 1001 stamina 800 are taken.
        // That is a heavy blow, yet the victim lives on and can be warned.
        fight.Battle.PlayAction(fight.Team[0].ReceiveDamage(new BattleDamageParameters(fight.Team[0].Stamina * 4 / 5, DamageType.Strong, DamageOrigin.Basic, fight.Enemies[0]))!);
        fight.Battle.SkipTurn();
        fight.Rest();
        _tourist.Pass(2);

        Assert.Contains("Deine grünen Drachen leiden unter roten Gegnern!", _said);
    }

    [Fact]
    public void Advice_against_an_enemy_goes_when_that_one_falls()
    {
        BattleRemarks.NoteTold("battle_advice_striped");
        var fight = Begin(Fight.Enemy("foasw_inkripple", 1));
        var (culprit, victim) = (fight.Enemies[0], fight.Team[0]);
        fight.Battle.PlayAction(victim.ReceiveDamage(new BattleDamageParameters(victim.Stamina * 4 / 5, DamageType.Strong, DamageOrigin.Ability, culprit))!);
        fight.Battle.SkipTurn();
        fight.Rest();
        // The remark has to be readable before its culprit falls; otherwise an empty sky at the
        // end would prove nothing.
        _tourist.Until(() => ReadSky().Contains("its ability hurts!", StringComparison.Ordinal));

        fight.Strike(culprit, int.MaxValue);
        _tourist.Pass(1.5f);

        Assert.Empty(ReadSky());
    }

    /// <summary>
    /// The counts are running totals, as `_said` is not cleared between the battles. Blue against
    /// red gives 1, the same pair again adds nothing and leaves 1, and red against green makes it
    /// 2.
    /// </summary>
    [Fact]
    public void Which_colour_beats_which_is_told_again_in_the_next_battle_only_of_other_colours()
    {
        BattleRemarks.NoteTold("battle_advice_striped");
        Assert.Equal(1, CountRemarks("saitu_merrymast", "ramvo_brandywool"));
        Assert.Equal(1, CountRemarks("saitu_merrymast", "ramvo_brandywool"));
        Assert.Equal(2, CountRemarks("kitvo_poppytail", "ramfo_mossknoll"));

        int CountRemarks(string culprit, string victim)
        {
            var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy(culprit, 1)), "forest", victim));
            fight.Rest();
            fight.Battle.PlayAction(fight.Team[0].ReceiveDamage(new BattleDamageParameters(fight.Team[0].Stamina * 4 / 5, DamageType.Strong, DamageOrigin.Basic, fight.Enemies[0]))!);
            fight.Battle.SkipTurn();
            fight.Rest();
            _tourist.Pass(2);
            // The battle has to be left before the next call builds another one.
            fight.Leave();
            return _said.Count(static remark => remark is "Blue enemies hit red dragons hard!" or "Red enemies hit green dragons hard!");
        }
    }

    /// <summary>He also strikes back, which hurts less than gems that do nothing.</summary>
    [Fact]
    public void Ice_is_explained_before_all_else_that_its_bringer_does()
    {
        var fight = Begin(Fight.Enemy("vantu_rainplume", 10, CharacterType.Elite));
        fight.Charge(fight.Enemies[0]);
        // Goes on until some gem is held fast, for at most eight turns.
        for (var turn = 0; turn < 8 && fight.Battle.Board.TileGrid.All(static tile => tile.CanMove); turn++)
        {
            // Cleared before the turn, so that what remains in the end belongs to the turn that
            // brought the ice.
            _said.Clear();
            fight.Battle.SkipTurn();
            fight.Rest();
        }

        // Makes sure that the loop ended because of ice and not because its turns ran out.
        Assert.Contains(fight.Battle.Board.TileGrid, static tile => !tile.CanMove);
        _tourist.Until(() => _said.Count > 0, "a remark");
        Assert.Equal("Ice holds back the gems below. Match beside it!", _said[0]);
    }

    [Fact]
    public void A_board_without_a_move_is_said_to_be_mixed()
    {
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 60));
        // Works on a copy of the list, since the loop replaces the tiles of the grid it reads
        // from.
        foreach (var tile in fight.Battle.Board.TileGrid.ToList())
        {
            // Whatever is alike lies a knight's move apart.
            var (x, y) = (tile.Coordinates.x, tile.Coordinates.y);
            // The colour grows by 1 to the side and by 2 upwards, modulo 5: (0, 0) and (1, 2) both
            // get 0, but within a row or column like gems lie five cells apart. One swap shifts a
            // gem by a single cell and so can't line up three. Uid and coordinates are kept, so
            // the tile remains the same one to the rest of the battle.
            fight.Battle.Board.TileGrid[x, y] = new KelvarDefaultTile(tile.Uid, (x + (2 * y)) % 5) { Coordinates = tile.Coordinates };
        }

        fight.Battle.SkipTurn();
        fight.Rest();

        Assert.Contains("No move left: the gems are mixed anew!", _said);
    }

    [Fact]
    public void The_one_word_for_a_sign_is_kept_for_a_battle_that_goes_on()
    {
        // The preference under which this word is noted as told. Its being 0 at the end means that
        // the word is still to come in a later battle.
        const string sign = "Told battle_sign_stronger";
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 1));
        Give(fight, fight.Team[0], fight.Team[0], DragonBehaviourType.AttackUp);
        fight.Enemies.ForEach(enemy => fight.Strike(enemy, int.MaxValue));
        fight.Battle.SkipTurn();
        // Looks every 0.2 seconds for 4 seconds, because a word that came and went would escape a
        // single look at the end.
        for (var moment = 0; moment < 20; moment++)
        {
            _tourist.Pass(0.2f);
            Assert.DoesNotContain(_tourist.FindAll<Label>(), static label => label.Text == LocalizationManager.GetLocalizedValue("battle_sign_stronger"));
        }

        // Without this the test could also pass in a battle that merely hadn't got round to the
        // word.
        Assert.True(fight.Battle.InstanceData.IsOver);
        Assert.Equal(0, EnginePreferences.GetInt(sign));
    }

    [Fact]
    public void The_word_for_a_sign_goes_with_it_and_comes_again_when_nobody_can_have_read_it_but_not_for_ever()
    {
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 1));
        // Three rounds with the same sign: twice the word is taken back as unread, and its note
        // returns to 0; the third time the note stays, however short the word was.
        foreach (var comesAgain in new[] { true, true, false })
        {
            var effect = Give(fight, fight.Team[0], fight.Team[0], DragonBehaviourType.AttackUp);
            fight.Battle.SkipTurn();
            _tourist.Until(IsSaid);

            // Removed as soon as the word appears, which leaves nobody the time to read it.
            fight.Battle.PlayAction(fight.Team[0].RemoveEffect(effect)!);
            _tourist.Pass(0.6f);
            Assert.False(IsSaid());
            Assert.Equal(comesAgain, EnginePreferences.GetInt("Told battle_sign_stronger") == 0);
            // Lets the full time of a word go by, so the next round can't mistake an old word for
            // its own.
            _tourist.Pass(BattleEffectIconsContainer.SecondsOfWord);
        }

        bool IsSaid() => _tourist.FindAll<Label>().Exists(static label => label.Text == LocalizationManager.GetLocalizedValue("battle_sign_stronger"));
    }

    [Fact]
    public void The_word_for_a_sign_that_counts_against_one_colour_names_it()
    {
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 1));
        // The effect names a class of dragons, but the player has to read the colour that belongs
        // to it.
        Give(fight, fight.Team[0], fight.Team[0], DragonBehaviourType.DefenseUpVsSavage);
        fight.Battle.SkipTurn();
        _tourist.Until(() => _tourist.FindAll<Label>().Exists(static label => label.Text == "Protected from red"));
    }

    [Fact]
    public void An_enemy_is_said_to_use_its_ability_soon_when_that_is_near()
    {
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 1, CharacterType.Elite));
        foreach (var enemy in fight.Enemies)
        {
            // A high countdown and spirit drained by its full measure put the ability far off, so
            // that the turns below can bring it near.
            enemy.CurrentAttackCountdown = 9;
            enemy.ReceiveSpirit(new ManaTrailData(enemy), -enemy.SpiritMax, 0);
        }

        // Reset only after `Begin`, whose own turns may have given the warning already.
        EnginePreferences.Set("Told battle_advice_charged", 0);
        _said.Clear();
        var moves = new List<int>();
        for (var turn = 0; turn < 6 && !_said.Exists(static remark => remark.EndsWith("will soon use its ability!", StringComparison.Ordinal)); turn++)
        {
            fight.Battle.SkipTurn();
            fight.Rest();
            _tourist.Pass(1);
            // Takes the least number among the enemies, as the warning concerns whoever acts
            // soonest.
            moves.Add(fight.Enemies.Min(static enemy => enemy.ForeseeTurn().Moves));
        }

        // The first number shows that the ability was out of reach at the start, the last that it
        // is one to three moves away when the loop stops.
        Assert.True(moves[0] > 3);
        Assert.InRange(moves[^1], 1, 3);
    }

    [Fact]
    public void That_hits_hasten_an_ability_is_told_before_they_do()
    {
        // Set before `Begin`, because the remark is expected during the turns that `Begin` itself
        // lets pass. The fight is not needed afterwards.
        EnginePreferences.Set("Told battle_float_charged_by_hits", 0);
        Begin(Fight.Enemy("kitvo_poppytail", 60, CharacterType.Elite));
        Assert.Contains("Hits charge enemies' abilities, too!", _said);
    }

    [Fact]
    public void The_number_of_an_enemy_falls_as_soon_as_a_hit_has_charged_him()
    {
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 60, CharacterType.Elite));
        var (enemy, plate) = (fight.Enemies[0], fight.View.Ui.Enemies.Plates[0]);
        enemy.CurrentAttackCountdown = 9;
        enemy.ReceiveSpirit(new ManaTrailData(enemy), -enemy.SpiritMax, 0);
        fight.Battle.SkipTurn();
        fight.Rest();
        var before = plate.Turn;

        enemy.ReceiveSpirit(new ManaTrailData(enemy), enemy.SpiritMax / 2, 0);
        // The spirit is changed directly here, so the event that tells the plate is raised by
        // hand. No turn passes between the two readings.
        enemy.DragonInstance!.EventBus.SpiritChanged.Invoke(enemy.SpiritMax / 2);
        // The number has to drop by at least 2, and at once: from 8 it may become anything from 1
        // to 6.
        Assert.InRange(plate.Turn.Moves, 1, before.Moves - 2);
    }

    /// <summary>Whoever taps an enemy hears first what that one does to him, and where his ability goes.</summary>
    [Theory]
    [InlineData(DragonBehaviourType.CounterAttack, "Will strike back")]
    [InlineData(DragonBehaviourType.Taunt, "The wild Brinebell draws all attacks to itself.")]
    [InlineData(null, "Abilities hit every colour equally hard!")]
    public void Who_aims_an_ability_by_colour_is_corrected_unless_the_tap_has_a_weightier_answer(DragonBehaviourType? danger, string answer)
    {
        var fight = Begin(Fight.Enemy("ramfo_mossknoll", 60), Fight.Enemy("foatu_brinebell", 60));
        // The enemy that the first dragon's gems beat: just the one that a player who thinks in
        // colours would aim at. `First` fails loudly if the wave holds none.
        var weak = fight.Enemies.First(fight.Team[0].IsStrongAgainstDragon);
        if (danger == DragonBehaviourType.Taunt)
        {
            // The other enemy draws the attacks, so the tap on the weak one has to be answered
            // with the decoy's name.
            var decoy = fight.Enemies.First(static enemy => enemy.DragonId == "foatu_brinebell");
            Give(fight, decoy, decoy, DragonBehaviourType.Taunt);
        }
        else if (danger is { } sign)
        {
            ((BattleDragon)weak.DragonInstance!).Signs = [sign];
        }

        // The ability has to be ready, since the correction is about aiming one.
        fight.Charge(fight.Team[0]);
        _tourist.Pass(4);
        _tourist.TapAt(StageSpace.ToStage(((BattleDragon)weak.DragonInstance!).HitPosition));
        _tourist.Pass(0.5f);

        // Whatever the answer is, the tap still has to choose its target.
        Assert.Equal(weak, fight.Battle.BattleSystem.FocusedDragon);
        Assert.Contains(_tourist.FindAll<Label>(), label => label.Text == answer);
        // The lesson on colours comes only where there is no danger to tell of; with one, it has
        // to stay unsaid altogether.
        Assert.Equal(danger is null, _said.Contains("Abilities hit every colour equally hard!"));
    }

    [Theory]
    [InlineData(TileType.Row, TileType.Column)]
    [InlineData(TileType.Bomb, TileType.Bomb)]
    public void A_special_gem_isnt_explained_to_who_has_used_one_of_its_kind(TileType used, TileType left)
    {
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 60));
        var cell = fight.MakeSpecial(3, 2, used);
        // A swap of a cell with itself sets off the gem where it lies.
        fight.Move(new TileSwap(cell, cell));
        fight.Rest();
        _said.Clear();

        // Row and column count as one kind, so having used the one has to silence the explanation
        // of the other.
        fight.MakeSpecial(6, 4, left);
        for (var turn = 0; turn < 6; turn++)
        {
            fight.Battle.SkipTurn();
            fight.Rest();
            // Six turns with 4 seconds each leave ample room for an explanation, so its absence
            // isn't for want of time.
            _tourist.Pass(4);
        }

        Assert.DoesNotContain(_said, static remark => remark.StartsWith("Tap the ", StringComparison.Ordinal));
    }

    [Fact]
    public void A_warning_that_a_hasty_player_leaves_unread_comes_again_but_not_after_every_move_nor_for_ever()
    {
        EnginePreferences.Set("Told battle_advice_charged", 0);
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([5], null, Fight.Enemy("belwi_brassabelle", 60, CharacterType.Elite)), "forest", "ramvo_brandywool", "saitu_merrymast"));
        fight.Rest();
        var warnings = new List<int>();
        for (var move = 0; move < 18; move++)
        {
            // They are always about to act, and never do.
            foreach (var enemy in fight.Enemies)
            {
                enemy.CurrentAttackCountdown = 3;
                // Spirit and countdown are restored before each move, so the reason for the
                // warning holds throughout.
                enemy.ReceiveSpirit(new ManaTrailData(enemy), enemy.SpiritMax, 0);
            }

            _said.Clear();
            fight.Battle.ExecuteSwap(fight.FindPoorestMove());
            fight.Rest();
            // So short a pause is what makes the player hasty: the next move comes before the
            // remark can have been read.
            _tourist.Pass(0.1f);
            if (_said.Exists(static remark => remark.EndsWith("will soon use its ability!", StringComparison.Ordinal)))
            {
                warnings.Add(move);
            }
        }

        // Three in 18 moves: more than one because the first went unread, but far from one a move.
        Assert.Equal(3, warnings.Count);
    }

    [Fact]
    public void The_stripes_on_a_bar_are_explained_where_a_dragon_may_fall_and_not_while_all_lose_a_little()
    {
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 20), Fight.Enemy("kitvo_poppytail", 20));
        // `Begin` may have explained the stripes already, so the note is taken back only now.
        EnginePreferences.Set("Told battle_advice_striped", 0);
        _said.Clear();
        AwaitBlows();
        _tourist.Pass(1);
        // Stripes are there on the whole team, and still nothing is said, as a small loss is no
        // reason.
        Assert.All(fight.Team, static dragon => Assert.NotEqual(0, dragon.GetHealthAtStake()));
        Assert.DoesNotContain(_said, IsAboutStripes);

        var weakest = fight.Team[1];
        // One less than its stamina, so the dragon stands with almost nothing left and the same
        // blows now threaten its life.
        fight.Strike(weakest, weakest.Stamina - 1);
        AwaitBlows();
        _tourist.Until(() => _said.Exists(IsAboutStripes));
        // Only the weakened one may be in danger; otherwise the colour in the remark could belong
        // to another.
        Assert.Equal([weakest], fight.Team.Where(static dragon => dragon.IsThreatened()));
        Assert.Contains($" {LocalizationUtils.GetColorName(weakest.Class)} dragon", _said.Find(IsAboutStripes), StringComparison.Ordinal);

        // Puts the enemies on the same countdown of 2 and lets one turn pass, so their blows draw
        // near together and show as health at stake.
        void AwaitBlows()
        {
            fight.Enemies.ForEach(static enemy => enemy.CurrentAttackCountdown = 2);
            fight.Battle.SkipTurn();
            fight.Rest();
        }

        static bool IsAboutStripes(string remark) => remark.StartsWith("Red stripes in the bar: ", StringComparison.Ordinal);
    }

    [Fact]
    public void Who_throws_damage_back_is_named_after_the_first_time_and_no_second_time()
    {
        BattleRemarks.NoteTold("battle_advice_striped");
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 60));
        Give(fight, fight.Enemies[0], fight.Enemies[0], DragonBehaviourType.Retaliation);
        for (var turn = 0; turn < 5; turn++)
        {
            // Keeps the enemies from striking, so that what hurts the team is the damage thrown
            // back.
            fight.Enemies.ForEach(static enemy => enemy.CurrentAttackCountdown = 9);
            fight.Strike(fight.Enemies[0], 100);
            fight.Battle.SkipTurn();
            fight.Rest();
            _tourist.Pass(4);
        }

        // `Assert.Single` fails on a second remark and returns the only one, whose ending is then
        // checked.
        Assert.EndsWith("throws damage back. Hit the others!", Assert.Single(_said, static remark => remark.Contains("throws damage back", StringComparison.Ordinal)));
    }

    /// <summary>He didn't aim, and so nobody has told him before.</summary>
    [Fact]
    public void Who_has_cast_at_the_colour_that_his_gems_beat_is_told_that_abilities_mind_no_colours()
    {
        var fight = Begin(Fight.Enemy("ramfo_mossknoll", 60));
        fight.Charge(fight.Team[0]);
        // Shows that charging alone says nothing; the remark has to come from the cast.
        Assert.DoesNotContain("Abilities hit every colour equally hard!", _said);
        _tourist.Tap("slot0/card");
        // The remark may wait until there is room for it, so several uneventful moves follow.
        GoOn(fight, moves: 6);

        Assert.Single(_said, static remark => remark == "Abilities hit every colour equally hard!");
    }

    [Fact]
    public void A_beginner_whose_first_dragon_falls_is_told_soon_that_its_gems_hit_as_before()
    {
        // The first region makes the player a beginner. It is set before the battle starts.
        ApplicationFacade.GetModel<ExplorationModelV2>().SetCurrentExplorationState(new ExplorationState { ExplorationModeStates = [new() { CurrentRegionNumber = 1 }] });
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 60));
        fight.Strike(fight.Team[0], int.MaxValue);
        // Two moves only, since "soon" is part of what is tested.
        GoOn(fight, moves: 2);

        Assert.Single(_said, static remark => remark.EndsWith("gems hit as before!", StringComparison.Ordinal));
    }

    [Fact]
    public void Whoever_holds_a_gem_for_the_first_time_is_told_what_the_lights_are()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        for (var column = 0; column < BattleSystem.GridWidth; column++)
        {
            // A touch of a full second counts as holding. It is repeated in each column, so the
            // single remark below also shows that later holds add none.
            _tourist.TapAt(StageSpace.ToStage(fight.View.Grid.GetTilePosition(new CellCoord(column, 2))), seconds: 1);
            _tourist.Pass(4);
        }

        Assert.Single(_said, static remark => remark == "Hold a gem to see whom it will hit.");
    }

    [Theory]
    [InlineData(TutorialOverallState.Done, 1)]
    [InlineData(TutorialOverallState.Started, 0)]
    public void The_sack_with_a_number_is_explained_once_when_the_first_loot_lands_in_it_but_not_in_lessons_that_have_none(TutorialOverallState lessons, int times)
    {
        // Decides whether the lessons are still going on, and has to be known before the battle
        // begins.
        ApplicationFacade.GetModel<TutorialsModel>().UpdateTutorialStates([new() { TutorialId = TutorialsModel.BasicTutorialId, CurrentStepId = "TapFishery", OverallState = lessons }]);
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 1));
        EnginePreferences.Set("Told battle_advice_loot", 0);
        LootItem fish = new() { ResourcePair = new() { Type = ResourceType.Fish, Amount = 5 } };
        // One list of loot for each of the two enemies that fall, so that a second landing could
        // wrongly explain the sack again.
        fight.Battle.Model.SetRandomLoot([new DragonLootList { Loots = [fish] }, new DragonLootList { Loots = [fish] }]);
        // The copy keeps the loop to the same two enemies, whatever the blows do to the list.
        foreach (var enemy in fight.Enemies.Take(2).ToList())
        {
            fight.Strike(enemy, int.MaxValue);
            fight.Battle.SkipTurn();
            fight.Rest();
            _tourist.Pass(4);
        }

        Assert.Equal(times, _said.Count(static remark => remark == "Win, and the loot bag is yours!"));
    }

    [Fact]
    public void Damage_that_is_thrown_back_does_not_look_as_if_its_colour_beat_everybody()
    {
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 60));
        var (received, shown) = (new List<DamageType>(), new List<DamageType>());
        // Listens to both events on the whole team: what a dragon receives and what is shown of it
        // may differ in kind.
        foreach (var bus in fight.Team.Select(static dragon => dragon.DragonInstance!.EventBus))
        {
            bus.DamageReceived.Connect((damage, _) => received.Add(damage.Type));
            bus.DisplayDamage.Connect((damage, _) => shown.Add(damage.Type));
        }

        Give(fight, fight.Enemies[0], fight.Enemies[0], DragonBehaviourType.Retaliation);
        fight.Strike(fight.Enemies[0], 100, DamageType.Critical);
        fight.Rest();

        // The one critical hit comes back to both dragons of the team and keeps its kind in the
        // reckoning, but is shown as a plain hit.
        Assert.Equal([DamageType.Critical, DamageType.Critical], received);
        Assert.Equal([DamageType.Basic, DamageType.Basic], shown);
    }

    [Theory]
    [InlineData(BattleType.Exploration, "ramvo_brandywool", "Your Brandywool rests", "Beat the wild Brandywool first")]
    [InlineData(BattleType.Exploration, "kitvo_poppytail", "Brandywool rests", "Beat the wild Poppytail first")]
    [InlineData(BattleType.PvP, "kitvo_poppytail", "Brandywool rests", "Beat their Poppytail first")]
    public void Nobody_takes_an_enemy_for_a_dragon_of_his_own(BattleType type, string enemy, string ofOwn, string ofEnemy)
    {
        var waves = Fight.Waves([5], null, Fight.Enemy(enemy, 60));
        // Filled for the other type of battle too, so that one plan serves all three cases.
        waves.PvpEnemies = [new BattlePvpEnemy { DragonId = enemy, Level = 20, AbilityLevel = 1 }];
        var fight = new Fight(_tourist, Fight.Plan(type, waves, "forest", "ramvo_brandywool"));
        // "Your" is added only where both sides have a dragon of the same name; an enemy is marked
        // as wild or theirs in any case.
        Assert.StartsWith(ofOwn, Tell(fight.Team[0], "battle_float_worn_out"), StringComparison.Ordinal);
        Assert.StartsWith(ofEnemy, Tell(fight.Enemies[0], "battle_blow_ability"), StringComparison.Ordinal);

        // Only the beginning of the sentence is checked, so the last two arguments are the same
        // for both dragons.
        static string Tell(BattleDragonModel dragon, string key) =>
            BattleRemarks.TellOf(dragon, LocalizationManager.GetLocalizedValue(key), LocalizationUtils.GetDragonName(dragon.DragonId), "", "red");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_where_a_stronger_gem_is_strong_is_the_player_asked_to_match_it(bool isWeak)
    {
        // Warnings about charged enemies and stripes would compete with the request to match the
        // gem.
        BattleRemarks.NoteTold("battle_advice_charged");
        BattleRemarks.NoteTold("battle_advice_striped");
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([5], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", "belfo_mosschime", "ramvo_brandywool", "saitu_merrymast"));
        fight.Rest();
        // Two colours that occur in this battle and are both weak, or both not, as the case
        // demands.
        var colors = Enum.GetValues<TileColor>().Where(color => fight.Battle.GetValidTiles().Contains((int)color) && fight.Battle.BattleSystem.AreGemsWeak(color) == isWeak).Take(2).ToList();
        foreach (var tile in fight.Battle.Board.TileGrid.ToList())
        {
            var (x, y) = (tile.Coordinates.x, tile.Coordinates.y);
            // A chequerboard of these two: (0, 0) gets the first, (1, 0) the second. No neighbours
            // match, and whichever gem the ability makes stronger has the wanted strength.
            fight.Battle.Board.TileGrid[x, y] = new KelvarDefaultTile(tile.Uid, (int)colors[(x + y) % 2]) { Coordinates = tile.Coordinates };
        }

        // The tiles were exchanged behind the view's back, so it has to be told to show the board
        // anew.
        fight.Battle.OutputEventBus.ForceGridState.Invoke(fight.Battle.Board);
        fight.Charge(fight.Team[0]);
        // A refused cast would make no stronger gem, and the case that expects silence would then
        // pass for nothing.
        Assert.True(fight.Battle.AbilityCast(fight.Team[0]));
        fight.Rest();
        _tourist.Pass(4);

        Assert.Equal(!isWeak, _said.Contains("Match the ×3 gem soon: it hits threefold!"));
    }

    [Fact]
    public void Nobody_is_asked_to_charge_a_dragon_that_can_only_help_others_and_stands_alone()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 1)), "forest", "tilfo_gardengable"));
        fight.Rest();
        _tourist.Tap("slot0/card");
        _tourist.Pass(0.3f);
        // An exact comparison: a second notification would add "|" and its own text, so this
        // answer has to be the only one.
        Assert.Equal("It only helps others, and nobody else stands.", ReadSky());
    }

    [Fact]
    public void Whoever_draws_all_attacks_is_named_and_pointed_out_when_another_is_chosen_and_nobody_is_asked_to_choose()
    {
        var fight = Begin(Fight.Enemy("foatu_brinebell", 1), Fight.Enemy("kitvo_poppytail", 1));
        var (decoy, other) = (fight.Enemies.Find(static enemy => enemy.DragonId == "foatu_brinebell")!, fight.Enemies.Find(static enemy => enemy.DragonId == "kitvo_poppytail")!);
        var timesPointedOut = 0;
        decoy.DragonInstance!.EventBus.PointedOut.Connect(() => timesPointedOut++);
        Give(fight, decoy, decoy, DragonBehaviourType.Taunt);
        // With abilities ready the player would normally be asked to choose a target, which is the
        // remark that must not come while one enemy draws the attacks.
        fight.Team.ForEach(fight.Charge);
        for (var turn = 0; turn < 6; turn++)
        {
            fight.Battle.SkipTurn();
            fight.Rest();
            _tourist.Pass(1);
        }

        Assert.DoesNotContain(LocalizationManager.GetLocalizedValue("battle_advice_drawn"), _said);
        // Even when the advice is raised directly it has to be held back, as shifting the aim is
        // no use now.
        fight.Battle.EventBus.ShowNotification.Invoke(AimAdvice.OthersInTheWay);
        Assert.DoesNotContain(LocalizationManager.GetLocalizedValue(AimAdvice.OthersInTheWay), _said);

        // The turns before may have pointed the decoy out already; only the tap is to be counted.
        timesPointedOut = 0;
        _tourist.TapAt(StageSpace.ToStage(((BattleDragon)other.DragonInstance!).HitPosition));
        _tourist.Pass(0.3f);
        Assert.Equal(("The wild Brinebell draws all attacks to itself.", 1), (ReadSky(), timesPointedOut));
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void A_card_tells_how_to_aim_its_ability_where_there_is_a_choice(int enemies, bool isTold)
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([enemies], null, Fight.Enemy("kitvo_poppytail", 20)), "forest", "ramvo_brandywool"));
        fight.Rest();
        BattleDragonTooltip.Show((BattleDragon)fight.Team[0].DragonInstance!);

        // With one enemy there is nothing to choose, so the card has to leave the sentence out;
        // from two on it has to be there.
        Assert.Equal(isTold, _tourist.FindAll<Label>().Exists(static label => label.Text.Contains(LocalizationManager.GetLocalizedValue("battle_preview_choose_target"), StringComparison.Ordinal)));
    }

    [Theory]
    [InlineData(DragonBehaviourType.SpiritBlock, false, "Its ability can't charge for 3 more moves.")]
    [InlineData(DragonBehaviourType.Lockdown, true, "Its ability is blocked for 3 more moves.")]
    public void A_tapped_card_says_what_keeps_its_dragon_from_its_ability_also_while_that_is_on_its_way(DragonBehaviourType hindrance, bool isCharged, string answer)
    {
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 60));
        if (isCharged)
        {
            fight.Charge(fight.Team[0]);
        }

        // Cast by an enemy, as a hindrance would be. Its length of 3 comes from `Give` and returns
        // in the answer.
        Give(fight, fight.Team[0], fight.Enemies[0], hindrance);
        // Tapped before `Rest`, while the effect is still being played, so the answer can't rely
        // on a sign that is already shown.
        _tourist.Tap("slot0/card");
        fight.Rest();
        _tourist.Pass(0.3f);

        Assert.Equal(answer, _said[^1]);
    }

    [Fact]
    public void Who_taps_a_fallen_dragon_during_a_turn_is_answered_at_once()
    {
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 60));
        fight.Strike(fight.Team[0], int.MaxValue);
        fight.Rest();
        _tourist.Pass(1);
        // Starts a turn and deliberately doesn't wait for its end.
        fight.Battle.ExecuteSwap(fight.FindMove());
        _tourist.Pass(0.3f);

        _tourist.Tap("slot0/card");

        // Proves that the turn was still going on when the answer came.
        Assert.False(fight.Battle.Interactable);
        Assert.Equal("It needs a rest, but its gems hit as before.", _said[^1]);
    }

    [Theory]
    [InlineData(true, 1, "Stronger attacks")]
    [InlineData(true, 2, "Team: Stronger attacks")]
    [InlineData(false, 1, "Enemy: Stronger attacks")]
    [InlineData(false, 5, "Enemies: Stronger attacks")]
    public void The_words_beside_a_new_sign_say_whom_they_mean_unless_they_stand_over_one_card(bool isPlayers, int wearers, string words)
    {
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 60));
        // Taken back after `Begin`, so that the word counts as new. The effects are then given
        // without a pause, which lets one phrase speak for all wearers.
        EnginePreferences.Set("Told battle_sign_stronger", 0);
        (isPlayers ? fight.Team : fight.Enemies).Take(wearers).ToList().ForEach(dragon => Give(fight, dragon, dragon, DragonBehaviourType.AttackUp));
        fight.Rest();

        _tourist.Until(() => _tourist.FindAll<Label>().Exists(label => label.Text == words));
    }

    [Fact]
    public void Words_rather_hide_something_than_leave_the_screen()
    {
        Begin(Fight.Enemy("kitvo_poppytail", 60));
        // The middle of the stage is 0, so the left edge lies at minus half the width.
        var edge = -StageSpace.Size.X / 2;
        var sight = new ClearSight();
        // The words reach from the edge to edge + 700 and so cover the last 100 of this area.
        // Moving them 100 to the left would free it but push them off the screen, so they have to
        // overlap in spite of the weight.
        sight.KeepFree(new Rect(new Vector2(edge + 600, 0), new Vector2(100, 800)), weight: 50);

        var place = sight.FindPlace(new Rect(new Vector2(edge, 300), new Vector2(700, 60)), lowest: 100, highest: 700, aside: 156);
        Assert.True(place.Min.X >= edge);
    }

    [Fact]
    public void A_prepared_player_who_has_come_far_has_heard_what_is_told_once()
    {
        // Nothing has been told to this player yet, which makes the change after the restart
        // meaningful.
        Assert.Equal(0, BattleRemarks.CountTold(BattleRemarks.Charged));

        // Restarted without arriving, because the setting has to be in place before the arrival
        // that acts on it.
        _tourist.Restart(arrives: false);
        ConfigurationOverrides.Set(LoginController.LooksAroundKey, true);
        _tourist.Arrive();

        Assert.NotEqual(0, BattleRemarks.CountTold(BattleRemarks.Charged));
    }

    [Fact]
    public void A_duel_without_the_button_keeps_the_news_that_autoplay_is_open()
    {
        AutoplayLock.PromiseNews();
        var fight = new Fight(_tourist, Fight.Plan(BattleType.PvP, new BattleData
        {
            Id = "duel",
            Waves = [new WaveInfo { EnemyCount = 1 }],
            Enemies = [],
            Bosses = [],
            PvpEnemies = [new BattlePvpEnemy { DragonId = "saitu_merrymast", Level = 20, AbilityLevel = 1 }],
        }));
        fight.Rest();
        _tourist.Pass(1);

        // The promise is still due: had the news been given in a duel, where the button is
        // missing, it would be lost.
        Assert.Equal(1, EnginePreferences.GetInt("AutoplayNewsDue"));
    }

    [Fact]
    public void Gems_that_hardly_hurt_are_pale_and_the_first_that_hit_say_why()
    {
        var fight = Begin(Fight.Enemy("kitvo_poppytail", 60));
        for (var move = 0; move < 8; move++)
        {
            // Keeps blows out of these moves, so nothing more urgent crowds out the remark.
            fight.Enemies.ForEach(static enemy => enemy.CurrentAttackCountdown = 9);
            fight.Battle.ExecuteSwap(fight.FindMove());
            fight.Rest();
            _tourist.Pass(4);
        }

        // Eight moves, one explanation. It shows the missing gem as a picture, hence the tag at
        // the end of the prefix.
        Assert.Single(_said, static remark => remark.StartsWith("Your team has no <sprite=", StringComparison.Ordinal));

        fight.Strike(fight.Team[0], int.MaxValue);
        // Columns 0, 2, 4 and 6 get a row gem and 1, 3 and 5 a colour gem, so both sorts are on
        // the board for the check below.
        Enumerable.Range(0, 7).ToList().ForEach(x => fight.MakeSpecial(x, 2, x % 2 == 0 ? TileType.Row : TileType.Color));
        Assert.True(fight.Team[0].Exhausted);
        // The fallen dragon's colour is included, as its gems hit as before and must not turn
        // pale.
        var worn = fight.Team.Select(static dragon => dragon.ElementColor).ToHashSet();
        // Pale are just the plain and colour gems whose colour nobody in the team has. Row gems
        // stay bright whatever their colour.
        Assert.All(fight.Battle.Board.TileGrid, tile =>
            Assert.Equal((TileType)tile.SpecialTypeIndex is TileType.Base or TileType.Color && !worn.Contains((TileColor)tile.TypeIndex), IsPale(fight, tile)));
    }

    /// <summary>The rules of such a battle ask for them, whoever is in the team.</summary>
    [Fact]
    public void Gems_that_stun_a_great_dragon_are_neither_pale_nor_said_to_be()
    {
        // Marks the rules as seen for each species, so that no popup halts the battle.
        Tourist.Player.SetAlphaRulesSeen(Enum.GetNames<DragonSpecies>().ToDictionary(static species => species, static _ => true));
        var plan = Fight.Plan(BattleType.Alpha, Fight.Waves([1], Fight.Enemy("spcl_fr_1", 12, CharacterType.Alpha)), "forest", "ramvo_brandywool", "saitu_merrymast", "vansw_nightvane", "ramwi_butterhoof");
        plan.SetupInfo.AlphaHp = 900_000;
        var fight = new Fight(_tourist, plan);
        fight.Rest();
        Assert.DoesNotContain(fight.Battle.Board.TileGrid, tile => IsPale(fight, tile));

        var green = fight.Battle.Board.TileGrid.First(static tile => tile.TypeIndex == (int)TileColor.Green).Coordinates;
        // The green gem is turned into a colour gem and swapped with its own cell, which sets it
        // off on the spot. The assertion makes sure that the move was accepted.
        Assert.True(fight.Battle.ExecuteSwap(new TileSwap(green, fight.MakeSpecial(green.x, green.y, TileType.Color))));
        for (var turn = 0; turn < 3; turn++)
        {
            fight.Rest();
            _tourist.Pass(4);
            fight.Battle.SkipTurn();
        }

        Assert.DoesNotContain(_said, static remark => remark.StartsWith("Nobody in your team has", StringComparison.Ordinal));
    }

    /// <summary>
    /// The view is looked up by the tile's Uid, and one child picture with the pale material is
    /// enough. A picture without a material counts as not pale.
    /// </summary>
    private static bool IsPale(Fight fight, BaseTile tile) =>
        fight.View.Grid.TileViews[tile.Uid].GetComponentsInChildren<Picture>().Exists(static picture => picture.Material?.Name == "PaleGem");

    /// <summary>After the first moves, when there is room for what nobody has asked for, and with enemies over all columns, about which there is nothing to say.</summary>
    private void GoOn(Fight fight, int moves)
    {
        for (var move = 0; move < moves; move++)
        {
            // Renewed before each move, so that no enemy gets to strike however many moves are
            // asked for.
            fight.Enemies.ForEach(static enemy => enemy.CurrentAttackCountdown = 9);
            fight.Battle.ExecuteSwap(fight.FindPoorestMove());
            fight.Rest();
            _tourist.Pass(3);
        }
    }

    /// <summary>
    /// Sets a red and a blue dragon against one wave of five, lets three turns go by and returns at
    /// rest. Remarks of those turns are already in `_said` and may be noted as told, so a test that
    /// waits for one of them has to reset the note afterwards, or before if it is to be heard here.
    /// </summary>
    private Fight Begin(params BattleEnemy[] enemies)
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([5], null, enemies), "forest", "ramvo_brandywool", "saitu_merrymast"));
        for (var move = 0; move < 3; move++)
        {
            fight.Rest();
            fight.Battle.SkipTurn();
        }

        fight.Rest();
        _tourist.Pass(1);
        return fight;
    }

    /// <summary>
    /// Puts an effect on a dragon through the battle's own play of actions, so signs and words
    /// follow as in a real cast. The effect is built with a length of 3 and returned, because its
    /// removal needs the same object.
    /// </summary>
    private static EffectLogic Give(Fight fight, BattleDragonModel dragon, BattleDragonModel caster, DragonBehaviourType type)
    {
        var effect = BattleUtil.CreateEffectLogic(
            type.ToString(),
            caster,
            new EffectParameters(AbilityContextType.Dragon, TriggerType.AbilityCast, 3, TrackExpire: true),
            [new DragonBehaviourParameters(type, DragonTargetType.EffectTarget, TriggerType.AbilityCast)],
            []);
        fight.Battle.PlayAction(dragon.GainEffect(effect, out _)!);
        return effect;
    }

    /// <summary>
    /// Joins the notifications on the screen with "|" and gives an empty string if there are none.
    /// Unlike `_said`, it forgets a remark once that is gone.
    /// </summary>
    private string ReadSky() => string.Join('|', _tourist.FindAll<FloatingNotification>().Select(static remark => remark.GetComponentInChildren<Label>()!.Text));
}
