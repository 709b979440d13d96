/*
 * Compares two ways of reading the same serialized bytes. MakeDatabase builds a database in memory
 * and serializes it once before the measurements, then each benchmark parses the whole array anew
 * and returns a count of what it read.
 */
using BenchmarkDotNet.Attributes;
using Kelvar.Data;
using Thrift.Protocol;
using Thrift.Transport.Client;

namespace Kelvar.Benchmarks;

/// <summary>Reads a content database of 20 MB, with the official library and with the game's own reader.</summary>
[MemoryDiagnoser]
[ShortRunJob]
public class ContentBenchmarks
{
    private const int Size = 20_000_000;

    private byte[] _bytes = [];

    [GlobalSetup]
    public void MakeDatabase()
    {
        var database = new EcsDatabase { Entities = [], ComponentTables = new ComponentTables { IntCurveDataTable = [] } };
        // Each round counts as 400 bytes, an estimate for one entity and one curve together, so
        // 20,000,000 / 400 gives 50,000 of each. The counter also makes the names and curve values
        // differ: the second round has 400 in its name and a curve from 400 to 429.
        for (var size = 0; size < Size; size += 400)
        {
            var guid = Guid.NewGuid().ToString();
            database.Entities.Add(new Entity { Guid = guid, Name = $"Rwd_NodeR1C1N{size}", Tags = ["imported"], Components = [guid, guid] });
            database.ComponentTables.IntCurveDataTable.Add(new IntCurveData { Guid = guid, Curve = [.. Enumerable.Range(size, 30)] });
        }

        _bytes = SerializationUtils.SerializeToBinary(database);
    }

    [Benchmark(Baseline = true)]
    public async Task<int> OfficialLibrary()
    {
        // Reading uses up the transport, so every call needs a new one over the shared bytes.
        using var transport = new TMemoryBufferTransport(_bytes, null);
        using var protocol = new TBinaryProtocol(transport);
        var database = new OfficialDatabase();
        await database.ReadAsync(protocol, CancellationToken.None);
        // Returning a result that depends on the parsed data keeps the work from being optimized
        // away.
        return database.Entities.Count + database.Curves.Count;
    }

    [Benchmark]
    public int OwnReader()
    {
        var database = SerializationUtils.DeserializeFromBinary<EcsDatabase>(_bytes);
        return database.Entities!.Count + database.ComponentTables!.IntCurveDataTable!.Count;
    }
}
