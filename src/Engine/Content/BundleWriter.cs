using System.Buffers.Binary;
using System.Text;

namespace Kelvar.Engine;

/// <summary>Collects named pieces of data and writes them as one <see cref="BundleFile"/>.</summary>
public sealed class BundleWriter
{
    private readonly SortedDictionary<string, byte[]> _entries = new(StringComparer.Ordinal);

    public IReadOnlyDictionary<string, byte[]> Pieces => _entries;

    /// <summary>Adds a piece; false when the name is taken.</summary>
    public bool Add(string name, byte[] data) => _entries.TryAdd(name, data);

    /// <summary>Writes the file in one step, so that a reader never meets half a bundle.</summary>
    public void Save(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);

        // Two programs may keep the same bundle at once.
        var unfinished = $"{path}.{Environment.ProcessId}.new";
        using (var file = File.Create(unfinished))
        {
            WriteTable(file);
            foreach (var data in _entries.Values)
            {
                file.Write(data);
            }
        }

        File.Move(unfinished, path, overwrite: true);
    }

    private void WriteTable(Stream file)
    {
        var table = new MemoryStream();
        using var writer = new BinaryWriter(table, Encoding.UTF8);
        foreach (var (name, data) in _entries)
        {
            writer.Write(name);
            writer.Write(data.Length);
        }

        var header = new byte[BundleFile.HeaderSize];
        BundleFile.Mark.CopyTo(header, 0);
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(BundleFile.Mark.Length), (int)table.Length);
        file.Write(header);
        table.WriteTo(file);
    }
}
