/*
 * Turns JSON text into schedule entries and reads them through BrimloHelper as live events, with
 * itself as the clock. Entry builds the ScheduledEvent, AsOnTheWire converts its payload into
 * nested maps, lists and plain values, and the Read methods pass the entry on. Time stands still
 * at Now, in milliseconds since the Unix epoch, until a test sets it.
 */
using System.Text.Json;
using Ombrel.Brimlo;
using OmbrelNet.GameServer;

namespace Kelvar.Game.Tests.LiveOps;

/// <summary>Entries of the live schedule, written as the planning tool writes them, and a clock for them that is set by hand.</summary>
internal sealed class Schedule : IBrimloTimeProvider
{
    public const string SpecialOffer = "ABAE4F54-1827-481B-B514-CCF8CC8914C0";
    public const string MultiOffer = "2D3D95A6-C839-4A38-969F-85EB7B7EA59D";
    public const string EarlyAccess = "98EA1595-6993-455F-AD86-E927604C0943";
    public const string Quest = "70B58BFA-E05F-4C4A-A3D8-75CC17D663D3";
    public const string Interstitial = "41C2D208-E70F-418B-B846-F17157B80BE9";
    public const string Skin = "388A18EE-1B3D-46E6-ABD5-C0E6C256E3A3";

    public Schedule() => BrimloController.RegisterBrimloTypeConverters();

    public long Now { get; set; }

    /// <summary>
    /// The payload has to be a JSON object, as an array would be converted to a list and fail the
    /// cast.
    /// </summary>
    public static ScheduledEvent Entry(string type, string payload, long start = 0, long end = 0) =>
        new() { Type = Guid.Parse(type), Name = "entry", Start = start, End = end, Data = (GameServerMap)AsOnTheWire(JsonElement.Parse(payload))! };

    public BrimloEvent? Read(ScheduledEvent entry) => BrimloHelper.FromScheduledEvent(entry, this);

    /// <summary>
    /// IsType accepts exactly T, so null or an event of a derived class fails the test here.
    /// </summary>
    public T Read<T>(string type, string payload, long start = 0, long end = 0) => Assert.IsType<T>(Read(Entry(type, payload, start, end)));

    public DateTimeOffset GetCurrentTime() => DateTimeOffset.FromUnixTimeMilliseconds(Now);

    /// <summary>
    /// Works from the outside in: {"a":[1,true]} becomes a map whose "a" is a list of the long 1
    /// and true. Numbers must be whole, because GetInt64 throws on 1.5.
    /// </summary>
    private static object? AsOnTheWire(JsonElement json)
    {
        if (json.ValueKind == JsonValueKind.Object)
        {
            var map = new GameServerMap();
            json.EnumerateObject().ToList().ForEach(property => map[property.Name] = AsOnTheWire(property.Value));
            return map;
        }

        return json.ValueKind switch
        {
            JsonValueKind.Array => json.EnumerateArray().Select(AsOnTheWire).ToList(),
            JsonValueKind.Number => json.GetInt64(),
            JsonValueKind.String => json.GetString(),
            JsonValueKind.Null => null,
            _ => json.GetBoolean(),
        };
    }
}
