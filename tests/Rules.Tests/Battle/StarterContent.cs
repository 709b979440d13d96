/*
 * Builds a game content in memory, so that battles can be played without loading data. The
 * constructor sets the options, registers the databases and then fills them with curves, dragons
 * and formations, which point to each other by entity name. A caller may add abilities and dragons
 * of its own before Build wraps the content. Model then puts a battle and the team of five on it,
 * ready for a BattleManager. The numbers decide who wins and who survives a hit, so changing one
 * can turn tests that only use this content.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>A small balanced content: a team of five, five wild kinds and a boss.</summary>
internal sealed class StarterContent
{
    private readonly GameContent _game = new();

    public StarterContent()
    {
        _game.Options = new OrvaneConfig
        {
            GeneralConfig = new GeneralConfig { TrainingLevelGuid = "training" },
            BattleConfig = new BattleConfig
            {
                SpiritGemIncrement = 10,
                SpiritTurnIncrement = 15,
                SpiritDamageIncrement = 1,
                ComboCurve = [0, 0.1, 0.2, 0.3, 0.4, 0.5],
            },
            AlphaConfig = new AlphaConfig { TotalMatchTurns = 15, StunValue = 12, StunDuration = 2, CritChanceMulti = 2 },
            ArenaConfig = new ArenaConfig(),
        };
        // Add returns the database it has registered, so the property and the game hold the same
        // object, and whatever is added through the property later is in the game as well. The
        // properties have to be set before the four calls below, which fill the databases through
        // them.
        Abilities = Add(new AbilitiesDatabase());
        Battles = Add(new BattleDatabase());
        Curves = Add(new CurvesDatabase());
        Dragons = Add(new DragonDatabase());
        Tables = Add(new TablesDatabase());
        Add(new BossesAdjustmentsDatabase());
        AddCurves();
        AddTeam();
        AddEnemies();
        AddFormations();
    }

    public AbilitiesDatabase Abilities { get; }

    public BattleDatabase Battles { get; }

    public CurvesDatabase Curves { get; }

    public DragonDatabase Dragons { get; }

    public TablesDatabase Tables { get; }

    /// <summary>
    /// Each call makes new dragons, in the order of the names, so one test can change its team
    /// without touching another's. Uid equals Id, which is enough here because no kind occurs
    /// twice.
    /// </summary>
    public static List<PlayerDragonData?> Team(int level = 5, int tier = 1, int abilityRank = 1) =>
    [
        .. "blue green purple red yellow".Split(' ').Select(id =>
            new PlayerDragonData { Id = id, Uid = id, Level = level, Tier = tier, AbilityRank = abilityRank }),
    ];

    /// <summary>
    /// May be called more than once: each call makes a new BattleContent around the one game that
    /// this object fills.
    /// </summary>
    public BattleContent Build() => new(_game);

    /// <summary>The first battle: three waves, the last with a boss.</summary>
    public static BattleData FirstBattle(int enemyLevel = 3) => new()
    {
        Id = "first",
        Enemies = [.. "blue green purple red yellow".Split(' ').Select(id => new BattleEnemy { EnemyGuid = "wild" + id, Level = enemyLevel })],
        Bosses = [new BattleEnemy { EnemyGuid = "boss", Type = CharacterType.BossEasy, Level = enemyLevel + 2 }],
        Waves = [new WaveInfo { EnemyCount = 2 }, new WaveInfo { EnemyCount = 3 }, new WaveInfo { EnemyCount = 3 }],
    };

    /// <summary>
    /// Without a battle of its own the caller gets the first one, with wild dragons of level 3 and
    /// a boss of level 5. The battle is only set up here; a BattleManager has to start it.
    /// </summary>
    public static BattleModel Model(BattleContent content, BattleData? battle = null, BattleType type = BattleType.Exploration)
    {
        var model = new BattleModel(content) { PlayerTeam = Team() };
        model.SetupBattle(new BattleModel.BattleSetupInfo { Type = type });
        model.Data.SetRawData(battle ?? FirstBattle());
        return model;
    }

    /// <summary>Adds an ability with one effect that has one dragon behaviour, and gives it to a dragon.</summary>
    public void AddAbility(
        string id,
        DragonBehaviourType type,
        DragonTargetType target,
        Action<AbilityEffectInfo> change,
        DragonTargetType behaviourTarget = DragonTargetType.EffectTarget,
        TriggerType trigger = TriggerType.AbilityCast)
    {
        // The names are derived from the id: "heal" gives the effect "healeffect", which finds its
        // steps through the entity "bi_heal". ActivationTrigger stays AbilityCast whatever the
        // caller passes as trigger, since that argument goes only to the step below.
        var effect = new AbilityEffectInfo
        {
            Guid = id + "effect",
            BehaviourInfoGuid = "bi_" + id,
            TargetType = AbilityContextType.Dragon,
            DragonTarget = target,
            ActivationTrigger = TriggerType.AbilityCast,
            PowerLevelUp = LevelPowerMultiplier.None,
            EffectLevelUp = LevelPowerMultiplier.None,
            DrainLevelUp = LevelPowerMultiplier.None,
            RevChancesLevelUp = LevelPowerMultiplier.None,
            HealthOnRevLevelUp = LevelPowerMultiplier.None,
        };
        // Has to run before Duration is read further down, because the caller sets the duration in
        // it.
        change(effect);
        AddEntity(Abilities, id, new AbilityData { Guid = id, Effects = [effect] });
        // The step and what it does are two components of one entity. They are tied by a Guid: for
        // "heal" the step's BehaviourGuid and the behaviour's Guid are both "healdo", so the two
        // must be changed together.
        var steps = AddEntity(Abilities, "bi_" + id,
            new AbilityBehaviourData { Guid = id + "step", BehaviourGuid = id + "do", ApplicationTrigger = trigger });
        Abilities.AddComponent(steps, new DragonBehaviourData { Guid = id + "do", Type = type, Target = behaviourTarget });
        // An effect that lasts needs a second step, which diminishes it on each new turn.
        // "courage" sets a duration of 3 and so gets "couragewear" and "couragewearing".
        if (effect.Duration > 0)
        {
            Abilities.AddComponent(steps, new AbilityBehaviourData
            {
                Guid = id + "wear",
                BehaviourGuid = id + "wearing",
                BehaviourType = AbilityContextType.Effect,
                ApplicationTrigger = TriggerType.NewTurnTick,
            });
            Abilities.AddComponent(steps, new EffectBehaviourData { Guid = id + "wearing", Type = EffectBehaviourType.Diminish });
        }
    }

    /// <summary>
    /// The name becomes the entity's name, by which other content refers to it; the component keeps
    /// a Guid of its own. The entity is returned so that a caller can hang more components on it,
    /// as AddAbility does.
    /// </summary>
    public static Entity AddEntity<T>(EcsDatabase database, string name, T component)
        where T : class, IComponent
    {
        var entity = database.CreateEntity(name);
        entity.Name = name;
        database.AddComponent(entity, component);
        return entity;
    }

    private T Add<T>(T database)
        where T : EcsDatabase
    {
        _game.Add(database);
        return database;
    }

    /// <summary>
    /// The entity names are what the rest of the content refers to: "training" stands in the
    /// general options, "health" and "size" in AddDragon, "wildhealth" and "bosssize" in
    /// AddEnemies. The Guid with "curve" at its end is not used for that, so renaming a curve means
    /// changing those places too.
    /// </summary>
    private void AddCurves()
    {
        AddInts("training", 1, 16, 31, 51, 81);
        AddInts("health", 100, 250, 450, 700, 1000);
        AddInts("attack", 40, 100, 180, 280, 400);
        AddInts("defense", 30, 80, 150, 240, 350);
        AddInts("wildhealth", 60, 110, 190, 300, 430);
        AddDoubles("critical", 10, 12, 14, 16, 18);
        AddDoubles("wildcritical", 5);
        AddDoubles("size", 2);
        AddDoubles("bosssize", 4);
        AddEntity(Tables, "coefGemPlayer", new DoubleTableData { Guid = "t1", Data = new() { ["value"] = 1 } });
        AddEntity(Tables, "coefAtkEnemy", new DoubleTableData { Guid = "t2", Data = new() { ["value"] = 1 } });

        void AddInts(string name, params List<int> values) =>
            AddEntity(Curves, name, new IntCurveData { Guid = name + "curve", Curve = values });

        void AddDoubles(string name, params List<double> values) =>
            AddEntity(Curves, name, new DoubleCurveData { Guid = name + "curve", Curve = values });
    }

    private void AddTeam()
    {
        AddAbility("shield", DragonBehaviourType.Endurance, DragonTargetType.AllAllies, effect => effect.EffectMulti = 0.12);
        // The only one of the five abilities here that sets a duration, and so the only one for
        // which AddAbility adds the step that wears it off.
        AddAbility("courage", DragonBehaviourType.AttackUp, DragonTargetType.AllAllies, effect =>
            (effect.EffectMulti, effect.Duration, effect.TrackExpire) = (0.25, 3, true));
        AddAbility("sweep", DragonBehaviourType.Damage, DragonTargetType.AllEnemies, effect => effect.PowerMulti = 0.6);
        AddAbility("strike", DragonBehaviourType.Damage, DragonTargetType.SingleEnemy, effect => effect.PowerMulti = 1.6);
        AddAbility("heal", DragonBehaviourType.Heal, DragonTargetType.AllAllies, effect => effect.EffectMulti = 0.12);
        AddDragon("blue", DragonClass.Defender, 300, 100, 140, "shield");
        AddDragon("green", DragonClass.Tactical, 250, 120, 100, "courage");
        AddDragon("purple", DragonClass.Cunning, 210, 150, 80, "sweep");
        AddDragon("red", DragonClass.Savage, 220, 160, 70, "strike");
        AddDragon("yellow", DragonClass.Valorous, 260, 130, 100, "heal");
    }

    /// <summary>
    /// FirstBattle builds the same names from "wild" and a colour, so a kind renamed or removed
    /// here has to change there too. The dragons cast "sweep", which AddTeam adds.
    /// </summary>
    private void AddEnemies()
    {
        foreach (var (name, dragonClass) in new[]
        {
            ("blue", DragonClass.Defender), ("green", DragonClass.Tactical), ("purple", DragonClass.Cunning),
            ("red", DragonClass.Savage), ("yellow", DragonClass.Valorous),
        })
        {
            AddDragon("wild" + name, dragonClass, 30, 450, 60, "sweep", dragon =>
                (dragon.HealthCurve, dragon.CriticalChanceCurve, dragon.TurnSpeed) = ("wildhealth", "wildcritical", 2));
        }

        // The boss replaces the size curve but not the health curve, so it grows along "health"
        // like the team and not along "wildhealth" like the other enemies.
        AddDragon("boss", DragonClass.Savage, 250, 500, 120, "sweep", dragon =>
            (dragon.SizeCurve, dragon.CriticalChanceCurve, dragon.TurnSpeed, dragon.MaxSpirit) = ("bosssize", "wildcritical", 2, 80));
    }

    /// <summary>
    /// The id serves as Guid, as Id and as entity name, so enemies and owned dragons can both name
    /// a dragon by it.
    /// </summary>
    public void AddDragon(
        string id, DragonClass dragonClass, int hp, int attack, int defense, string ability, Action<DragonData>? change = null)
    {
        var dragon = new DragonData
        {
            Guid = id,
            Id = id,
            ClassType = dragonClass,
            BaseValueHp = hp,
            BaseValueAtk = attack,
            BaseValueDef = defense,
            HpCoefficient = 5,
            AttackCoefficient = 10,
            DefenseCoefficient = 10,
            MaxSpirit = 60,
            TurnSpeed = 3,
            MaxTier = 5,
            MaxLevel = 100,
            Stars = 1,
            InRelease = true,
            Ability = ability,
            HealthCurve = "health",
            AttackCurve = "attack",
            DefenseCurve = "defense",
            CriticalChanceCurve = "critical",
            SizeCurve = "size",
        };
        // Runs after all values are set, so the caller can replace any of them, even with null:
        // Skirmish takes the three curves away in this way to get its round numbers.
        change?.Invoke(dragon);
        AddEntity(Dragons, id, dragon);
    }

    private void AddFormations()
    {
        // The number in a name is the count of its places. The waves of the first battle have 2, 3
        // and 3 enemies, the last with a boss, and so need one formation each. The sizes 2 and 4
        // are the values of the curves "size" and "bosssize"; in "boss_3" the big place comes
        // first.
        AddFormation("reg_2", (2, BattleRow.Bottom, 0.5), (2, BattleRow.Bottom, 3.5));
        AddFormation("reg_3", (2, BattleRow.Middle, 2.5), (2, BattleRow.Bottom, 0.5), (2, BattleRow.Bottom, 4.5));
        AddFormation("boss_3", (4, BattleRow.Middle, 1.5), (2, BattleRow.Bottom, 0), (2, BattleRow.Bottom, 5));

        void AddFormation(string name, params (int Size, BattleRow Row, double Column)[] positions) =>
            AddEntity(Battles, name, new BattleFormationData
            {
                Guid = name,
                Name = name,
                Positions = [.. positions.Select(position =>
                    new BattlePosition { Size = position.Size, Row = position.Row, Column = position.Column })],
            });
    }
}
