namespace Kelvar.Data;

/// <summary>Whether the parents are of one species.</summary>
public enum BreedType
{
    Regular = 0,
    Cross = 1,
}
