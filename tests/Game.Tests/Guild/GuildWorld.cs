using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.Web;
using OmbrelNet.Framework;

namespace Kelvar.Game.Tests.Guilding;

/// <summary>Players who send the web services' commands about guilds, without a game.</summary>
internal sealed class GuildWorld(ServiceWorld world)
{
    private readonly WebCommandTable _commands = new(world);

    public Guilds Guilds => world.Guilds;

    public long Named(string alias) => Guilds.All.Single(guild => guild.Alias.Text == alias).Id;

    /// <summary>One with a name, the level for guilds and some runes.</summary>
    public long AddPlayer(int level = 10, int runes = 150)
    {
        var id = world.Accounts.Create(new(LocalServices.Accounts.CredentialKind.Google, Guid.NewGuid().ToString())).Id;
        world.Newcomer = null;
        world.ChangePlayer(id, player => (player.Account.GamerId, player.Wallet[ResourceType.Xp]) = ($"Rider#{id:D4}", player.Content.Curves.GetXpForPlayerLevel(level)));
        world.ChangePlayer(id, player => player.Wallet[ResourceType.Rune] = runes);
        return id;
    }

    /// <param name="body">JSON, with single quotes. It also serves as the parameters of an address.</param>
    public JsonNode Send(long caller, string command, string body = "{}")
    {
        var content = JsonNode.Parse(body.Replace('\'', '"'))!.AsObject();
        world.Due.CatchUp();
        var answer = world.AsAWhole(() => _commands.Find(command)!(new(world.Accounts.Find(caller)!, content.ToDictionary(part => part.Key, part => $"{part.Value}"), content)));
        return JsonSerializer.SerializeToNode(answer, JsonDefaults.Options)!;
    }

    /// <summary>The letter by which the server refuses, wherever in the answer it stands; empty for success.</summary>
    public string Try(long caller, string command, string body = "{}") => FindRefusal(Send(caller, command, body));

    public long Found(long caller, string alias, bool isClosed = false) =>
        (long)Send(caller, "createGuild", $"{{'guildAlias':'{alias}','guildDescription':'Hello','type':{(isClosed ? 1 : 0)}}}")["guildId"]!;

    public static void Wait(TestWorld test, TimeSpan time)
    {
        test.Clock.Advance(time);
        test.World.Due.CatchUp();
    }

    private static string FindRefusal(JsonNode? node) => node switch
    {
        JsonObject answer when answer["failureReasonCode"] is JsonValue code => code.TryGetValue<string>(out var letter) && letter.Length == 1 ? letter : "",
        JsonObject answer => string.Concat(answer.Select(part => FindRefusal(part.Value))),
        JsonArray list => string.Concat(list.Select(FindRefusal)),
        _ => "",
    };
}
