namespace Kelvar.Data;

/// <summary>An object that can tell whether its own content is usable.</summary>
public interface ISelfValidating
{
    /// <param name="fallbackName">Names the object where it has no name of its own.</param>
    bool IsValid(string? fallbackName);
}
