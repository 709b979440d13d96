using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Ombrel.Polyfill;

namespace Ombrel.Support;

/// <summary>
/// Feeds text to a hash. Close the writer before reading the hash. Numbers and dates are written alike on every machine.
/// </summary>
public sealed class HashWriter(ICryptoTransform transform, Encoding encoding)
    : StreamWriter(new CryptoStream(Stream.Null, transform, CryptoStreamMode.Write), encoding)
{
    public HashWriter(ICryptoTransform transform)
        : this(transform, EncodingPolyfill.UTF8NoBom)
    {
    }

    public override IFormatProvider FormatProvider => CultureInfo.InvariantCulture;
}
