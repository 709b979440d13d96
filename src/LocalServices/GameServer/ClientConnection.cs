/*
 * Serves one socket with two tasks side by side: one reads commands and answers them, the other
 * writes out what the shared _outbox collects. Reading begins with a handshake; then each frame is
 * checked for its signature, its sequence id and the login before CommandRunner carries it out. A
 * breach of these rules throws and ends the connection, while a command that merely fails gets a
 * failure reply and the reading goes on.
 */
using System.Net.Sockets;
using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.GameServer;

/// <summary>Talks with one client until it leaves or breaks the rules of the protocol.</summary>
internal sealed class ClientConnection(GameServerHost server, Socket socket) : IDisposable
{
    private const string HandshakeName = "SFS.handshake";

    private readonly StreamConnection _connection = new(socket);
    private readonly SequenceWindow _sequenceIds = new();
    private readonly Outbox _outbox = new();

    public async Task RunAsync()
    {
        var session = new Session(server, _outbox);
        var writing = CloseAfterAsync(_outbox.WriteToAsync(_connection));
        try
        {
            await ReceiveAsync(session).ConfigureAwait(false);
        }
        catch (Exception error) when (error is not (IOException or ObjectDisposedException))
        {
            Log.Warning($"Closed the connection of {Describe(session)}: {error.Message}");
        }
        catch (Exception)
        {
            // The client has left, and the writing may have noticed it first.
        }

        // Only an exception ends ReceiveAsync. Frames queued before Close can still go out, and
        // the writing task closes the connection after them.
        session.OnClosed();
        _outbox.Close();
        await writing.ConfigureAwait(false);
    }

    public void Dispose() => socket.Dispose();

    private static string Describe(Session session) => session.AccountId is { } id ? $"account {id}" : "a client without login";

    private async Task CloseAfterAsync(Task writing)
    {
        try
        {
            await writing.ConfigureAwait(false);
        }
        catch (IOException)
        {
            // The client has left.
        }

        await _connection.CloseAsync(CloseType.Immediate).ConfigureAwait(false);
    }

    private async Task ReceiveAsync(Session session)
    {
        var reader = new SfcFrameReader(_connection);
        Greet((await reader.ReadAsync().ConfigureAwait(false)).Span);
        while (true)
        {
            Receive((await reader.ReadAsync().ConfigureAwait(false)).Span, session);
        }
    }

    private void Greet(ReadOnlySpan<byte> message)
    {
        var reader = new SfcReader(message);
        if (SfcSerializer.DeserializeValue(ref reader) is not GameServerMap map || map.GetValueOrDefault("a") is not (short)0)
        {
            throw new InvalidDataException("It did not begin with a handshake.");
        }

        _outbox.Send(new Packet { Payload = new GameServerMap { ["c"] = HandshakeName, ["p"] = new GameServerMap() } });
    }

    private void Receive(ReadOnlySpan<byte> message, Session session)
    {
        var command = ReceivedCommand.Read(message);
        // A client that got no answer in time logs in once more, and does not know of any salt yet.
        var salt = command.Request is ILoginRequest ? null : session.Salt;
        // Checked before the sequence id, so that a wrongly signed message uses up none.
        if (!command.IsSigned(salt, server.World.IntegrityText))
        {
            throw new InvalidDataException($"The signature of {command.Name} is wrong.");
        }

        // With 100 as the highest id so far, 37 to 100 are taken if still unused. 36 and below are
        // refused, and so is the 0 of a missing id.
        if (!_sequenceIds.TryUse(command.SequenceId))
        {
            throw new InvalidDataException($"The sequence id {command.SequenceId} of {command.Name} was used before.");
        }

        // The request is null when its class is unknown, so before the login an unknown command
        // ends the connection instead of getting a reply.
        if (session.AccountId == null && command.Request is not { RequiresLogin: false })
        {
            throw new InvalidDataException($"{command.Name} came before the login.");
        }

        try
        {
            session.OnReceived();
            // A signature made with the salt shows that the login's answer, which carried it, has
            // arrived.
            if (salt != null)
            {
                session.OnGreetingKnown();
            }

            Answer(command, session);
        }
        finally
        {
            // The reply is queued by now, so the events held since HoldNews follow it.
            _outbox.Release();
        }
    }

    private void Answer(ReceivedCommand command, Session session)
    {
        var reply = server.Commands.Run(command, session);
        try
        {
            Send(reply, command);
        }
        catch (Exception error)
        {
            // Run turns failures of the command into replies itself, so this is for a reply that
            // cannot be written. Nothing of that one was queued, and the client still gets an
            // answer.
            Send(CommandRunner.Break(command, error), command);
        }
    }

    private void Send(SfcResponse reply, ReceivedCommand command)
    {
        reply.SequenceId = command.SequenceId;
        reply.Retry = "O";
        reply.ErrorUuid = "";
        _outbox.Send(reply, command.Name);
    }
}
