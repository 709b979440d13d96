using System.Reflection;
using System.Runtime.Serialization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvar.Engine;
using Ombrel.LiveOps.Serialization;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace Ombrel.Brimlo;

/// <summary>Makes events of what the schedule says.</summary>
public static class BrimloHelper
{
    private static readonly Lazy<Dictionary<Guid, Type>> EventTypes = new(() => Reflector.GetInterestingTypes()
        .Where(type => type.IsSubclassOf(typeof(BrimloEvent)) && type.IsDefined(typeof(TemplateTypeAttribute)))
        .ToDictionary(type => type.GetCustomAttribute<TemplateTypeAttribute>()!.Id));

    /// <summary>The classes of live events, by the ids under which they are scheduled.</summary>
    public static IReadOnlyDictionary<Guid, Type> BrimloEventTypes => EventTypes.Value;

    /// <summary>
    /// None for an event that is damaged or of a kind that this version doesn't know: one bad entry of the schedule must not
    /// cost the player the others.
    /// </summary>
    public static BrimloEvent? FromScheduledEvent(IScheduledEvent? scheduled, IBrimloTimeProvider timeProvider)
    {
        if (scheduled?.Data == null)
        {
            return null;
        }

        try
        {
            var created = CreateEvent(scheduled.Type, scheduled.Name, ToJson(scheduled.Data));
            created?.SetTrackingInfo(scheduled);
            created?.SetTimeTables(scheduled, timeProvider);
            return created;
        }
        catch (Exception error) when (error is SerializationException or JsonException or ArgumentOutOfRangeException or OverflowException)
        {
            Log.Warning($"The live event \"{scheduled.Name}\" is left out. {error.Message}");
            return null;
        }
    }

    /// <summary>An event without its times. None for a kind that this version doesn't know.</summary>
    /// <exception cref="SerializationException">The payload is damaged.</exception>
    public static BrimloEvent? CreateEvent(Guid typeId, string name, JsonObject value)
    {
        if (!BrimloEventTypes.TryGetValue(typeId, out var type))
        {
            return null;
        }

        var created = (BrimloEvent)Activator.CreateInstance(type)!;
        SerializationParser.FromJsonOverwrite(value, created);
        created.Name = name;
        return created;
    }

    private static JsonObject ToJson(Map map) => JsonSerializer.SerializeToNode(map)!.AsObject();
}
