using System.ComponentModel;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class RecordCodecTests
{
    private enum Speed
    {
        Normal,
        FastMode,

        [WireName("X")]
        Extreme,

        [WireName(null)]
        Unclear,
    }

    private class Base
    {
        [SfcParameter("_x", optional: true)]
        private string? _hidden = "h";

        public string? Hidden => _hidden;
    }

    private sealed class Nest : Base
    {
        [SfcParameter("b")]
        public long Eggs { get; set; }

        [SfcParameter("a", optional: true)]
        public string? Name { get; set; }

        [SfcParameter("Z", optional: true)]
        public List<int> Sizes { get; } = [1];

        [SfcParameter("ab", optional: true), DefaultValue(-1)]
        public int? Progress { get; set; }

        [SfcParameter("e", optional: true)]
        public Speed? Speed { get; set; }

        [SfcParameter("n", optional: true)]
        public Nest? Inner { get; set; }

        [SfcParameter("m", optional: true)]
        public Dictionary<long, long>? Counts { get; set; }

        [SfcParameter("t", optional: true)]
        public DateTimeOffset? Time { get; set; }
    }

    private sealed class NestReply : SfcResponse
    {
        [SfcParameter("v")]
        public string? Value { get; set; }

        [SfcParameter("k")]
        public string? Name { get; set; }
    }

    private sealed class Strict
    {
        [SfcParameter("a")]
        public string? Name { get; set; }
    }

    private sealed class Twins
    {
        [SfcParameter("sia")]
        public long First { get; set; }

        [SfcParameter("sia")]
        public long Second { get; set; }
    }

    [Fact]
    public void Members_are_written_in_key_order_and_absent_optional_ones_left_out() => Assert.Equal(
        "12 00 03 00 01 5A 11 00 01 04 00 00 00 01 00 02 5F 78 08 00 01 68 00 01 62 05 00 00 00 00 00 00 00 05",
        Encode(new Nest { Eggs = 5 }));

    [Fact]
    public void An_absent_required_member_stops_the_writing()
    {
        var error = Assert.Throws<MissingNonOptionalParameterException>(() => Encode(new Strict()));
        Assert.Equal($"Non optional game server parameter 'a' for request '{typeof(Strict).FullName}' is null", error.Message);
    }

    [Fact]
    public void A_record_takes_values_of_every_kind()
    {
        var nest = Read(new Nest(), new GameServerMap
        {
            ["b"] = "5",
            ["Z"] = new List<object?> { 2, 3L },
            ["_x"] = "seen",
            ["m"] = new GameServerMap { ["7"] = 1 },
            ["n"] = new GameServerMap { ["b"] = (byte)9 },
            ["t"] = 5L,
            ["unknown"] = 1,
        });

        Assert.Equal(5, nest.Eggs);
        Assert.Equal([1, 2, 3], nest.Sizes);
        Assert.Equal("seen", nest.Hidden);
        Assert.Equal(1, nest.Counts![7]);
        Assert.Equal(9, nest.Inner!.Eggs);
        Assert.Equal(5, nest.Time!.Value.ToUnixTimeMilliseconds());
        Assert.Equal(-1, nest.Progress);
        Assert.Null(nest.Name);
    }

    [Theory]
    [InlineData("FastMode", Speed.FastMode)]
    [InlineData("fastmode", Speed.FastMode)]
    [InlineData("1", Speed.FastMode)]
    [InlineData("X", Speed.Extreme)]
    [InlineData(1, Speed.Unclear)]
    [InlineData(false, Speed.Unclear)]
    public void Enumerations_are_read_by_any_of_their_names(object raw, object expected) =>
        Assert.Equal(expected, SfcRecords.ConvertValue(typeof(Speed), raw));

    [Fact]
    public void An_enumeration_without_a_nameless_member_takes_numbers() =>
        Assert.Equal(SendingState.Done, SfcRecords.ConvertValue(typeof(SendingState), 9));

    [Theory]
    [InlineData("b", null, "null", "System.Int64")]
    [InlineData("Z", "x", "System.String", "System.Collections.Generic.List`1")]
    [InlineData("e", "slow", "System.String", "System.Nullable`1")]
    public void A_value_of_a_wrong_kind_names_both_kinds(string key, object? value, string received, string expected)
    {
        var error = Assert.Throws<TypeMismatchException>(() => Read(new Nest(), new GameServerMap { [key] = value }));
        Assert.StartsWith($"Type mismatch: received {received} and expected {expected}", error.Message);
    }

    [Fact]
    public void Only_a_successful_reply_must_be_complete()
    {
        var error = Assert.Throws<MissingNonOptionalParameterException>(
            () => Read(new NestReply(), new GameServerMap { ["ok"] = true, ["s"] = 1L }));
        Assert.Contains("'k, v'", error.Message);

        Assert.False(Read(new NestReply(), new GameServerMap { ["ok"] = false }).Ok);
    }

    [Fact]
    public void Two_members_with_one_key_are_both_read_but_never_written()
    {
        var twins = Read(new Twins(), new GameServerMap { ["sia"] = 4L });

        Assert.Equal((4, 4), (twins.First, twins.Second));
        Assert.Throws<InvalidOperationException>(() => Encode(twins));
    }

    private static T Read<T>(T record, GameServerMap map)
        where T : class
    {
        SfcRecords.InitializeObject(record, map);
        return record;
    }

    private static string Encode(object record)
    {
        using var writer = new SfcWriter();
        SfcSerializer.Serialize(writer, record, enumToLower: true);
        return Bytes.ToText(writer.Written);
    }
}
