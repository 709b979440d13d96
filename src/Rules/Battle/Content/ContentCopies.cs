namespace Kelvar.Data;

/// <content>Battles fill in what depends on the caster; they do so on a copy.</content>
public partial class AbilityEffectInfo
{
    internal AbilityEffectInfo Copy() => (AbilityEffectInfo)MemberwiseClone();
}

/// <content>The same for the steps of an effect.</content>
public partial class AbilityBehaviourData
{
    internal AbilityBehaviourData Copy() => (AbilityBehaviourData)MemberwiseClone();
}
