namespace Kelvar.Data;

/// <summary>Abilities, their pools, and the behaviours that their effects are made of.</summary>
[EcsDatabase("Abilities", "BIN_ABILITIES")]
public sealed class AbilitiesDatabase : EcsDatabase<AbilitiesDatabase>
{
    public override bool KeepEntityNameCache => true;

    public AbilityData? GetAbilityData(string? abilityId) => FindByName<AbilityData>(abilityId);

    public MultiAbilityData? GetMultiAbilityData(string? multiAbilityId) => FindByName<MultiAbilityData>(multiAbilityId);

    public AbilityPoolData? GetAbilityPoolData(string? abilityPoolId) => FindByName<AbilityPoolData>(abilityPoolId);

    /// <summary>The entity that holds the steps of an effect and their behaviours.</summary>
    public Entity? GetBehaviourEntity(string? behaviourInfoGuid) => GetEntityByName(behaviourInfoGuid);

    public List<AbilityBehaviourData> GetBehaviours(string? behaviourInfoGuid) => GetBehaviours(GetBehaviourEntity(behaviourInfoGuid));

    public List<AbilityBehaviourData> GetBehaviours(Entity? entity) => entity?.GetComponents<AbilityBehaviourData>() ?? [];

    /// <summary>The behaviour of this guid in the entity; without a guid its first one.</summary>
    public DragonBehaviourData? GetDragonBehaviour(string? behaviourInfoGuid, string? behaviourGuid) =>
        GetDragonBehaviour(GetBehaviourEntity(behaviourInfoGuid), behaviourGuid);

    public static DragonBehaviourData? GetDragonBehaviour(Entity? behaviourInfo, string? behaviourGuid) =>
        behaviourInfo?.GetComponent<DragonBehaviourData>(behaviourGuid);

    public BoardBehaviourData? GetBoardBehaviour(string? behaviourInfoGuid, string? behaviourGuid) =>
        GetBoardBehaviour(GetBehaviourEntity(behaviourInfoGuid), behaviourGuid);

    public static BoardBehaviourData? GetBoardBehaviour(Entity? behaviourInfo, string? behaviourGuid) =>
        behaviourInfo?.GetComponent<BoardBehaviourData>(behaviourGuid);

    public EffectBehaviourData? GetEffectBehaviour(string? behaviourInfoGuid, string? behaviourGuid) =>
        GetEffectBehaviour(GetBehaviourEntity(behaviourInfoGuid), behaviourGuid);

    public static EffectBehaviourData? GetEffectBehaviour(Entity? behaviourInfo, string? behaviourGuid) =>
        behaviourInfo?.GetComponent<EffectBehaviourData>(behaviourGuid);

    /// <summary>What an effect does to dragons; the last of its steps counts.</summary>
    public DragonBehaviourData? GetDragonAbilityFromEffectInfo(AbilityEffectInfo info) => LastBehaviour<DragonBehaviourData>(info);

    /// <summary>What an effect does to tiles; the last of its steps counts.</summary>
    public BoardBehaviourData? GetBoardAbilityFromEffectInfo(AbilityEffectInfo info) => LastBehaviour<BoardBehaviourData>(info);

    /// <summary>Whether an effect means anything when this side casts it. One that is only for the other side is taken back as it begins.</summary>
    public bool IsMeantFor(TurnRestriction side, AbilityEffectInfo info)
    {
        var entity = GetBehaviourEntity(info.BehaviourInfoGuid);
        return side == TurnRestriction.Any || !GetBehaviours(entity).Exists(step => step.TriggerTurn == side
            && step.ApplicationTrigger == TriggerType.AbilityCast
            && GetEffectBehaviour(entity, step.BehaviourGuid)?.Type == EffectBehaviourType.Destroy);
    }

    /// <summary>The effect as an enemy casts it, whose power may be another than that of the player's dragons.</summary>
    public AbilityEffectInfo GetAsCastByEnemy(AbilityEffectInfo info)
    {
        var ofEnemy = GetBehaviours(info.BehaviourInfoGuid)
            .Find(static step => step is { TriggerTurn: TurnRestriction.Enemy, BehaviourType: AbilityContextType.Dragon, BehaviourInputAmount: not 0 });
        if (ofEnemy is null)
        {
            return info;
        }

        var effect = info.Copy();
        effect.PowerMulti = ofEnemy.BehaviourInputAmount;
        return effect;
    }

    private T? LastBehaviour<T>(AbilityEffectInfo info) where T : class, IComponent
    {
        var entity = GetBehaviourEntity(info.BehaviourInfoGuid);
        return GetBehaviours(entity).Select(step => entity!.GetComponent<T>(step.BehaviourGuid)).LastOrDefault(found => found is not null);
    }
}
