namespace Kelvar.Data;

/// <summary>How far a single dragon has grown: owned, in battle or in the arena.</summary>
public interface IDragonProgress
{
    int Level { get; }

    int Tier { get; }
}
