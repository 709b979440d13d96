namespace OmbrelNet.Framework.Implementation;

/// <summary>Checks the part of a buffer that a connection is to fill or send.</summary>
internal static class BufferRange
{
    /// <summary>Resolves the negative numbers that stand for "all of it".</summary>
    public static (int Count, int Required) Check(byte[] buffer, int offset, int count, int required)
    {
        ArgumentNullException.ThrowIfNull(buffer);
        if (offset < 0 || offset > buffer.Length)
        {
            throw new ArgumentOutOfRangeException(nameof(offset));
        }

        count = count < 0 ? buffer.Length - offset : count;
        if (count > buffer.Length - offset)
        {
            throw new ArgumentOutOfRangeException(nameof(count));
        }

        required = required < 0 ? count : required;
        return required <= count ? (count, required) : throw new ArgumentOutOfRangeException(nameof(required));
    }
}
