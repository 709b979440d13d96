/*
 * Fills one payload with the kinds of value that live events carry, compares its JSON with a
 * literal text, and reads that JSON back into an empty payload. A second test hands over fields
 * that are incomplete or of the wrong kind and expects an exception that opens with the key
 * concerned. Both go through SerializationParser and depend on the converters that the constructor
 * registers, which xUnit runs anew before each test case.
 */
using System.Numerics;
using System.Runtime.Serialization;
using System.Text.Json.Nodes;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;
using Zodireru.Shop;
using Currency = Zodireru.Shop.Currency;

namespace Kelvar.Game.Tests.LiveOps;

/// <summary>What the payloads of live events may hold.</summary>
public sealed class PayloadTests
{
    public PayloadTests() => BrimloController.RegisterBrimloTypeConverters();

    [Fact]
    public void A_payload_is_read_as_it_was_written()
    {
        var payload = new Payload
        {
            Name = "a",
            Price = new() { Currency = Currency.HardCash, Cost = 5 },
            Tint = new Color(1, 0.5f, 0),
            Places = [new(1, 2), new(-0.25f, 0)],
            Corner = new(1, 2, 3),
            Share = 0.1234567891,
            Until = DateTimeOffset.UnixEpoch.AddSeconds(5),
            Pause = TimeSpan.FromMinutes(1),
            Dragon = new() { Id = "ramtu", DatabaseId = "Dragons" },
        };

        var written = SerializationParser.Serialize(payload);

        // Fractions are written as whole numbers, ten million to the unit: 0.5 becomes 5000000 and
        // -0.25 becomes -2500000. Times are in milliseconds, so five seconds give 5000 and a
        // minute 60000. The literal is wrapped for reading only, and its line breaks are removed
        // before the comparison.
        Assert.Equal("""
            {"name":"a","price":{"currency":"hardcash","cost":5,"productKey":null,"buyLimit":-1,"buyLimitCooldown":-1},
            "tint":{"r":10000000,"g":5000000,"b":0,"a":10000000},"places":[{"x":10000000,"y":20000000},{"x":-2500000,"y":0}],
            "corner":{"x":10000000,"y":20000000,"z":30000000},"share":1234567,"until":5000,"pause":60000,"dragon":"ramtu|Dragons"}
            """.ReplaceLineEndings(""), written.ToJsonString());
        var read = new Payload();
        SerializationParser.FromJsonOverwrite(written, read);
        Assert.Equal(written.ToJsonString(), SerializationParser.Serialize(read).ToJsonString());
        // Comparing the two texts can't show what the first writing dropped, so the values are
        // compared too. Share had ten decimals and comes back with seven, as 1234567
        // ten-millionths.
        Assert.Equal((payload.Tint, payload.Corner, 0.1234567, payload.Until), (read.Tint, read.Corner, read.Share, read.Until));
    }

    [Theory]
    [InlineData("""{"tint": {"r": 1, "g": 1, "b": 1}}""")]
    [InlineData("""{"corner": 5}""")]
    [InlineData("""{"until": "soon"}""")]
    public void What_lacks_a_part_is_refused_with_its_key(string json)
    {
        var fields = JsonNode.Parse(json)!.AsObject();

        var error = Assert.Throws<SerializationException>(() => SerializationParser.FromJsonOverwrite(fields, new Payload()));

        // Single demands that each case has exactly one field, since the message has to begin with
        // that field's key in quotes.
        Assert.StartsWith($"\"{fields.Single().Key}\": ", error.Message);
    }

    /// <summary>
    /// The expected text above lists the keys in the order of these properties, so the two have to
    /// be changed together.
    /// </summary>
    private sealed class Payload : BrimloObject
    {
        [WireName("name")] public string? Name { get; set; }

        [WireName("price")] public PricePriorityObjectV2? Price { get; set; }

        [WireName("tint")] public Color Tint { get; set; }

        [WireName("places")] public Vector2[] Places { get; set; } = [];

        [WireName("corner")] public Vector3 Corner { get; set; }

        [WireName("share")] public double Share { get; set; }

        [WireName("until")] public DateTimeOffset Until { get; set; }

        [WireName("pause")] public TimeSpan Pause { get; set; }

        [WireName("dragon")] public DragonDataReference? Dragon { get; set; }
    }
}
