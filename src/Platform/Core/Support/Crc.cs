namespace Ombrel.Support;

/// <summary>The common 32-bit checksum of files and network frames.</summary>
public static class Crc
{
    private const uint ReflectedPolynomial = 0xEDB88320;

    private static readonly uint[] Table = MakeTable();

    /// <summary>The checksum of the data, continued from that of the data before it.</summary>
    public static uint Calculate(ReadOnlySpan<byte> data, uint previous = 0)
    {
        var crc = ~previous;
        foreach (var value in data)
        {
            crc = Table[(byte)(value ^ crc)] ^ (crc >> 8);
        }

        return ~crc;
    }

    private static uint[] MakeTable()
    {
        var table = new uint[256];
        for (var index = 0u; index < table.Length; index++)
        {
            var entry = index;
            for (var bit = 0; bit < 8; bit++)
            {
                entry = (entry & 1) == 0 ? entry >> 1 : (entry >> 1) ^ ReflectedPolynomial;
            }

            table[index] = entry;
        }

        return table;
    }
}
