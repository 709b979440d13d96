/*
 * Plays staged battles through a Tourist and takes pictures and films of them at chosen moments. A
 * walk builds its battle with Fight.Plan, opens it as a Fight, and then takes turns between
 * causing something (a charge, a tap, a strike, a move) and letting time pass until the picture is
 * due. The names in a Walk attribute are those the method hands to Stop, so both have to change
 * together; names given to Film aren't listed there.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Ombrel.Match3Engine;

namespace Kelvar.Game.Tests.Battles;

internal static class BattleScreenWalks
{
    /// <summary>
    /// Worked out anew at each reading, in the order of the content's table. The walks rely on that
    /// order: Kinds[12] in DropLoot needs at least 13 kinds that can be trained, and a kind put in
    /// front moves the others on by one.
    /// </summary>
    private static string[] Kinds => [.. Fight.Content.Game.Dragons.GetTable<DragonData>().Where(kind => kind.Species.CanBeTrained()).Select(kind => kind.Id!)];

    [Walk("veteran", "battle-rest", "battle-battle", "battle-flee", "roster-preview-battle", "battle-loot-bag", "battle-defeat-loot")]
    public static void Moves(Tourist tourist)
    {
        var boss = Fight.Enemy(Kinds[7], 60, CharacterType.BossHard);
        boss.AdjustmentId = "wild leader";
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], boss, Wild(50))));
        tourist.Film("battle-opening", 1.2f);
        fight.Rest();
        fight.Charge(fight.Team[2]);
        tourist.Tap("plates/enemy");
        tourist.Pass(0.3f);
        tourist.Stop("battle-rest");
        fight.Move(fight.FindMove());
        tourist.Film("battle-cascade", 1.1f);
        fight.Rest();

        // The move below names this cell at both ends, so no gem trades places with a neighbour.
        // The bomb and the colour gem have to be on the board before it.
        var line = fight.MakeSpecial(3, 2, TileType.Row);
        fight.MakeSpecial(5, 2, TileType.Bomb);
        fight.MakeSpecial(5, 3, TileType.Color);
        fight.Move(new TileSwap(line, line));
        tourist.Film("battle-special", 1.1f);
        tourist.Stop("battle-battle", "numbers");
        fight.Rest();

        fight.Move(new TileSwap(fight.MakeSpecial(2, 2, TileType.Bomb), fight.MakeSpecial(3, 2, TileType.Column)));
        tourist.Film("battle-pair", 1.2f);
        fight.Rest();

        tourist.Tap("pause");
        // Confirming the settings is what brings up the question whether to flee, so the order of
        // the two waits matters. Back leaves it, and the same battle goes on.
        tourist.WaitForPopup<SettingsPopupHandler>().OnConfirm();
        tourist.WaitForPopup<FleePopupHandler>();
        tourist.Stop("battle-flee");
        tourist.Back();
        // A press of 0.8 seconds opens the dragon's preview, while the short taps on charged cards
        // in the other walks cast the ability.
        tourist.Tap("slot1/card", seconds: 0.8f);
        tourist.Pass(0.4f);
        tourist.Stop("roster-preview-battle", "BattleView");
        tourist.TapAt(new(0, 1000));
        DropLoot(tourist, fight);
        tourist.Tap("bag/body");
        tourist.Pass(0.4f);
        tourist.Stop("battle-loot-bag", "BattleView");
        // The end is announced by hand, without the team having been beaten. False leads to the
        // defeat screen, as true leads to the victory screen in Places.
        fight.Battle.EventBus.GameOverSequenceReady.Invoke(false);
        tourist.Until(() => tourist.FindAll<BattleDefeatScreen>().Count > 0);
        tourist.Pass(3);
        tourist.Stop("battle-defeat-loot", "hud", "team");
    }

    [Walk("veteran", "effects-cast", "effects-ability")]
    public static void Abilities(Tourist tourist)
    {
        // Named last of four in the plan, this one sits in slot 3, and the kind with a single
        // target in slot 2. The slots charged and tapped below depend on that.
        var sweeper = Find(DragonTargetType.AllEnemies);
        var plan = Fight.Plan(BattleType.Exploration, Fight.Waves([3, 3, 3], null, Wild(22)), "tundra", Kinds[0], Kinds[3], Find(DragonTargetType.SingleEnemy), sweeper);
        var fight = new Fight(tourist, plan);
        fight.Rest();
        fight.Charge(fight.Team[3]);
        tourist.Tap("slot3/card");
        tourist.Pass(0.4f);
        tourist.Stop("effects-cast", "effects");
        tourist.Pass(0.9f);
        tourist.Stop("effects-ability", "numbers");
        fight.Rest();
        fight.Charge(fight.Team[2]);
        tourist.Tap("slot2/card");
        tourist.Film("battle-cast", 1.7f);
        fight.Rest();

        // With a countdown of 1 the enemies are due at once, so that one skipped turn shows their
        // attack.
        fight.Enemies.ForEach(enemy => enemy.CurrentAttackCountdown = 1);
        fight.Battle.SkipTurn();
        tourist.Film("battle-enemy-attack", 1.3f);
        fight.Rest();

        // ToList takes a copy, because a strike for all the stamina left may take the enemy out of
        // the list. With the first wave felled, the next skipped turn brings on the second.
        foreach (var enemy in fight.Battle.BattleSystem.ActiveEnemyDragons.ToList())
        {
            fight.Strike(enemy, enemy.Stamina);
        }

        fight.Battle.SkipTurn();
        tourist.Film("battle-wave", 1.8f);
    }

    /// <summary>What a sign on a card means is said above the dragon that wears it.</summary>
    [Walk("veteran", "battle-card-word", "battle-more-signs")]
    public static void Signs(Tourist tourist)
    {
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Wild(50)), "forest", "twifo_fenlight", "beltu_hushbell", "saifo_fernspar"));
        fight.Rest();
        Cast(tourist, fight, 0);
        tourist.Stop("battle-card-word");
        Cast(tourist, fight, 1);
        Cast(tourist, fight, 2);
        tourist.Stop("battle-more-signs");
    }

    /// <summary>Words on the board's rim leave the cards in sight that rise towards them.</summary>
    [Walk("veteran", "battle-ready-word", "battle-ready-remark")]
    public static void ReadyCards(Tourist tourist)
    {
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Wild(50)), "forest", "twifo_fenlight", "beltu_hushbell", "saifo_fernspar", "ramvo_brandywool", "foavo_coralsnap"));
        fight.Rest();
        // Noted as told before any card is charged, so that this remark doesn't push in front of
        // the word the picture is for.
        BattleRemarks.NoteTold(BattleRemarks.ChooseTarget);
        fight.Team.ForEach(fight.Charge);
        Cast(tourist, fight, 0);
        tourist.Stop("battle-ready-word");
        tourist.Pass(BattleEffectIconsContainer.SecondsOfWord);
        fight.Battle.EventBus.ShowNotification.Invoke("battle_mark_thunder");
        tourist.Pass(1);
        tourist.Stop("battle-ready-remark");
    }

    /// <summary>
    /// Needs a slot that the team fills. Abilities doesn't use it: its pictures are taken while a
    /// cast is still running, and this returns only after the battle has come to rest.
    /// </summary>
    private static void Cast(Tourist tourist, Fight fight, int slot)
    {
        fight.Charge(fight.Team[slot]);
        tourist.Tap($"slot{slot}/card");
        fight.Rest();
        tourist.Pass(1.2f);
    }

    [Walk("veteran", "effects-boss_arrives", "effects-boss")]
    public static void Alpha(Tourist tourist)
    {
        var alpha = Fight.Enemy("spcl_st_1", 12, CharacterType.Alpha);
        var plan = Fight.Plan(BattleType.Alpha, Fight.Waves([1], alpha, Wild(1)));
        plan.SetupInfo.AlphaHp = 40_000;
        Tourist.Player.SetAlphaRulesSeen(Enum.GetNames<DragonSpecies>().ToDictionary(species => species, _ => true));
        var fight = new Fight(tourist, plan);
        tourist.Pass(1.2f);
        tourist.Stop("effects-boss_arrives");
        tourist.Pass(0.6f);
        tourist.Film("battle-turns", 1.2f);
        fight.Rest();
        fight.Charge(fight.Enemies[0]);
        for (var turn = 0; turn < 3; turn++)
        {
            fight.Move(fight.FindMove());
            fight.Rest();
        }

        tourist.Stop("effects-boss", "numbers");

        // The victory is entered before the last blow, so that the strike for all the stamina left
        // falls in a battle already decided.
        fight.Battle.InstanceData.End(isVictory: true, alphaDamage: 0);
        fight.Strike(fight.Enemies[0], fight.Enemies[0].Stamina, DamageType.Critical);
        tourist.Film("battle-won_over", 2.4f, count: 24);
    }

    [Walk("veteran", "effects-arena", "battle-water", "battle-water-victory")]
    public static void Places(Tourist tourist)
    {
        // Arena enemies stand in PvpEnemies beside one empty wave. The kinds at 0, 7, 14, 21 and
        // 28 are taken, so five enemies need at least 29 kinds.
        var opponents = new BattleData
        {
            Id = "arena",
            Waves = [new WaveInfo()],
            PvpEnemies = [.. Kinds.Where((_, i) => i % 7 == 0).Take(5).Select(kind => new BattlePvpEnemy { DragonId = kind, Level = 35, AbilityLevel = 1 })],
        };
        var fight = new Fight(tourist, Fight.Plan(BattleType.PvP, opponents));
        fight.Rest();
        fight.Strike(fight.Enemies[2], 4200, DamageType.Critical);
        tourist.Pass(0.7f);
        tourist.Stop("effects-arena", "numbers", "drops");
        fight.Leave();

        var ford = Fight.Waves([3], null, Wild(10));
        ford.EnvironmentType = BattleEnvironmentType.Water;
        var plan = Fight.Plan(BattleType.Exploration, ford, "wild", [.. Kinds.Take(PlayerTeamData.TeamSize)]);
        plan.SetupInfo.GraphicSetting = BattleModel.DifficultyGraphicSetting.Dusk;
        fight = new Fight(tourist, plan);
        fight.Rest();
        tourist.Pass(0.5f);
        tourist.Stop("battle-water");

        DropLoot(tourist, fight);
        var rewards = new RewardPayload();
        (rewards.RawResourcesGiven[(int)ResourceType.Coin], rewards.RawResourcesGiven[(int)ResourceType.Fish]) = (80, 180);
        fight.Battle.Model.RewardsGained = rewards;
        fight.Battle.EventBus.GameOverSequenceReady.Invoke(true);
        BattleWalks.WaitForResult<BattleVictoryScreen>(tourist);
        tourist.Stop("battle-water-victory", "hud", "team");
    }

    /// <summary>The team and the enemies cast what leaves marks: on themselves, on each other and on the board.</summary>
    [Walk("veteran", "effects-marks", "battle-preview-effects", "battle-preview-enemy")]
    public static void Marks(Tourist tourist)
    {
        // One kind for each ability with effects on the board. The team takes the first five and
        // the enemies the last three, so from eight markers on no kind stands on both sides.
        var markers = Kinds.Where(id => AbilityOf(id).HasBoardEffects).DistinctBy(id => Fight.Content.GetDragon(id).Ability).ToArray();
        var enemies = markers.Reverse().Take(3).Select(kind => Fight.Enemy(kind, 60, CharacterType.BossHard));
        var fight = new Fight(tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, [.. enemies]), "wild", [.. markers.Take(5)]));
        fight.Rest();
        for (var slot = 0; slot < fight.Team.Count; slot++)
        {
            fight.Charge(fight.Team[slot]);
            tourist.Tap($"slot{slot}/card");
            fight.Rest();
        }

        tourist.Pass(1.5f);
        tourist.Stop("effects-marks", "numbers");
        var marked = fight.Team.IndexOf(fight.Team.MaxBy(dragon => dragon.ActiveEffects.Count)!);
        tourist.Tap($"slot{marked}/card", seconds: 0.8f);
        tourist.Pass(0.4f);
        tourist.Stop("battle-preview-effects", "BattleView");
        tourist.TapAt(new(0, 1000));
        BattleDragonTooltip.Show((BattleDragon)fight.Enemies.MaxBy(static enemy => enemy.GetComingLoss())!.DragonInstance!);
        tourist.Pass(0.4f);
        tourist.Stop("battle-preview-enemy", "BattleView");
    }

    /// <summary>
    /// The loot is put on the model before the strike, because it is the felled enemy that lets it
    /// fall. At least one active enemy must be left, and it is struck for exactly the stamina it
    /// still has.
    /// </summary>
    private static void DropLoot(Tourist tourist, Fight fight)
    {
        LootItem[] loot =
        [
            new() { IsRare = true, DragonGuid = Kinds[12] },
            new() { ResourcePair = new() { Type = ResourceType.Fish, Amount = 120 } },
            new() { TrustPoints = new() { DragonId = Kinds[4], Points = 15 } },
        ];
        fight.Battle.Model.SetRandomLoot([new DragonLootList { Loots = [.. loot] }]);
        var victim = fight.Battle.BattleSystem.ActiveEnemyDragons[0];
        fight.Strike(victim, victim.Stamina);
        tourist.Film("battle-loot", 2.4f);
        tourist.Pass(3);
    }

    private static AbilityContent AbilityOf(string id) =>
        Fight.Content.GetAbility(Fight.Content.GetDragon(id).Ability, Fight.Content.GetDragon(id).Stars);

    private static BattleEnemy[] Wild(int level) => [.. Kinds.Where((_, i) => i % 5 == 0).Take(6).Select(kind => Fight.Enemy(kind, level))];

    /// <summary>A kind whose ability begins by hurting those targets.</summary>
    private static string Find(DragonTargetType target) => Kinds.First(id =>
        AbilityOf(id).Effects is [{ Info: { PowerMulti: > 0 } first }, ..] && first.DragonTarget == target);
}
