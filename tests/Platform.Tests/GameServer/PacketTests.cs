/*
 * Pins the binary form of packets and the signature of requests to fixed values, and checks what
 * the reader reports when the input is broken. Encode builds packets around any map through the
 * real serializer, so a test can leave out or spoil single entries. Failure runs the reader and
 * hands back the message of the expected exception.
 */
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class PacketTests
{
    /// <summary>
    /// Holds the same values as _reply, so the two must change together. The time
    /// 1,700,000,000,000, for example, is 0x18BCFE56800 and stands here as the eight bytes 00 00 01
    /// 8B CF E5 68 00, highest first.
    /// </summary>
    private const string TimeReply =
        "12 00 03 00 01 61 03 00 0D 00 01 63 02 01 00 01 70 12 00 03 00 01 63 08 00 04 63 2E 67 74 00 01 70 12 00 06 " +
        "00 02 6E 74 05 00 00 00 00 00 00 00 00 00 02 6F 6B 01 01 00 02 72 65 08 00 01 4F 00 01 73 05 00 00 00 00 00 00 00 01 " +
        "00 01 74 05 00 00 01 8B CF E5 68 00 00 02 75 75 08 00 00 00 01 72 05 00 00 00 00 00 00 00 01";

    private const string IntegrityText = "abcde";

    private readonly TimeResponse _reply = new() { Ok = true, SequenceId = 1, Retry = "O", ErrorUuid = "", Time = 1_700_000_000_000 };

    [Fact]
    public void A_reply_has_its_exact_bytes_in_both_directions()
    {
        using var writer = new SfcWriter();
        SfcSerializer.Serialize(writer, new Packet(new Command(_reply) { Name = "c.gt" }), enumToLower: true);
        Assert.Equal(TimeReply, Bytes.ToText(writer.Written));

        // The reader picks the type of the payload by the command's name, so the name written
        // above must be the one that belongs to TimeResponse.
        var command = (Command)SfcSerializer.DeserializeResponse(Bytes.Of(TimeReply)).Payload!;
        var reply = Assert.IsType<TimeResponse>(command.Payload);
        Assert.Equal(_reply.Print(), reply.Print());
    }

    [Fact]
    public void A_request_is_signed_with_its_values_in_key_order()
    {
        const string Signature = "371d419e006e38c3fae8966ac94ac66c";
        var request = new TimeRequest { SequenceId = 1, Hash = "anything" };
        // The keys stand out of order on purpose. The hash matches the request's all the same, so
        // the values are sorted by key, and neither "h" nor "_note" has a part in it.
        var content = new GameServerMap { ["s"] = 1L, ["re"] = "O", ["h"] = Signature, ["_note"] = "unsigned" };

        Assert.Equal(Signature, SfcSignature.GenerateHash(request, salt: null, IntegrityText, enumToLower: true));
        Assert.Equal(Signature, SfcSignature.GenerateHash("c.gt", content, salt: null, IntegrityText));
        Assert.NotEqual(Signature, SfcSignature.GenerateHash(request, salt: "salt", IntegrityText, enumToLower: true));
    }

    [Fact]
    public void An_unknown_command_is_read_without_its_record()
    {
        var data = Encode(new GameServerMap { ["c"] = "no.such", ["p"] = new GameServerMap() });
        // An unknown name gives a null payload and no exception, unlike the broken envelopes
        // below.
        Assert.Null(SfcSerializer.DeserializeResponse(data).Payload);
    }

    [Fact]
    public void A_broken_envelope_says_what_is_missing()
    {
        // Each case gets one layer further than the one before: root, action ID, command name,
        // payload.
        Assert.Equal("Root value is not an object", Failure<TypeMismatchException>([0x11, 0, 0]));
        Assert.Equal("Packet was missing action ID.", Failure<MissingNonOptionalParameterException>([0x12, 0, 0]));
        Assert.Equal("Command was missing name.", Failure<MissingNonOptionalParameterException>(Encode(new GameServerMap())));
        Assert.Equal("Command was missing payload.", Failure<MissingNonOptionalParameterException>(Encode(new GameServerMap { ["c"] = "c.gt" })));
        Failure<InvalidCastException>(Bytes.Of("12 00 01 00 01 61 04 00 00 00 0D"));
    }

    [Fact]
    public void A_broken_message_says_what_it_held_unless_that_is_secret()
    {
        // The text where "ok" must be a Boolean causes the failure; "sa" is there only to be found
        // in the message.
        var broken = new GameServerMap { ["ok"] = "neither", ["sa"] = "sesame" };

        Assert.Contains("sesame", Failure<TypeMismatchException>(Encode(new GameServerMap { ["c"] = "c.gt", ["p"] = broken })));
        // Only the command name differs from the line above, so it decides whether the message may
        // quote the content.
        Assert.DoesNotContain("sesame", Failure<TypeMismatchException>(Encode(new GameServerMap { ["c"] = "c.lv", ["p"] = broken })));
    }

    private static byte[] Encode(GameServerMap command)
    {
        using var writer = new SfcWriter();
        SfcSerializer.Serialize(writer, new Packet(command), enumToLower: true);
        // Copies the bytes, so the result does not depend on the writer, which is disposed on
        // return.
        return writer.Written.ToArray();
    }

    /// <summary>
    /// Assert.Throws accepts only the exact type, so a derived exception fails the test as well.
    /// </summary>
    private static string Failure<T>(byte[] data)
        where T : Exception => Assert.Throws<T>(() => SfcSerializer.DeserializeResponse(data)).Message;
}
