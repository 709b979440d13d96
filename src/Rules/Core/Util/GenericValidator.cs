using Kelvar.Data;

namespace Kelvar;

/// <summary>Asks loaded objects whether they are usable.</summary>
public static class GenericValidator
{
    /// <summary>False for an absent object, otherwise the object's own answer.</summary>
    public static bool IsValid<T>(T? selfValidatingObject, string? fallbackName) where T : class, ISelfValidating =>
        selfValidatingObject != null && selfValidatingObject.IsValid(fallbackName);
}
