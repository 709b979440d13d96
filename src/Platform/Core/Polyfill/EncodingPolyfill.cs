using System.Text;

namespace Ombrel.Polyfill;

/// <summary>UTF-8 without a byte-order mark: one that mends what is not UTF-8, and one that refuses it.</summary>
public static class EncodingPolyfill
{
    public static readonly Encoding UTF8NoBom = new UTF8Encoding(encoderShouldEmitUTF8Identifier: false);

    public static readonly Encoding UTF8NoBomThrow = new UTF8Encoding(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);
}
