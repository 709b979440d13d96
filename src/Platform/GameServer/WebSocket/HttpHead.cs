/*
 * Reads the status line and headers of an HTTP/1.1 answer, then its body if asked, and checks
 * single headers. ReadAsync comes first and stops right after the empty line, so ReadBodyAsync, or
 * whoever uses the connection next, finds the first byte that follows. Repeated headers are kept
 * in their order, which lets Expect and ReadBodyAsync tell them from single ones. Head and body
 * each have a size limit, and going over it gives an InvalidDataException.
 */
using System.Globalization;

namespace OmbrelNet.Framework.Implementation;

/// <summary>The status and headers of an HTTP answer.</summary>
internal sealed class HttpHead
{
    private const string Version = "HTTP/1.1 ";
    private const string LineEnd = "\r\n";
    /// <summary>
    /// Bounds the whole head in bytes, line ends included, not a single line.
    /// </summary>
    private const int LargestHead = 65_536;

    private HttpHead(int statusCode, List<KeyValuePair<string, string>> headers)
    {
        StatusCode = statusCode;
        Headers = headers;
    }

    public int StatusCode { get; }

    public IReadOnlyList<KeyValuePair<string, string>> Headers { get; }

    public static async Task<HttpHead> ReadAsync(IConnection connection)
    {
        var room = LargestHead;
        var status = await ReadNextAsync().ConfigureAwait(false);
        if (!status.StartsWith(Version, StringComparison.Ordinal))
        {
            throw new InvalidDataException("Not an HTTP response.");
        }

        // From "HTTP/1.1 101 Switching Protocols" the part after the version is split at spaces,
        // and its first word gives 101. Signs and other characters that are not digits end in a
        // FormatException.
        var code = int.Parse(status.Substring(Version.Length).Split(' ')[0], NumberStyles.None, CultureInfo.InvariantCulture);
        var headers = new List<KeyValuePair<string, string>>();
        while (await ReadNextAsync().ConfigureAwait(false) is { Length: > 0 } line)
        {
            // Only the first colon splits, so the value "localhost:80" stays whole. A line without
            // a colon becomes a name with an empty value.
            var parts = line.Split(':', 2);
            headers.Add(new(parts[0], parts.Length > 1 ? parts[1].TrimStart() : ""));
        }

        return new HttpHead(code, headers);

        async Task<string> ReadNextAsync()
        {
            var line = await ReadLineAsync(connection, room).ConfigureAwait(false);
            // The encoding gives one character per byte, so the length counts bytes: a line of 20
            // characters uses up 22. The room cannot fall below zero, because a line is only
            // returned if it fitted with its end.
            room -= line.Length + LineEnd.Length;
            return line;
        }
    }

    /// <summary>The body whose length the headers tell; none when they do not.</summary>
    public async Task<byte[]?> ReadBodyAsync(IConnection connection)
    {
        // A length that is missing, repeated or not a plain int of digits gives null, and nothing
        // is read from the connection.
        if (Find("Content-Length") is not [var length] || !int.TryParse(length, NumberStyles.None, CultureInfo.InvariantCulture, out var size))
        {
            return null;
        }

        // Checked before the array is made, so the server's number alone cannot cause a larger
        // allocation.
        if (size > SfcFrame.LargestPayload)
        {
            throw TooLarge();
        }

        var body = new byte[size];
        if (size > 0)
        {
            await connection.ReadAsync(body, 0, size, required: size).ConfigureAwait(false);
        }

        return body;
    }

    /// <summary>
    /// Returns only if the header occurs exactly once with this value. Names compare without regard
    /// to case, values in the way the caller chooses.
    /// </summary>
    public void Expect(string name, string value, StringComparison comparison)
    {
        switch (Find(name))
        {
            case []:
                throw new KeyNotFoundException($"Missing value for header \"{name}\".");
            case [var only] when only.Equals(value, comparison):
                return;
            case [var other]:
                throw new InvalidDataException($"Unexpected value for header \"{name}\"; expected \"{value}\", got \"{other}\".");
            default:
                throw new InvalidDataException($"Multiple values for header \"{name}\".");
        }
    }

    private string[] Find(string name) =>
        [.. Headers.Where(header => header.Key.Equals(name, StringComparison.OrdinalIgnoreCase)).Select(header => header.Value)];

    /// <summary>Byte by byte: what comes after the headers belongs to somebody else.</summary>
    private static async Task<string> ReadLineAsync(IConnection connection, int room)
    {
        var line = new List<byte>();
        var next = new byte[1];
        while (line.Count < room)
        {
            await connection.ReadAsync(next, 0, 1, required: 1).ConfigureAwait(false);
            line.Add(next[0]);
            // Both bytes are needed in this order; a single one of them is part of the line.
            if (line is [.., (byte)'\r', (byte)'\n'])
            {
                return WebSocketHandshake.Encoding.GetString([.. line.SkipLast(LineEnd.Length)]);
            }
        }

        throw TooLarge();
    }

    private static InvalidDataException TooLarge() => new("The HTTP response is too large.");
}
