namespace Kelvar.Data;

/// <summary>What a step does to a running effect.</summary>
public enum EffectBehaviourType
{
    Invalid = -1,
    Diminish = 0,
    Destroy = 1,
    DiminishOverload = 2,
    UnlockBehaviours = 3,
}
