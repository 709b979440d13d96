/*
 * Changes replies between the real server and the game, then checks that a bad reply is refused as
 * a whole. A test takes a snapshot of the player model, hangs a fault on the wire, sends the
 * command and compares the snapshots. It then removes the fault and repeats the command, which
 * must now succeed. The wire holds one handler at a time and is shared by all commands, so each
 * fault is bound to one command id.
 */
using System.Text.Json;
using Kelvar.Data;
using OmbrelNet.GameServer;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Backend;

/// <summary>The server's real answers, spoiled on their way to the game.</summary>
public sealed class BrokenReplyTests : IDisposable
{
    /// <summary>
    /// An amount that is easily recognised: finding it in the model proves that the server's state
    /// was taken over.
    /// </summary>
    private const int CoinsOnServer = 777;

    /// <summary>
    /// Each fault damages a single spot of a reply that is otherwise whole, so the error message
    /// can be tied to that spot. The names are the keys used by the theory's rows.
    /// </summary>
    private static readonly Dictionary<string, Action<GameServerMap>> Faults = new()
    {
        ["no state"] = reply => reply.Remove("content"),
        ["no dragons"] = reply => Content(reply).Remove("drg"),
        ["null for the dragons"] = reply => Content(reply)["drg"] = null,
        ["no amount"] = reply => Last(reply, "res").Remove("amt"),
        ["text for a level"] = reply => Last(reply, "drg")["lvl"] = "high",
        ["number for a list"] = reply => Content(reply)["trust"] = 3,
        ["unknown rarity"] = reply => Last(reply, "egg")["rar"] = "mythic",
    };

    private readonly TamperingWire _wire = new();
    private readonly ServedGame _served;

    public BrokenReplyTests()
    {
        _served = new ServedGame(_wire);
        // The egg is needed by the fault that spoils the last egg's rarity, which would find
        // nothing to change in an empty list.
        _served.ChangeOnServer(player =>
        {
            player.Wallet[ResourceType.Coin] = CoinsOnServer;
            player.Game.Eggs.Add(new PlayerEggData { Uid = "egg", Species = "Sailwing", Rarity = EggRarity.Rare });
            player.Game.Dragons[0].Level++;
        });
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public void Dispose()
    {
        // The game uses the wire, so it has to be closed first.
        _served.Dispose();
        _wire.Dispose();
    }

    [Theory]
    [InlineData("no state", "parameter(s) 'content'")]
    [InlineData("no dragons", "parameter(s) 'drg'")]
    [InlineData("null for the dragons", "parameter(s) 'drg'")]
    [InlineData("no amount", "parameter(s) 'amt'")]
    [InlineData("text for a level", "received System.String and expected System.Int32")]
    [InlineData("number for a list", "received System.Int32 and expected System.Collections.Generic.List")]
    [InlineData("unknown rarity", "expected Kelvar.EggRarity")]
    public void A_broken_state_fails_with_its_reason_and_nothing_of_it_is_taken(string fault, string reason)
    {
        // The snapshot is taken just before the fault, so whatever the constructor set up is
        // already part of it.
        var before = Describe();
        Spoil("n.player.get", Faults[fault]);

        var error = _served.AskInVain(ServedGame.FetchPlayer());

        Assert.Equal(ErrorType.RequestInvalidResponse, error.ErrorType);
        Assert.Contains(reason, error.Message);
        Assert.Equal(before, Describe());

        _wire.OnReply = null;
        // The same command now brings the coins and the egg, which shows that the refusal left
        // nothing behind that blocks a later answer.
        _served.Ask(ServedGame.FetchPlayer());
        Assert.Equal((CoinsOnServer, EggRarity.Rare), (Player.GetResourceAmount(ResourceType.Coin), Player.Eggs["egg"].Rarity));
    }

    [Fact]
    public void A_collection_whose_answer_is_broken_changes_nothing_and_can_be_tried_again()
    {
        var (before, collect) = (Describe(), ApplicationFacade.GetEventBus<ResourcesEventBus>().CollectResource);
        // The coins in this reply are left whole and only the building's part is spoiled. A game
        // that took the coins before reading the building would fail the comparison below.
        Spoil("n.meadhall.collect", reply => ((GameServerMap)reply["bld"]!)["zrt"] = "soon");
        // Ten minutes let the hall produce something to collect.
        _served.Game.Stage.Clock.Advance(TimeSpan.FromMinutes(10));

        collect.Invoke(ResourceType.Coin);
        _served.CatchUp();
        Assert.Equal(before, Describe());

        _wire.OnReply = null;
        collect.Invoke(ResourceType.Coin);
        // The first collection was spoiled, so only the second can lift the amount above 777.
        _served.Game.RunUntil(() => Player.GetResourceAmount(ResourceType.Coin) > CoinsOnServer);
    }

    private static GameServerMap Content(GameServerMap reply) => (GameServerMap)reply["content"]!;

    /// <summary>
    /// The last entry is chosen on purpose: those before it are read without trouble, so a reader
    /// that stored entries one by one would be found out.
    /// </summary>
    private static GameServerMap Last(GameServerMap reply, string list) => (GameServerMap)((List<object?>)Content(reply)[list]!)[^1]!;

    /// <summary>
    /// Text is a copy by value. Comparing the live objects would prove nothing, as a change would
    /// show on both sides.
    /// </summary>
    private static string Describe() => JsonSerializer.Serialize(new object[]
    {
        Player.CaptureResources(), Player.Dragons.AllDragons, Player.Eggs, Player.GetTeams(), Player.GetTrusts(), Player.Buildings, Player.BuildingsState,
    });

    /// <summary>
    /// Replaces whatever handler was there. Replies to other commands pass unchanged, so the rest
    /// of the game keeps running during the test.
    /// </summary>
    private void Spoil(string command, Action<GameServerMap> fault) => _wire.OnReply = (id, reply) =>
    {
        if (id == command)
        {
            fault(reply);
        }
    };
}
