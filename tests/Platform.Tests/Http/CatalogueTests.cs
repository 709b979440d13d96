using System.Collections;
using System.Text.Json.Nodes;
using OmbrelNet.WebServices;

namespace Kelvar.Platform.Tests.Http;

using CreateGuildResponse = OmbrelNet.WebServices.CreateGuildResponse;

public sealed class CatalogueTests
{
    public static TheoryData<Type> Records => [.. typeof(Request<,>).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(Request)) && !type.IsAbstract)
        .SelectMany(type => type.BaseType!.GenericTypeArguments)
        .Distinct()];

    [Theory]
    [MemberData(nameof(Records))]
    public void What_requests_and_answers_hold_survives_the_way_through_JSON(Type type)
    {
        var sent = RequestHelper.ToJObject(Fill(type));
        Assert.Equal(type.GetProperties().Length, sent.Count);
        var received = RequestHelper.Deserialize(RequestHelper.Serialize(sent), type)!;
        Assert.Equal(sent.ToJsonString(), RequestHelper.ToJObject(received).ToJsonString());
    }

    [Fact]
    public void Names_and_codes_are_those_of_the_services()
    {
        var body = new GetGuildOnlineStoragesBody { GuildIdList = [5, 9], KeyList = ["a", "b"] };
        Assert.Equal([new("guildId", "5,9"), new("key", "a,b")], RequestHelper.GetParameters(body));
        Assert.Equal(["guildAlias"], RequestHelper.GetParameters(new GuildProfileBody { GuildAlias = "Embers" }).Keys);
        Assert.Equal("""{"accountIds":[1,2]}""", RequestHelper.ToJObject(new KickGuildMemberBody { AccountIds = { 1, 2 } }).ToJsonString());
        Assert.Equal(1, (int)RequestHelper.ToJObject(new CreateGuildBody { Type = GuildType.Closed })["type"]!);

        var refused = Read<CreateGuildResponse>("""{"failureReasonCode":"a"}""");
        Assert.Equal(CreateGuildResponse.FailureReasonCode.GuildAliasAlreadyExist, refused.FailureReason);
        Assert.Equal(CreateGuildResponse.FailureReasonCode.None, Read<CreateGuildResponse>("{}").FailureReason);
        Assert.Equal([GuildPermission.LeaveGuild], Read<GuildRole>("""{"permissions":["LEAVE_GUILD"]}""").Permissions);
    }

    private static T Read<T>(string json) => (T)RequestHelper.Deserialize(System.Text.Encoding.UTF8.GetBytes(json), typeof(T))!;

    /// <summary>A value with something in every member, so that one that gets lost is missed.</summary>
    private static object Fill(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
        {
            return "text";
        }

        if (type == typeof(JsonObject))
        {
            return new JsonObject { ["key"] = 7 };
        }

        if (type.IsEnum)
        {
            return Enum.GetValues(type).GetValue(1)!;
        }

        if (type.IsPrimitive)
        {
            return type == typeof(bool) ? true : Convert.ChangeType(7, type, System.Globalization.CultureInfo.InvariantCulture);
        }

        var record = Activator.CreateInstance(type)!;
        if (record is IDictionary map)
        {
            map["key"] = "text";
            return record;
        }

        foreach (var property in type.GetProperties())
        {
            if (property.GetValue(record) is ICollection list and not IDictionary)
            {
                var item = list.GetType().GetInterfaces().First(IsSequence).GenericTypeArguments[0];
                list.GetType().GetMethod("Add")!.Invoke(list, [Fill(item)]);
            }
            else
            {
                property.SetValue(record, Fill(property.PropertyType));
            }
        }

        return record;
    }

    private static bool IsSequence(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(IEnumerable<>);
}
