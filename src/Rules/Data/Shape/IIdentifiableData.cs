namespace Kelvar.Data;

/// <summary>Content that carries a readable id.</summary>
public interface IIdentifiableData
{
    string? Id { get; set; }
}
