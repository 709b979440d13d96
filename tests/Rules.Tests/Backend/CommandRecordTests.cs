/*
 * Checks the records that game and server exchange, and some rules of the data in them. The round
 * trip finds the record types by reflection, fills each with random values through the same member
 * list that the serializer's library offers, and compares the bytes before and after. The other
 * tests use small records made by hand.
 */
using System.Collections;
using System.Reflection;
using Kelvar.Data;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.GameServer;

namespace Kelvar.Rules.Tests.Backend;

public class CommandRecordTests
{
    /// <summary>
    /// The fixed seed gives each case the same values on each run, so a failure can be repeated.
    /// </summary>
    private readonly Random _random = new(7);

    /// <summary>
    /// A new record type with such an attribute is tested without being listed here. Abstract ones
    /// can't be created, and sorting keeps the order of cases stable.
    /// </summary>
    public static TheoryData<Type> Records => [.. typeof(BackendResponse).Assembly.GetTypes()
        .Where(type => !type.IsAbstract && type.IsDefined(typeof(SfcBaseAttribute)))
        .OrderBy(type => type.FullName)];

    [Theory]
    [MemberData(nameof(Records))]
    public void Nothing_is_lost_on_the_wire(Type type)
    {
        var sent = Fill(type);
        var bytes = Write(sent);

        var received = Activator.CreateInstance(type)!;
        var reader = new SfcReader(bytes);
        SfcRecords.InitializeObject(received, (GameServerMap)SfcSerializer.DeserializeValue(ref reader)!);

        // Bytes are compared, which needs no equality on the records: a member lost in reading
        // would be missing from the second writing.
        Assert.Equal(bytes, Write(received));
    }

    [Fact]
    public void Every_command_has_an_id_of_its_own_and_a_reply()
    {
        var registry = new ReflectionInformation(typeof(BackendResponse).Assembly.GetTypes());

        Assert.All(registry.RequestClasses, command => Assert.Contains(command.Key, registry.GameServerEventClasses));
        // A command may share the general reply, as this one does, or have a type of its own, as
        // the next.
        Assert.Equal(typeof(BackendResponse), registry.GameServerEventClasses["n.nurturing.end"]);
        Assert.Equal(typeof(CollectResourceResponse), registry.GameServerEventClasses["n.fishery.collect"]);
        Assert.Equal(6, new ValidateMissionsRequest().BuildingType);
    }

    [Theory]
    [InlineData("True", true)]
    [InlineData("TRUE", true)]
    [InlineData("1", false)]
    public void Buildings_tell_their_news_as_text(string text, bool expected)
    {
        var buildings = new BuildingsStateData
        {
            BuildingsLevelsEntryPoint = [new() { Building = 1, Level = 2, Nwu = text }, new() { Building = 3 }],
        };

        Assert.Equal(expected, buildings.IsBuildingNewlyUpgraded(BuildingType.Meadery));
        Assert.True(buildings.GetBuildingUnlocked(BuildingType.Meadery));
        Assert.False(buildings.GetBuildingUnlocked(BuildingType.Hatchery));
        Assert.False(buildings.IsBuildingNewlyUnlocked(BuildingType.Barge));
    }

    [Fact]
    public void The_pieces_of_a_database_are_joined_once()
    {
        var response = new GetDatabaseResponse { TruncatedDatabase = ["AB", "CD"] };

        Assert.Equal("ABCD", response.GetConcatenatedCompressed());
        // The second call must give the same text and not join the pieces again.
        Assert.Equal("ABCD", response.GetConcatenatedCompressed());
        Assert.Equal("", new GetDatabaseResponse().GetConcatenatedCompressed());
    }

    [Fact]
    public void Common_loot_of_one_kind_stacks_and_rare_loot_comes_first()
    {
        var coins = new LootItem { ResourcePair = new() { Type = ResourceType.Coin, Amount = 5 } };
        var more = new LootItem { ResourcePair = new() { Type = ResourceType.Coin, Amount = 2 }, ReceivedOrderIndex = 4 };
        var rare = new LootItem { IsRare = true, ResourcePair = new() { Type = ResourceType.Coin, Amount = 1 }, ReceivedOrderIndex = 9 };

        Assert.True(coins.StackOnto(more));
        // The amount goes to the argument: 5 + 2 = 7.
        Assert.Equal(7, more.ResourcePair.Amount);
        Assert.False(rare.StackOnto(more));
        Assert.False(new LootItem { DragonGuid = "d" }.StackOnto(new LootItem { DragonGuid = "d" }));
        // Rarity outweighs the order of receipt, so the rare item leads in spite of its index 9.
        // Among common ones the lower index comes first.
        Assert.Equal([rare, coins, more], new[] { more, coins, rare }.Order());
        Assert.False(new LootItem { DragonGuid = "d", TrustPoints = new() }.IsValid());
    }

    private static byte[] Write(object record)
    {
        using var writer = new SfcWriter();
        SfcSerializer.Serialize(writer, record, enumToLower: true);
        return writer.Written.ToArray();
    }

    private object Fill(Type type)
    {
        var record = Activator.CreateInstance(type)!;
        foreach (var member in SfcRecords.GetGameServerParameters(type))
        {
            // Required members are always set. Optional ones are left out when the draw from 0, 1
            // and 2 gives 0, so about a third are missing and absence is tested too.
            if (!member.Attribute.Optional || _random.Next(3) > 0)
            {
                member.Accessor.Set(record, Value(member.Accessor.Type));
            }
        }

        return record;
    }

    /// <summary>
    /// The order of the arms matters: a nullable type is generic as well and must be unwrapped
    /// before the arm for collections. Enums take their second value, so they need at least two.
    /// Whatever matches nothing else is filled as a nested record and needs a constructor without
    /// parameters.
    /// </summary>
    private object Value(Type type) => type switch
    {
        _ when type == typeof(string) => $"é{_random.Next()}",
        _ when type == typeof(bool) => _random.Next(2) == 0,
        _ when type == typeof(int) => _random.Next(),
        _ when type == typeof(long) => _random.NextInt64(),
        _ when type == typeof(GameServerMap) => new GameServerMap { ["a"] = _random.Next() },
        { IsEnum: true } => type.GetEnumValues().GetValue(1)!,
        _ when Nullable.GetUnderlyingType(type) is { } value => Value(value),
        { IsGenericType: true } => Collection(type),
        _ => Fill(type),
    };

    // Lists that hold themselves end sooner or later.
    private object Collection(Type type)
    {
        var collection = Activator.CreateInstance(type)!;
        var types = type.GetGenericArguments();
        // Zero to two entries, one on average, which keeps nested records from growing without
        // end.
        for (var count = _random.Next(3); count > 0; count--)
        {
            if (collection is IDictionary map)
            {
                // Setting by key lets a repeated random key replace the earlier entry, where
                // adding would throw.
                map[Value(types[0])] = Value(types[1]);
            }
            else
            {
                ((IList)collection).Add(Value(types[0]));
            }
        }

        return collection;
    }
}
