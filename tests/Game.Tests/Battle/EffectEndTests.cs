/*
 * Plays short planned battles on the real screen and checks what is drawn when an effect ends,
 * counts down or holds a share of health. Tests build a battle with Begin, act through Cast or
 * CastEnemys, then read labels and plate widths through the one shared tourist. The tourist must
 * have arrived before Begin, because a Fight takes its models and managers from the running game.
 * Rest waits until all has been shown; Until catches a state that passes.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Battles;

/// <summary>What a player sees of how long effects last, and why they end.</summary>
public sealed class EffectEndTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public EffectEndTests()
    {
        _tourist.Arrive();
        ApplicationFacade.GetEventBus<BattleEventBus>().TeamDefeated.Clear();
    }

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void An_effect_that_ends_early_or_takes_no_hold_is_seen_to_fall_with_a_word_that_says_why()
    {
        Assert.Equal("battle_loss_cancelled", Play("ramwi_butterhoof", "lamsw_twilantern", CastOwn, CastEnemys));
        Assert.Equal("battle_loss_purged", Play("ramwi_butterhoof", "lamfo_glowfern", CastOwn, CastEnemys));
        Assert.Equal("battle_loss_stolen", Play("ramwi_butterhoof", "kitsw_violetwhirl", CastOwn, CastEnemys));
        Assert.Equal("battle_loss_refused", Play("beltu_hushbell", "lamsw_twilantern", CastOwn, CastEnemys));
        // The order is turned round here: the enemy puts its effect on the team first, and the
        // team's own card then takes it off.
        Assert.Equal("battle_loss_cleansed", Play("kittu_skyribbon", "lamsw_twilantern", CastEnemys, CastOwn));
        // The blow is twice what stamina and shield hold together, so neither can absorb it: with
        // 100 and 20 it is 240.
        Assert.Equal("battle_loss_helper", Play("skytu_bobbin", "lamsw_twilantern", CastOwn, static fight => fight.Strike(fight.Team[0], 2 * (fight.Team[0].Stamina + fight.Team[0].Shield))));
    }

    [Fact]
    public void Gems_that_hit_harder_for_a_while_count_the_moves_that_are_left()
    {
        var fight = Begin("belfo_mosschime", "lamsw_twilantern");
        CastOwn(fight);
        fight.Rest();
        Assert.All(ReadMoves(), static moves => Assert.Equal("3", moves));

        fight.Battle.SkipTurn();
        fight.Rest();

        Assert.All(ReadMoves(), static moves => Assert.Equal("2", moves));

        List<string> ReadMoves()
        {
            var marks = _tourist.FindAll("PowerMark/moves");
            // Assert.All passes on an empty list, so without this check missing marks would go
            // unnoticed.
            Assert.NotEmpty(marks);
            return marks.ConvertAll(static moves => moves.GetComponent<Label>()!.Text);
        }
    }

    [Fact]
    public void Nothing_else_takes_of_what_a_fire_will_burn()
    {
        var fight = Begin("foasw_inkripple", "lamsw_twilantern");
        CastOwn(fight);
        fight.Rest();
        // The reference width is taken before any damage, so that later frames are compared with
        // the untouched stripes.
        var stripes = GetStripes();
        var widths = new List<float>();
        fight.Strike(fight.Enemies[0], fight.Enemies[0].Stamina / 5);
        WatchStripes();
        Cast(fight, 1);
        // WatchStripes stops at the first look that finds rest. Waiting for unrest first keeps it
        // from ending before the ability has begun.
        _tourist.Until(() => !fight.Battle.IsAtRest);
        WatchStripes();
        Assert.All(widths, width => Assert.Equal(stripes, width, 0.01f));

        // A quick player moves on while the ability is still in the air.
        fight.Charge(fight.Team[1]);
        // Drops the widths of the first part, so that the looser range below judges the hurried
        // turn alone.
        widths.Clear();
        Cast(fight, 1);
        fight.Battle.SkipTurn();
        WatchStripes();
        // With stripes of 0.2, widths from 0.12 to 0.21 pass.
        Assert.All(widths, width => Assert.InRange(width, stripes * 0.6f, stripes + 0.01f));

        void WatchStripes() => _tourist.Until(() =>
        {
            // The width is noted before rest is checked, so the last frame is measured too and the
            // list is not empty.
            widths.Add(GetStripes());
            return fight.Battle.IsAtRest;
        });

        float GetStripes() => _tourist.FindAll("plates/healthDoomed").Single().Transform is var part ? part.AnchorMax.X - part.AnchorMin.X : 0;
    }

    /// <returns>What is said after the second deed. After the first, nothing is.</returns>
    private string Play(string own, string enemys, Action<Fight> first, Action<Fight> second)
    {
        var fight = Begin(own, enemys);
        first(fight);
        fight.Rest();
        // A word already on screen would be mistaken for the result of the second deed.
        Assert.Null(FindWord());

        second(fight);
        _tourist.Until(() => _tourist.FindAll("VfxLostSign").Count > 0, $"a sign that falls, with {own} and {enemys}");
        _tourist.Until(() => FindWord() is not null, "the reason");
        var word = FindWord()!;
        // The word is read before this, as leaving tears the battle down. Leaving also lets one
        // test play several battles in a row.
        fight.Leave();
        return word;
    }

    /// <summary>
    /// Puts the named kind in slot 0 with two fixed companions behind it, against a single wave of
    /// one level 20 enemy.
    /// </summary>
    private Fight Begin(string own, string enemys)
    {
        var enemy = Fight.Enemy(enemys, 20, CharacterType.BossHard);
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, enemy), "forest", own, "belvo_clangor", "kitwi_marigust"));
        fight.Rest();
        return fight;
    }

    private void CastOwn(Fight fight) => Cast(fight, 0);

    private void Cast(Fight fight, int slot)
    {
        fight.Charge(fight.Team[slot]);
        _tourist.Tap($"slot{slot}/card");
    }

    /// <summary>Whoever has just been charged lets a turn pass.</summary>
    private static void CastEnemys(Fight fight)
    {
        fight.Charge(fight.Enemies[0]);
        // Raised to 9 so that the two skipped turns do not run the countdown out.
        fight.Enemies[0].CurrentAttackCountdown = 9;
        fight.Battle.SkipTurn();
        fight.Rest();
        // No rest follows, so that the caller can still watch what this turn sets off.
        fight.Battle.SkipTurn();
    }

    /// <summary>
    /// Gives the key, not the translated text, of the first listed reason that some label shows, or
    /// null when none does.
    /// </summary>
    private string? FindWord()
    {
        string[] words = ["battle_loss_cancelled", "battle_loss_purged", "battle_loss_stolen", "battle_loss_refused", "battle_loss_cleansed", "battle_loss_helper"];
        return Array.Find(words, word => _tourist.FindAll<Label>().Exists(label => label.Text == LocalizationManager.GetLocalizedValue(word)));
    }
}
