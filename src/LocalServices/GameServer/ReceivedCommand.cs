/*
 * Reads a command from a message and checks its signature; a message without the expected parts
 * makes Read throw, which ends the connection.
 */
using System.Security.Cryptography;
using System.Text;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.GameServer;

/// <summary>A command as it came over the wire.</summary>
/// <param name="Request">None when no record class of the program has this id.</param>
internal sealed record ReceivedCommand(string Name, GameServerMap Content, SfcRequest? Request)
{
    /// <summary>
    /// A missing id, or one of another type than long, gives 0, which SequenceWindow refuses.
    /// </summary>
    public long SequenceId => Content.GetValueOrDefault("s") is long id ? id : 0;

    public static ReceivedCommand Read(ReadOnlySpan<byte> message)
    {
        var packet = SfcSerializer.DeserializeRequest(message, out var map);
        // The message holds the command under "p", and the command holds its name under "c" and
        // its content under "p" again.
        var command = (GameServerMap)map!["p"]!;
        return command.GetValueOrDefault("p") is GameServerMap content
            ? new ReceivedCommand((string)command["c"]!, content, (packet.Payload as Command)?.Payload as SfcRequest)
            : throw new InvalidDataException("The command has no content.");
    }

    public bool IsSigned(string? salt, string integrityText) =>
        Content.GetValueOrDefault("h") is string signature
        && CryptographicOperations.FixedTimeEquals(
            Encoding.UTF8.GetBytes(signature),
            Encoding.UTF8.GetBytes(SfcSignature.GenerateHash(Name, Content, salt, integrityText)));
}
