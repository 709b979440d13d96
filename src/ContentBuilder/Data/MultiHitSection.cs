/*
 * Expands one entry into the chain of entities a multi-hit needs: a pool per strike, the
 * multi-ability listing the pools, a behaviour that triggers it, and the ability itself. They find
 * each other through names derived from the entry's name.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>Abilities that strike several times. "hits" lists for each strike the abilities among which it picks one.</summary>
public sealed class MultiHitSection : Section
{
    public override string Name => "multiHits";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        // The pools are found by the part of the name that begins with the prefix.
        var start = name.IndexOf(MultiAbilityData.MULTI_ABILITY_PREFIX, StringComparison.Ordinal);
        // The prefix may not stand at the very start: the multi-ability would then have the same
        // name as the ability, and the draft would refuse the second.
        var multiAbility = start > 0 ? name[start..] : throw place.Mistake("A multi-hit is named like \"AB_MH_shadows\".");
        // Pools are numbered from 1 and get added while the list below is filled.
        var pools = (value.Field("hits") ?? throw place.Mistake("A multi-hit needs \"hits\".")).Elements
            .Select((pool, at) => AddPool(pool, $"{AbilityPoolData.ABILITY_POOL_PREFIX}{name}_{at + 1}", draft));
        draft.Add<AbilitiesDatabase>(place, multiAbility, new MultiAbilityData { MultihitID = multiAbility, ContainedPoolIDs = [.. pools] });

        // This guid links the behaviour to the dragon behaviour in the same entity.
        var behaviour = $"strikes_{multiAbility}";
        draft.Add<AbilitiesDatabase>(
            place,
            $"bi_{name}_1",
            new AbilityBehaviourData
            {
                Guid = $"{name}_1",
                StepId = 1,
                BehaviourGuid = behaviour,
                BehaviourType = AbilityContextType.Dragon,
                ApplicationTrigger = TriggerType.AbilityCast,
                IsMultiAbilityBehaviour = true,
            },
            new DragonBehaviourData { Guid = behaviour, Type = DragonBehaviourType.Multihit, Target = DragonTargetType.EffectTarget });

        // "hits" has been used above, and the role is fixed below.
        var ability = RecordBinder.Bind<AbilityData>(value.Without("hits", "role"));
        ability.TestName ??= name;
        // Points to the behaviour by its guid and replaces any effects the entry gave.
        ability.Effects = [AbilitySection.NewEffect($"{name}_1", 0)];
        ability.Effects[0].DragonTarget = DragonTargetType.Self;
        // Dragons are read later and take specialty_damager and range_multi from here unless they
        // name their own.
        draft.RolesOfAbility[name] = [["damager", "multi"]];
        draft.Add<AbilitiesDatabase>(place, name, ability);
    }

    private static string AddPool(DataNode pool, string name, ContentDraft draft)
    {
        draft.Add<AbilitiesDatabase>(pool, name, new AbilityPoolData
        {
            PoolID = name,
            ContainedDragonAbilityIDs = [.. pool.Elements.Select(ability => ability.RequireText())],
        });
        return name;
    }
}
