/*
 * Holds the binary form of the records to that of the official Thrift library, and to fixed bytes
 * written out here. Random records go through both implementations; handmade bytes then show what
 * the reader skips, what it refuses and how deep it follows. Hex and Read at the end are the way
 * out to bytes and back into a fresh record. Two tests need no bytes: one for the text form, one
 * for marking enumerations.
 */
using System.Reflection;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.Rules.Tests.Data;

public class RecordWireTests
{
    /// <summary>
    /// Found by attribute, so a new record type is tested without being listed here. Sorting keeps
    /// the cases in the same order at each run.
    /// </summary>
    public static TheoryData<Type> RecordTypes => [.. typeof(IRecord).Assembly.GetTypes()
        .Where(type => type.GetCustomAttribute<RecordAttribute>() is not null)
        .OrderBy(type => type.FullName)];

    [Theory]
    [MemberData(nameof(RecordTypes))]
    public async Task Bytes_match_the_official_library_in_both_directions(Type type)
    {
        var random = new RandomRecords(seed: 20);
        for (var round = 0; round < 5; round++)
        {
            var record = random.Next(type);
            var bytes = SerializationUtils.SerializeToBinary(record);

            Assert.Equal(await OfficialThrift.Write(record), bytes);
            // The official library reads our bytes and writes them again, then our own reader does
            // the same. A field lost in reading would be missing from the second bytes, so the
            // records themselves need no comparison.
            Assert.Equal(bytes, await OfficialThrift.Write(await OfficialThrift.Read(bytes, type)));
            Assert.Equal(bytes, SerializationUtils.SerializeToBinary(Read(type, bytes)));
        }
    }

    [Fact]
    public void Writes_the_published_bytes()
    {
        // Type, number and value follow one another: 06 is a 16-bit number, 0001 the field, 0002
        // the value of X. The final 00 ends the record.
        Assert.Equal("0600010002060002000300", Hex(new Coordinates { X = 2, Y = 3 }));
        Assert.Equal("080001000000030800020000000A00", Hex(new SubscriptionLevelConfig { NbrCollectToLevelUp = 3, DailyRunes = 10 }));
        Assert.Equal("0800010000000100", Hex(new BattleAuthorityConfig()));
        Assert.Equal("00", Hex(new PlayerMove()));
    }

    [Fact]
    public void Text_shows_the_fields_that_are_set()
    {
        Assert.Equal("PlayerMove(XFrom: 2, YTo: 5)", new PlayerMove { XFrom = 2, YTo = 5 }.ToString());
        Assert.Equal("BattleEnemy(Type: Minion)", new BattleEnemy { Type = CharacterType.Minion, AdjustmentId = null }.ToString());
        // A number without a name in the enumeration is shown as the number itself.
        Assert.Equal("BattlePosition(Row: 7, Column: 2)", new BattlePosition { Row = (BattleRow)7, Column = 2.0 }.ToString());
    }

    [Fact]
    public void Skips_what_it_does_not_know_and_keeps_the_rest()
    {
        var writer = new ThriftWriter();
        writer.BeginField(ThriftType.List, 40);
        writer.BeginList(ThriftType.Map, 1);
        writer.BeginMap(ThriftType.String, ThriftType.Struct, 1);
        writer.Write("key");
        writer.BeginStruct();
        writer.BeginField(ThriftType.Bool, 1);
        writer.Write(true);
        writer.EndStruct();
        // Field 2 is known, but as a number. Text under its number must be skipped like an unknown
        // field, which leaves Row at Top.
        writer.BeginField(ThriftType.String, 2);
        writer.Write("a row is a number");
        writer.BeginField(ThriftType.I32, -1);
        writer.Write(5);
        writer.BeginField(ThriftType.I32, 1);
        writer.Write(4);
        // Field 1 comes twice, and the later value, 6, counts.
        writer.BeginField(ThriftType.I32, 1);
        writer.Write(6);
        writer.BeginStruct();
        writer.EndStruct();

        var position = new BattlePosition { Row = BattleRow.Top };
        var reader = new ThriftReader(writer.ToArray());
        position.Read(ref reader);

        Assert.Equal(6, position.Size);
        Assert.Equal(BattleRow.Top, position.Row);
    }

    /// <summary>
    /// Each must end in a ThriftException; any other exception fails the test too. The first claims
    /// 0x7FFFFFFF records and brings none, so the count can't be believed before the data is there.
    /// </summary>
    [Theory]
    [InlineData("0F00020C7FFFFFFF", "a list of two billion records")]
    [InlineData("0B0003FFFFFFFF", "a text of negative length")]
    [InlineData("0B00030000000561", "a text that ends early")]
    [InlineData("0F00020C0000000100", "a list without its stop")]
    [InlineData("6300010000", "an unknown type")]
    public void Damaged_data_is_refused(string hex, string because) =>
        Assert.True(Record.Exception(() => Read(typeof(BattleFormationData), Convert.FromHexString(hex))) is ThriftException, because);

    [Theory]
    [InlineData(63, true)]
    [InlineData(64, false)]
    public void Records_nest_sixty_four_levels_deep(int inner, bool fits)
    {
        // The innermost offer is a level itself: 63 wrappings make 64 levels and fit, 64 make 65
        // and don't.
        var offer = new Offer();
        for (var level = 0; level < inner; level++)
        {
            offer = new Offer { SubOffers = [offer] };
        }

        Assert.Equal(fits, Record.Exception(() => SerializationUtils.SerializeToBinary(offer)) is not ThriftException);
    }

    [Fact]
    public void Deep_unknown_lists_do_not_exhaust_the_stack()
    {
        // Five bytes open a list whose single element is the next list, a million deep. A stack
        // overflow would end the whole test process rather than fail one test, so skipping has to
        // stop with an exception.
        var lists = Enumerable.Repeat(new byte[] { (byte)ThriftType.List, 0, 0, 0, 1 }, 1_000_000).SelectMany(list => list);
        Assert.Throws<ThriftException>(() => Read(typeof(PlayerMove), [(byte)ThriftType.List, 0, 9, .. lists]));
    }

    [Fact]
    public void Marking_enumerations_reaches_nested_records()
    {
        var battle = new BattleData { Enemies = [new BattleEnemy { EnemyGuid = "mossback" }] };
        battle.MarkEnumerationsSet();
        // No enumeration was assigned above, so these marks come from the call alone. The fields
        // checked below must stay unmarked.
        Assert.True(battle.IsSet(6) && battle.Enemies[0].IsSet(2));
        Assert.False(battle.IsSet(7) || battle.Enemies[0].IsSet(4));
    }

    private static string Hex(IRecord record) => Convert.ToHexString(SerializationUtils.SerializeToBinary(record));

    private static IRecord Read(Type type, byte[] bytes)
    {
        var record = (IRecord)Activator.CreateInstance(type)!;
        var reader = new ThriftReader(bytes);
        record.Read(ref reader);
        return record;
    }
}
