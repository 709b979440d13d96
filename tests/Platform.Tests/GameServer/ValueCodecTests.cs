using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class ValueCodecTests
{
    public static TheoryData<object?, string> Values => new()
    {
        { null, "00" },
        { true, "01 01" },
        { (byte)255, "02 FF" },
        { (short)300, "03 01 2C" },
        { -2, "04 FF FF FF FE" },
        { 1L, "05 00 00 00 00 00 00 00 01" },
        { "é", "08 00 02 C3 A9" },
        { "", "08 00 00" },
        { new List<object?>(), "11 00 00" },
        { new List<object?> { 1, "a" }, "11 00 02 04 00 00 00 01 08 00 01 61" },
        { new GameServerMap { ["a"] = 1 }, "12 00 01 00 01 61 04 00 00 00 01" },
    };

    [Theory]
    [MemberData(nameof(Values))]
    public void Values_have_their_exact_bytes_and_come_back(object? value, string bytes)
    {
        Assert.Equal(bytes, Encode(value));
        Assert.Equal(value, Decode(bytes));
    }

    [Fact]
    public void Other_kinds_travel_as_texts_numbers_and_objects()
    {
        Assert.Equal("08 00 01 43", Encode(RetryState.Critical));
        Assert.Equal("08 00 04 64 6F 6E 65", Encode(SendingState.Done));
        Assert.Equal("05 00 00 00 00 00 00 00 07", Encode(DateTimeOffset.FromUnixTimeMilliseconds(7)));
        Assert.Equal("12 00 01 00 01 37 05 00 00 00 00 00 00 00 01", Encode(new Dictionary<int, long> { [7] = 1 }));
        Assert.Equal("12 00 00", Encode(new byte[] { 0, 0 }));
        Assert.Equal(4 + 35, Encode(Guid.Empty).Split(' ').Length);
    }

    [Fact]
    public void The_last_of_equal_keys_counts() =>
        Assert.Equal(2, ((GameServerMap)Decode("12 00 02 00 01 6B 04 00 00 00 01 00 01 6B 04 00 00 00 02")!)["k"]);

    [Fact]
    public void Values_that_cannot_travel_are_refused_and_not_sent_as_something_else()
    {
        Assert.Throws<NotSupportedException>(() => Encode(1.5));
        Assert.Throws<NotSupportedException>(() => Encode(1u));
        Assert.Equal(3 + 65535, Encode(new string('x', 65535)).Split(' ').Length);
        Assert.Throws<ArgumentOutOfRangeException>("length", () => Encode(new string('x', 65536)));
        Assert.Throws<ArgumentOutOfRangeException>("length", () => Encode(new int[65536]));
    }

    [Fact]
    public void Bad_data_fails_with_its_reason()
    {
        Assert.Contains("'6'", Assert.Throws<UnsupportedDataTypeException>(() => Decode("06 00")).Message);
        Assert.Throws<EndOfStreamException>(() => Decode("05 00 00"));
        Assert.Throws<EndOfStreamException>(() => Decode("11 FF FF 00"));
        Assert.Throws<EndOfStreamException>(() => Decode("08 00 05 61"));
    }

    [Fact]
    public void Nesting_ends_at_the_limit()
    {
        Assert.NotNull(Decode(string.Join(' ', Enumerable.Repeat("11 00 01", SfcSerializer.DeepestNesting)) + " 00"));
        Assert.Throws<InvalidDataException>(() => Decode(string.Join(' ', Enumerable.Repeat("11 00 01", 100_000))));
    }

    [Fact]
    public void A_map_gives_values_of_their_exact_kind_only()
    {
        var map = new GameServerMap { ["number"] = 5, ["nothing"] = null };

        Assert.False(map.TryGetValue<short>("missing", out var absent));
        Assert.Equal(0, absent);
        Assert.Throws<InvalidCastException>(() => map.TryGetValue<short>("number", out _));
        Assert.Throws<InvalidCastException>(() => map.TryGetValue<short>("nothing", out _));
        Assert.True(map.TryGetValue<string>("nothing", out var text));
        Assert.Null(text);
        Assert.True(((ICollection<KeyValuePair<string, object?>>)map).Remove(new("number", 6)));
        Assert.False(map.ContainsKey("number"));
    }

    private static string Encode(object? value)
    {
        using var writer = new SfcWriter();
        SfcSerializer.Serialize(writer, value, enumToLower: true);
        return Bytes.ToText(writer.Written);
    }

    private static object? Decode(string bytes)
    {
        var reader = new SfcReader(Bytes.Of(bytes));
        return SfcSerializer.DeserializeValue(ref reader);
    }
}
