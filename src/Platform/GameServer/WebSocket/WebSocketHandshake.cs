/*
 * Builds the GET request that asks a server to switch to web sockets, and checks that the answer
 * agrees. One instance serves one opening: the random key made with it goes out in MakeRequest,
 * and Check needs the same key to work out the value the server must return. RequestHeaders is
 * empty until MakeRequest has run and then lists what the request holds.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace OmbrelNet.Framework.Implementation;

/// <summary>The request that turns an HTTP connection into a web socket, and the check of its answer.</summary>
internal sealed class WebSocketHandshake(string host, string path, IReadOnlyCollection<KeyValuePair<string, string>> headers, string userAgent)
{
    private const string UserAgentName = "User-Agent";
    private const string AcceptSuffix = "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
    private const int KeySize = 16;
    private const int SwitchingProtocols = 101;

    private readonly string _clientKey = Convert.ToBase64String(RandomNumberGenerator.GetBytes(KeySize));

    /// <summary>One byte for each character, whatever it is.</summary>
    public static Encoding Encoding => Encoding.Latin1;

    public List<KeyValuePair<string, string>> RequestHeaders { get; private set; } = [];

    public byte[] MakeRequest()
    {
        RequestHeaders =
        [
            new("Host", host),
            new("Connection", "Upgrade"),
            new("Upgrade", "websocket"),
            new("Sec-WebSocket-Version", "13"),
            new("Sec-WebSocket-Key", _clientKey),
            .. headers,
        ];
        // A user agent among the caller's headers wins, in whatever case its name is written.
        if (!headers.Any(header => header.Key.Equals(UserAgentName, StringComparison.OrdinalIgnoreCase)))
        {
            RequestHeaders.Add(new(UserAgentName, userAgent));
        }

        var lines = RequestHeaders.Select(header => $"{header.Key}: {header.Value}\r\n");
        // The last line end makes the empty line that closes the head.
        return Encoding.GetBytes($"GET {path} HTTP/1.1\r\n{string.Concat(lines)}\r\n");
    }

    public void Check(HttpHead answer)
    {
        if (answer.StatusCode != SwitchingProtocols)
        {
            throw new InvalidDataException(string.Create(
                CultureInfo.InvariantCulture,
                $"Unexpected response code; expected [{SwitchingProtocols}, {SwitchingProtocols}], got {answer.StatusCode}."));
        }

        answer.Expect("Connection", "Upgrade", StringComparison.OrdinalIgnoreCase);
        answer.Expect("Upgrade", "websocket", StringComparison.OrdinalIgnoreCase);
        // The key is hashed as its Base64 text, not as the 16 bytes behind it, together with the
        // suffix that the web socket standard fixes. Only a server that has read this request can
        // give the matching value.
        var accepted = SHA1.HashData(Encoding.GetBytes(_clientKey + AcceptSuffix));
        // Case matters in Base64, so this comparison is exact, unlike the two above.
        answer.Expect("Sec-WebSocket-Accept", Convert.ToBase64String(accepted), StringComparison.Ordinal);
    }
}
