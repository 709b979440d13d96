/*
 * Both ways in end in Find, which takes the account's id from the Caller-Identity header and looks
 * the account up only when the token is valid for that id. FindBySignature first checks a hash
 * made over the request.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;
using OmbrelNet.WebServices;
using HttpMethod = OmbrelNet.Framework.HttpMethod;

namespace Kelvar.LocalServices.Web;

/// <summary>Finds the player behind a request; none when it does not prove who has sent it.</summary>
internal sealed class Callers(ServiceWorld world)
{
    public Account? FindByToken(HttpRequest request) => Find(request, ReadProof(request));

    /// <summary>Beside the token the request has to bear the hash of its content.</summary>
    public Account? FindBySignature(HttpRequest request, string command, Dictionary<string, string> parameters, JsonObject? body)
    {
        // The proof reads hash-time-token. The limit of 3 keeps dashes inside the token, and an
        // empty proof gives a single piece and ends here.
        if (ReadProof(request).Split('-', 3) is not [var hash, var sent, var token] || !long.TryParse(sent, CultureInfo.InvariantCulture, out var time))
        {
            return null;
        }

        var expected = RequestHelper.MakeHash(body == null ? HttpMethod.Get : HttpMethod.Post, command, parameters, body, world.IntegrityText, time);
        // The comparison takes equally long wherever two hashes of one length differ, so its
        // duration doesn't tell how much fits.
        return CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(expected), Encoding.UTF8.GetBytes(hash)) ? Find(request, token) : null;
    }

    private static string ReadProof(HttpRequest request) => request.Headers.Authorization.ToString().Split(' ') is ["token", var proof] ? proof : "";

    private Account? Find(HttpRequest request, string token) =>
        long.TryParse(request.Headers["Caller-Identity"], CultureInfo.InvariantCulture, out var accountId) && world.Tokens.IsValid(accountId, token)
            ? world.Accounts.Find(accountId)
            : null;
}
