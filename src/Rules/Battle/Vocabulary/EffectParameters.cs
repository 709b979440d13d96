using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>What an effect made by the rules is like.</summary>
public readonly record struct EffectParameters(AbilityContextType PrimaryEffectContext, TriggerType Trigger, int Duration, bool TrackExpire);

/// <summary>Something that such an effect does to dragons.</summary>
public readonly record struct DragonBehaviourParameters(DragonBehaviourType Type, DragonTargetType Target, TriggerType Trigger);

/// <summary>Something that it does to itself.</summary>
public readonly record struct EffectBehaviourParameters(EffectBehaviourType Type, TriggerType Trigger);
