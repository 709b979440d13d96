/*
 * Writes a template reference as a bare JSON string, reads it back into a new object, and compares
 * references by id.
 */
using System.Text.Json.Nodes;
using Ombrel.LiveOps.Serialization;

namespace Kelvar;

/// <summary>In a live event, a reference to a template travels as its id.</summary>
public sealed class InterstitialTemplateReferenceConverter : IJValueConverter
{
    /// <summary>
    /// If either side is null, only two nulls are equal. The hash uses the id alone, so equal
    /// references hash alike.
    /// </summary>
    public IEqualityComparer<InterstitialTemplateAssetReference> Comparer { get; } = EqualityComparer<InterstitialTemplateAssetReference>.Create(
        static (a, b) => a is null || b is null ? a == b : a.TemplateId == b.TemplateId,
        static reference => reference.TemplateId?.GetHashCode() ?? 0);

    public JsonValue Serialize(object? value) => JsonValue.Create((value as InterstitialTemplateAssetReference)?.TemplateId ?? "");

    public object Deserialize(JsonValue json) => new InterstitialTemplateAssetReference { TemplateId = json.ToString() };
}
