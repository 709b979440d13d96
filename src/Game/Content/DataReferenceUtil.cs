using Kelvar.Data;

namespace Kelvar;

/// <summary>For references that may be left out.</summary>
public static class DataReferenceUtil
{
    /// <summary>A reference that was left blank counts as absent.</summary>
    public static string GetIdFromOptionalReference<T>(this DataReference<T>? reference, string fallback = "") where T : class, IComponent =>
        string.IsNullOrEmpty(reference?.Id) ? fallback : reference.Id;
}
