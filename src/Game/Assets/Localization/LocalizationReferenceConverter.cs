using System.Text.Json.Nodes;
using Ombrel.LiveOps.Serialization;

namespace Kelvar;

/// <summary>In a live event, a reference to a text travels as its key.</summary>
public sealed class LocalizationReferenceConverter : IJValueConverter
{
    public LocalizationComparer Comparer => new();

    public JsonValue Serialize(object? value) => JsonValue.Create((value as LocalizationAssetReference)?.LocalizationKey ?? "");

    public object Deserialize(JsonValue json) => new LocalizationAssetReference { LocalizationKey = json.ToString() };
}
