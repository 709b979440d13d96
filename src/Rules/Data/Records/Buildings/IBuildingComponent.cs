namespace Kelvar.Data;

/// <summary>One level of a building.</summary>
public interface IBuildingComponent : IComponent
{
    Upgrade? Upgrade { get; }
}
