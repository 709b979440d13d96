using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using OmbrelNet.Authentication;
using OmbrelNet.WebServices;

namespace Kelvar.LocalServices.Web;

/// <summary>The commands of the web services. Those of guilds, friends and leaderboards say that they are not offered.</summary>
internal sealed class WebCommands(ServiceWorld world)
{
    private const string NotOffered = "This service is not offered here yet.";
    private const string CookieCommand = "socialNetworkData";

    private readonly Callers _callers = new(world);
    private readonly GamerIds _gamerIds = new(world.Accounts, world.Random);
    private readonly AccountCommands _accounts = new(world);

    public void Map(WebApplication application)
    {
        application.MapMethods("/outsideservices/command/{command}", [HttpMethods.Get, HttpMethods.Post], AnswerAsync);
        application.MapPost("/command/status/{command}", (string command, HttpRequest request) =>
            _callers.FindByToken(request) == null ? Forbid() : Envelop(command, static () => throw new WebRefusal(NotOffered)));
    }

    private static IResult Forbid() => Results.StatusCode(StatusCodes.Status403Forbidden);

    private static IResult Envelop(string command, Func<object> carryOut)
    {
        var payload = new Payload<object> { Uri = command };
        try
        {
            payload.Data = carryOut();
        }
        catch (WebRefusal refusal)
        {
            payload.Error = [refusal.Message];
        }

        return Results.Bytes(RequestHelper.Serialize(RequestHelper.ToJObject(payload)), "application/json; charset=utf-8");
    }

    private async Task<IResult> AnswerAsync(string command, HttpRequest request)
    {
        try
        {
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

    private object CarryOut(string command, WebCall call) => command switch
    {
        // Nothing is ever put off here.
        RateLimiterStateEntries.Command => new RateLimiterStateEntriesResponseList(),
        "accountCredential" => _accounts.GetCredentials(call),
        "accountCredentialInfos" => _accounts.GetCredentialInfos(call),
        "notificationConfiguration" => new NotificationConfigurationResponse { CloudMessaging = new CloudMessaging() },
        "accountGamerId" => GamerIds.Get(call.Player),
        "cachedAccountGamerIds" => _gamerIds.Find(call),
        "currentAccountGamerIdChangeState" => GamerIds.GetChangeState(call.Player),
        "changeAccountGamerId" => _gamerIds.Change(call.Player, call.ReadBody<ChangeGamerIdBody>()),
        "changeAccountGamerIdIconId" => _gamerIds.ChangeIcon(call.Player, call.ReadBody<ChangeGamerIdIconIdBody>()),
        "reportGamerId" => _gamerIds.Report(call.Player, call.ReadBody<ReportGamerIdBody>()),
        _ => throw new WebRefusal(NotOffered),
    };
}
