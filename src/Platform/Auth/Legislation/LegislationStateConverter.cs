/*
 * Translates legislation states to and from their JSON strings through one table that serves both
 * directions. Text that is not in the table is read as the enum's zero value instead of failing.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>Writes the states under the names that they have on the wire.</summary>
public sealed class LegislationStateConverter : JsonConverter<LegislationState>
{
    private static readonly Dictionary<string, LegislationState> States = new()
    {
        ["N"] = LegislationState.Unknown,
        ["Disabled"] = LegislationState.Inactive,
        ["U"] = LegislationState.Underage,
        ["O"] = LegislationState.Overage,
    };

    public override LegislationState Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
        States.GetValueOrDefault(reader.GetString() ?? "");

    /// <summary>
    /// Single throws for a state without an entry, so a new state has to be added to the table
    /// first.
    /// </summary>
    public override void Write(Utf8JsonWriter writer, LegislationState value, JsonSerializerOptions options) =>
        writer.WriteStringValue(States.Single(state => state.Value == value).Key);
}
