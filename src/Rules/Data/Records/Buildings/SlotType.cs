namespace Kelvar.Data;

/// <summary>What a slot is for.</summary>
public enum SlotType
{
    Hatchery = 0,
    Breeding = 1,
}
