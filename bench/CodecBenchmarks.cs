/*
 * Measures the encoding, signing and decoding of messages separately, on one request and one reply
 * that are built beforehand. The constructor produces the reply's bytes with the same frame class
 * that Encode measures, so Decode reads real encoder output and its preparation stays out of the
 * timings.
 */
using BenchmarkDotNet.Attributes;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.GameServer;

namespace Kelvar.Benchmarks;

/// <summary>What it costs to make a command's message, and to read its reply.</summary>
[MemoryDiagnoser]
[ShortRunJob]
public class CodecBenchmarks
{
    private readonly Packet _request = new(new Command(new OnlineStorageReadRequest { Key = "k1", SequenceId = 7 }) { Name = "c.or" });
    private readonly byte[] _reply;

    public CodecBenchmarks()
    {
        var reply = new TimeResponse { Ok = true, SequenceId = 7, Retry = "O", ErrorUuid = "", Time = 1_700_000_000_000 };
        using var frame = new SfcFrame(new Packet(new Command(reply) { Name = "c.gt" }), enumToLower: false);
        // Copied to an array of its own, because the frame is disposed when the constructor ends.
        _reply = frame.Payload.ToArray();
    }

    [Benchmark]
    public void Encode()
    {
        using var frame = new SfcFrame(_request, enumToLower: true);
    }

    /// <summary>
    /// Unwraps the packet to its command and that to the request, since the hash is made from the
    /// innermost payload.
    /// </summary>
    [Benchmark]
    public string Sign() => SfcSignature.GenerateHash((SfcRequest)((Command)_request.Payload!).Payload!, "salt", "abcde", enumToLower: true);

    [Benchmark]
    public Packet Decode() => SfcSerializer.DeserializeResponse(_reply);
}
