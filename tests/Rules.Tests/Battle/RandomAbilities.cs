/*
 * Fills a StarterContent with dragons whose abilities are drawn from a seed, for tests that need
 * unusual combinations. AddDragons asks AddAbility for an ability per dragon; that draws its
 * effects, and AddSteps stores the behaviours of each effect under an id the effect refers to. All
 * draws come from one generator, so the same calls with the same seed give the same content, and
 * adding, dropping or reordering a draw changes everything after it.
 */
using Kelvar.Data;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>
/// Abilities that nobody would write: any behaviours, targets and triggers together. Only what makes effects breed without end is left
/// out: effects that never wear down, new ones at every turn or match, and behaviours that go on acting on whole teams.
/// </summary>
internal sealed class RandomAbilities(StarterContent content, int seed)
{
    /// <summary>
    /// AbilityCast stands here twice, so it is drawn in two of four cases.
    /// </summary>
    private static readonly TriggerType[] Activations =
        [TriggerType.AbilityCast, TriggerType.AbilityCast, TriggerType.AgeExpiration, TriggerType.AllTogglesOff];

    private readonly Random _random = new(seed);
    /// <summary>
    /// Makes ids unique within this instance: the first alpha gets ability0, the dragons after it
    /// ability1 and so on.
    /// </summary>
    private int _count;

    /// <summary>Adds dragons of all classes and an alpha, each with a random ability.</summary>
    public void AddDragons(int count)
    {
        content.AddDragon("alpha", DragonClass.Cunning, 3000, 500, 100, AddAbility(), alpha => alpha.Species = DragonSpecies.Stormcrown);
        for (var i = 0; i < count; i++)
        {
            var ability = AddAbility();
            content.AddDragon($"random{i}", (DragonClass)_random.Next(5), 250, 150, 100, ability);
        }
    }

    private string AddAbility()
    {
        var id = $"ability{_count++}";
        var effects = new List<AbilityEffectInfo>();
        // The count is drawn once, in the initializer, and gives one to three effects.
        for (var count = _random.Next(1, 4); effects.Count < count;)
        {
            effects.Add(CreateEffect($"{id}_{effects.Count}", effects.Count));
        }

        StarterContent.AddEntity(content.Abilities, id, new AbilityData { Guid = id, Effects = effects });
        return id;
    }

    private AbilityEffectInfo CreateEffect(string guid, int stepId)
    {
        var isOnBoard = _random.Next(2) == 0;
        // Stores the steps under "bi_" plus the guid, which BehaviourInfoGuid must repeat below.
        // Its draws come before those of the effect's own values.
        AddSteps(guid, isOnBoard);
        // Members are evaluated as written, so even their order here decides what a seed gives.
        // EffectMulti runs from -0.5 to just under 0.5 and is negative in about half the cases.
        return new AbilityEffectInfo
        {
            Guid = guid,
            BehaviourInfoGuid = "bi_" + guid,
            StepId = stepId,
            TargetType = isOnBoard ? AbilityContextType.Board : AbilityContextType.Dragon,
            DragonTarget = Any<DragonTargetType>(),
            BoardTarget = Any<BoardTargetType>(),
            ActivationTrigger = _random.RandomElement(Activations),
            Duration = _random.Next(4),
            SpawnNumber = _random.Next(1, 5),
            TrackExpire = Chance,
            PowerMulti = _random.NextDouble(),
            EffectMulti = _random.NextDouble() - 0.5,
            DrainMulti = _random.NextDouble(),
            ChanceRev = _random.NextDouble(),
            HealthOnRev = _random.NextDouble(),
            BarrageTargetCount = _random.Next(5),
            CanMove = Chance,
            CanMatch = Chance,
            CanTap = Chance,
            IsRemovedAfterMatch = Chance,
            TrackTile = Chance,
            BlockProjectile = Chance,
            PrioritizeSpecialTiles = Chance,
            PowerLevelUp = LevelPowerMultiplier.None,
            EffectLevelUp = LevelPowerMultiplier.None,
            DrainLevelUp = LevelPowerMultiplier.None,
            RevChancesLevelUp = LevelPowerMultiplier.None,
            HealthOnRevLevelUp = LevelPowerMultiplier.None,
        };
    }

    private void AddSteps(string guid, bool isOnBoard)
    {
        // Every effect gets this step, which diminishes it at each new turn. Without it an effect
        // could stay for good and new ones would pile up on it.
        var wear = new EffectBehaviourData { Guid = $"{guid}_wearing", Type = EffectBehaviourType.Diminish };
        var steps = StarterContent.AddEntity(content.Abilities, "bi_" + guid, new AbilityBehaviourData
        {
            Guid = $"{guid}_wear",
            BehaviourGuid = wear.Guid,
            BehaviourType = AbilityContextType.Effect,
            ApplicationTrigger = TriggerType.NewTurnTick,
        });
        content.Abilities.AddComponent(steps, wear);
        for (var (i, count) = (1, _random.Next(1, 4)); i <= count; i++)
        {
            var onEffect = _random.Next(4) == 0;
            // Half the draws take AbilityCast outright, and the other half may still hit it among
            // all triggers.
            var trigger = Chance ? TriggerType.AbilityCast : Any<TriggerType>();
            // Only a step that acts at the cast may pick any dragon target. One that can act again
            // later keeps to the effect's own target, or it would go on hitting whole teams.
            var target = trigger == TriggerType.AbilityCast ? Any<DragonTargetType>() : DragonTargetType.EffectTarget;
            // A quarter of the steps act on the effect. In a board effect the rest split evenly,
            // 3/8 board and 3/8 dragon; in a dragon effect all the remaining 3/4 act on dragons,
            // and the second Chance is not drawn.
            IComponent behaviour = onEffect ? new EffectBehaviourData { Type = Any<EffectBehaviourType>() }
                : isOnBoard && Chance ? new BoardBehaviourData { Type = Any<BoardBehaviourType>(), Target = Any<BoardTargetType>() }
                : new DragonBehaviourData { Type = Any<DragonBehaviourType>(), Target = target };
            // Set before the step is built, because the step finds its behaviour by this guid.
            behaviour.Guid = $"{guid}_do{i}";
            content.Abilities.AddComponent(steps, new AbilityBehaviourData
            {
                Guid = $"{guid}_step{i}",
                StepId = i,
                BehaviourGuid = behaviour.Guid,
                BehaviourType = behaviour switch
                {
                    EffectBehaviourData => AbilityContextType.Effect,
                    BoardBehaviourData => AbilityContextType.Board,
                    _ => AbilityContextType.Dragon,
                },
                ApplicationTrigger = trigger,
                BehaviourInputAmount = _random.Next(3),
                TriggerInputAmount = _random.Next(4),
                IsLocked = _random.Next(6) == 0,
            });
            content.Abilities.AddComponent(steps, behaviour);
        }
    }

    /// <summary>
    /// Draws anew at each read, so two reads may differ and each moves the generator on.
    /// </summary>
    private bool Chance => _random.Next(2) == 0;

    private T Any<T>()
        where T : struct, Enum => _random.RandomElement(Enum.GetValues<T>());
}
