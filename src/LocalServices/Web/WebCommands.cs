/*
 * Answers two routes of web commands. A command on the first goes from AnswerAsync, which reads
 * the body and finds the caller by signature, to CarryOut, which runs the handler that a feature
 * has added to the table; Envelop turns the outcome into the reply. The login cookie command
 * branches off before the signature check. The second route checks a token and then refuses each
 * command as not offered.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvar.Engine;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using OmbrelNet.Authentication;
using OmbrelNet.WebServices;

namespace Kelvar.LocalServices.Web;

/// <summary>Takes the commands of the web services, checks who has sent them, and wraps their answers.</summary>
internal sealed class WebCommands(ServiceWorld world)
{
    private const string NotOffered = "This service is not offered here yet.";
    private const string CookieCommand = "socialNetworkData";

    private readonly Callers _callers = new(world);
    private readonly WebCommandTable _commands = new(world);
    private readonly AccountCommands _accounts = new(world);

    public void Map(WebApplication application)
    {
        application.MapMethods("/outsideservices/command/{command}", [HttpMethods.Get, HttpMethods.Post], async context =>
            await (await AnswerAsync(CommandOf(context), context.Request)).ExecuteAsync(context));
        application.MapPost("/command/status/{command}", context =>
            (_callers.FindByToken(context.Request) == null ? Forbid() : Envelop(CommandOf(context), static () => throw new WebRefusal(NotOffered))).ExecuteAsync(context));
    }

    private static string CommandOf(HttpContext context) => (string)context.Request.RouteValues["command"]!;

    private static IResult Forbid() => Results.StatusCode(StatusCodes.Status403Forbidden);

    /// <summary>
    /// Runs the command and gives one of two answers: an envelope with status 200, holding the data
    /// or the refusal's text, or a bare 500.
    /// </summary>
    private static IResult Envelop(string command, Func<object> carryOut)
    {
        var payload = new Payload<object> { Uri = command };
        try
        {
            payload.Data = carryOut();
        }
        catch (WebRefusal refusal)
        {
            Log.Warning($"The web command {command} was refused: {refusal.Message}");
            payload.Error = [refusal.Message];
        }
        catch (Exception error) when (error is not JsonException)
        {
            // JsonException is not caught here: it passes on to AnswerAsync, which answers 400
            // when a command cannot read its body.
            Log.Error($"The web command {command} failed", error);
            return Results.StatusCode(StatusCodes.Status500InternalServerError);
        }

        return Results.Bytes(RequestHelper.Serialize(RequestHelper.ToJObject(payload)), "application/json; charset=utf-8");
    }

    private async Task<IResult> AnswerAsync(string command, HttpRequest request)
    {
        try
        {
            // A GET is taken to have no body, so it is null there. An empty POST body raises
            // JsonException and ends in 400.
            var body = HttpMethods.IsPost(request.Method) ? await JsonSerializer.DeserializeAsync<JsonObject>(request.Body).ConfigureAwait(false) : null;
            if (command == CookieCommand)
            {
                // It comes before the login, so the provider's token is all the proof there is.
                return _accounts.IssueLoginCookie(body.Deserialize<SocialNetworkDataRequest>(JsonSerializerOptions.Web)) is { } cookie
                    ? Envelop(command, () => cookie)
                    : Forbid();
            }

            var parameters = request.Query.ToDictionary(static part => part.Key, static part => part.Value.ToString());
            return _callers.FindBySignature(request, command, parameters, body) is { } player
                ? Envelop(command, () => CarryOut(command, new WebCall(player, parameters, body)))
                : Forbid();
        }
        catch (JsonException)
        {
            return Results.BadRequest();
        }
    }

    private object CarryOut(string command, WebCall call)
    {
        // Looked up first, so that an unknown command is refused before any overdue work is done.
        var carryOut = _commands.Find(command) ?? throw new WebRefusal(NotOffered);
        world.Due.CatchUp();
        // The player is fetched again inside the whole, since the record in the call dates from
        // the signature check, before the catching up.
        return world.AsAWhole(() => carryOut(call with { Player = world.Accounts.Find(call.Player.Id)! }));
    }
}
