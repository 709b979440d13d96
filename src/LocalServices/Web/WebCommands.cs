using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Kelvar.LocalServices.Accounts;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using OmbrelNet.Framework;
using OmbrelNet.WebServices;

namespace Kelvar.LocalServices.Web;

/// <summary>The commands of the web services. Each has to be proved by the player's session token.</summary>
internal sealed class WebCommands(ServiceWorld world)
{
    private const string NotOffered = "This service is not offered here yet.";

    private readonly GamerIds _gamerIds = new(world.Accounts, world.Random);

    public void Map(WebApplication application)
    {
        application.MapGet("/outsideservices/command/{command}", Answer);
        application.MapPost("/outsideservices/command/{command}", Answer);
    }

    private async Task<IResult> Answer(string command, HttpContext context)
    {
        var body = HttpMethods.IsPost(context.Request.Method) ? (await JsonNode.ParseAsync(context.Request.Body).ConfigureAwait(false))!.AsObject() : null;
        var parameters = context.Request.Query.ToDictionary(static part => part.Key, static part => part.Value.ToString());
        if (FindPlayer(command, context.Request, parameters, body) is not { } player)
        {
            return Results.StatusCode(StatusCodes.Status403Forbidden);
        }

        object? data = command switch
        {
            "accountGamerId" => GamerIds.Get(player),
            "changeAccountGamerId" => _gamerIds.Change(player, body?["alias"]?.ToString() ?? ""),
            "cachedAccountGamerIds" => _gamerIds.Find(parameters.GetValueOrDefault("webResourceIds") ?? ""),
            _ => null,
        };
        return Results.Json(new { uri = command, data, error = data == null ? new[] { NotOffered } : null, nextCallTimeMillis = 0 }, Options);
    }

    private static readonly System.Text.Json.JsonSerializerOptions Options = new()
    {
        DefaultIgnoreCondition = System.Text.Json.Serialization.JsonIgnoreCondition.WhenWritingNull,
    };

    /// <summary>None when the request does not prove who has sent it.</summary>
    private Account? FindPlayer(string command, HttpRequest request, Dictionary<string, string> parameters, JsonObject? body)
    {
        var proof = request.Headers.Authorization.ToString().Replace("token ", "", StringComparison.Ordinal).Split('-', 3);
        if (proof.Length != 3
            || !long.TryParse(request.Headers["Caller-Identity"], CultureInfo.InvariantCulture, out var accountId)
            || !long.TryParse(proof[1], CultureInfo.InvariantCulture, out var time)
            || !world.Tokens.IsValid(accountId, proof[2]))
        {
            return null;
        }

        var method = body == null ? OmbrelNet.Framework.HttpMethod.Get : OmbrelNet.Framework.HttpMethod.Post;
        var expected = RequestHelper.MakeHash(method, command, parameters, body, world.IntegrityText, time);
        return CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(expected), Encoding.UTF8.GetBytes(proof[0]))
            ? world.Accounts.Find(accountId)
            : null;
    }
}
