namespace Kelvar.Data;

/// <summary>A record that lives as a component of an entity in a content database.</summary>
public interface IComponent : IRecord
{
    string? Guid { get; set; }

    /// <summary>Prepares a component that was made in code. Reading one never calls it.</summary>
    void SetupFields()
    {
    }
}
