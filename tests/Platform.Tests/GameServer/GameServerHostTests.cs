/*
 * Tests the game server host over loopback, mostly with raw clients that can send what a proper
 * client would not, and also the listener and the account store beneath it. Each test gets its own
 * server on a free port and its own temporary folder, so accounts start from nothing and the first
 * one has id 1. Tests that look at saved data open a second store on the same folder.
 */
using System.Net;
using System.Net.Sockets;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.GameServer;
using Kelvar.LocalServices.Storage;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class GameServerHostTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("accounts").FullName;
    private readonly GameServerHost _server;

    public GameServerHostTests() => _server = new GameServerHost(
        new ServiceWorld(_folder, TimeProvider.System, new Random(1), "abcde"), port: 0, typeof(GameServerHostTests).Assembly);

    /// <summary>
    /// Each action gets a client that has connected but not shaken hands. Cases that are about a
    /// later stage therefore go through Send or SendAgain, which shake hands first; otherwise they
    /// would be cut off for the wrong reason. The text becomes the failure message.
    /// </summary>
    public static TheoryData<string, Action<RawClient>> Violations => new()
    {
        { "no handshake", client => client.Send(new TimeRequest()) },
        { "unreadable message", client => client.Send([0x80, 0, 1, 6]) },
        { "length without end", client => client.Send([0x88, 0xFF, 0xFF, 0xFF, 0xFF]) },
        { "wrong signature", client => Send(client, new TimeRequest(), signature: new string('0', 32)) },
        { "no signature", client => Send(client, new TimeRequest(), signature: "") },
        { "command before the login", client => Send(client, new NumberRequest()) },
        { "unknown command before the login", client => Send(client, new UnknownRequest()) },
        { "used sequence id", client => SendAgain(client, sequenceId: 1) },
        { "sequence id of long ago", client => SendAgain(client, sequenceId: -100) },
    };

    public void Dispose()
    {
        // The server must have stopped before the folder goes, because its accounts are stored
        // there.
        _server.DisposeAsync().AsTask().Wait(Transport.Limit);
        Directory.Delete(_folder, recursive: true);
    }

    [Theory]
    [MemberData(nameof(Violations))]
    public void Whoever_breaks_the_rules_is_cut_off_and_nobody_else(string rule, Action<RawClient> violate)
    {
        // The honest client logs in before the violation, so the test shows that a session already
        // running survives it.
        using var honest = new RawClient(_server);
        honest.LogIn();
        using var client = new RawClient(_server);

        violate(client);

        Assert.True(client.IsClosed(), rule);
        honest.Send(new NumberRequest { Number = 3 });
        // The token update that follows the login is still unread, so it comes before the answer
        // to the command.
        Assert.IsType<GameUpdateToken>(honest.Read());
        Assert.Equal("3", Assert.IsType<NumberResponse>(honest.Read()).Echo);
    }

    [Fact]
    public void A_player_whose_connection_goes_on_with_another_account_is_away()
    {
        using var client = new RawClient(_server);
        client.LogIn("Ana");
        Assert.IsType<GameUpdateToken>(client.Read());
        // The second login goes over the same connection, with the salt of the first session
        // dropped.
        client.Salt = null;
        client.SendLogin("Ben");
        // Waits for the server to respond to the second login before the online list is looked at.
        client.Read();

        // Ana got id 1 and Ben id 2. Only 2 may remain, although Ana's connection was never
        // closed.
        Assert.Equal([2], _server.World.Online.AccountIds);
    }

    /// <summary>Else it would put the player back to what he had before the command.</summary>
    [Fact]
    public void News_from_before_a_command_comes_before_its_answer()
    {
        using var client = new RawClient(_server);
        client.LogIn();
        // Takes the token update of the login off the stream, so that the one read below can only
        // be the pushed one.
        client.Read();
        // Set after the login, so the push to account 1 is brought about by the command below and
        // not by logging in.
        _server.World.Doorkeeper = _ => _server.World.Online.Push(1, new GameUpdateToken { Token = "news" });

        client.Send(new NumberRequest { Number = 3 });

        Assert.IsType<GameUpdateToken>(client.Read());
        Assert.IsType<NumberResponse>(client.Read());
    }

    [Fact]
    public async Task A_client_that_cannot_be_served_does_not_keep_the_next_one_out()
    {
        // Completed only by the second client, because the callback throws for the first. Waiting
        // for it proves that the accept loop went on after the exception.
        var served = new TaskCompletionSource();
        var isFirst = true;
        using var listener = new LoopbackListener(port: 0);
        var accepting = listener.AcceptAsync(socket =>
        {
            socket.Dispose();
            if (isFirst)
            {
                isFirst = false;
                throw new SocketException((int)SocketError.ConnectionReset);
            }

            served.SetResult();
        });

        for (var client = 0; client < 2; client++)
        {
            using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
            await socket.ConnectAsync(IPAddress.Loopback, listener.Port);
        }

        await served.Task.WaitAsync(Transport.Limit);
        // Disposing the listener has to end the accept loop normally, since awaiting it would
        // rethrow a failure.
        listener.Dispose();
        await accepting.WaitAsync(Transport.Limit);
    }

    [Fact]
    public void An_account_is_found_again_after_a_restart()
    {
        using (var client = new RawClient(_server))
        {
            client.LogIn("Ben");
            client.Send(new UpdateUserInfoRequest { AccountProgressionLevel = 7 });
            // Skips the token update that comes before the answer.
            client.Read();
            Assert.True(Assert.IsType<UpdateUserInfoResponse>(client.Read()).Ok);
        }

        // A new store on the same folder knows only what was saved, which is how the restart is
        // played; the server itself keeps running.
        var account = new AccountStore(new DocumentStore(_folder, AccountStore.Shelf)).FindOwner(CredentialKind.Visitor, "Ben");

        Assert.Equal((7, 1, "raw"), (account!.ProgressionLevel, account.SessionCount, account.DeviceUid));
    }

    [Fact]
    public void A_change_that_fails_leaves_the_account_as_it_was()
    {
        var accounts = new AccountStore(new DocumentStore(_folder, AccountStore.Shelf));
        var id = accounts.Create(Credential.OfVisitor("Cleo", "secret")).Id;

        // The level is changed before the exception, so a store that handed out its live account
        // would keep the 99.
        Assert.Throws<InvalidOperationException>(() => accounts.Change(id, account =>
        {
            account.ProgressionLevel = 99;
            throw new InvalidOperationException();
        }));

        // The first check asks the store that ran the change, the second a new one that must read
        // from the folder. Both must still give the starting level 1.
        Assert.Equal(1, accounts.Find(id)!.ProgressionLevel);
        Assert.Equal(1, new AccountStore(new DocumentStore(_folder, AccountStore.Shelf)).Find(id)!.ProgressionLevel);
    }

    /// <summary>
    /// The signature is set after the handshake, so the handshake itself goes through and only the
    /// request carries the forged one.
    /// </summary>
    private static void Send(RawClient client, SfcRequest request, string? signature = null)
    {
        client.ShakeHands();
        client.Signature = signature;
        client.Send(request);
    }

    /// <summary>
    /// The first request keeps the client's own numbering and has to be accepted; only the second
    /// carries the given id.
    /// </summary>
    private static void SendAgain(RawClient client, long sequenceId)
    {
        client.ShakeHands();
        client.Send(new TimeRequest());
        client.NextSequenceId = sequenceId;
        client.Send(new TimeRequest());
    }
}
