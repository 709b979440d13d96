namespace Kelvar.Battle;

/// <summary>Lets the view of an effect look different.</summary>
public enum EffectVisualType
{
    Unset = 0,
    IsDuplicate = 1,
}
