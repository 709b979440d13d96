/*
 * Checks web requests as the client sends them, the errors they end with, and the server's answer
 * to callers without a valid proof. Most tests log in first and pass each request through Send,
 * which runs it to its end and returns it, so that Payload or Error can be read at once. The last
 * test goes around the client with a plain HttpClient to control the headers itself.
 */
using System.Net;
using System.Net.Http.Headers;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.WebServices;

namespace Kelvar.Platform.Tests.Auth;

public sealed class WebServicesTests : IDisposable
{
    private readonly LoginTest _test = new();

    /// <summary>
    /// The lambda looks up the client when it is called, so after a Restart it agrees on behalf of
    /// the new one.
    /// </summary>
    public WebServicesTests() => _test.Player.AcceptTerms = () => _test.Client.Get<TermsOfService>().Agree();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void A_player_names_himself_and_others_find_the_name()
    {
        _test.LogIn();
        var account = _test.AccountId;
        Assert.Equal("", Send(new GetGamerId()).Payload!.Data!.ValidatedGamerId ?? "");

        Send(new ChangeGamerId(new ChangeGamerIdBody { Alias = "Ana" }));
        var information = _test.Client.Get<IGamerIdInformation>();
        Assert.Matches("^Ana#[0-9]{4}$", information.GamerId);
        Assert.Equal(GamerIdState.PendingValidation, information.Status);
        Send(new GetGamerId());
        // The new name stays pending until the client asks for it again; that answer marks it as
        // validated.
        Assert.Equal((GamerIdState.Validated, 2), (information.Status, information.RemainingTries));

        _test.Restart(disk: null);
        _test.LogIn();
        // The request comes from a second account. Id 99 belongs to nobody and is left out of the
        // list instead of coming back blank.
        var found = Send(new GetGamerIds(new GetGamerIdsBody { AccountIds = [account, 99] })).Payload!.Data!.List;
        Assert.Equal([(account, information.GamerId)], found.Select(entry => (entry.AccountId, entry.ValidatedGamerId!)));
    }

    [Fact]
    public void Each_failure_has_its_own_kind()
    {
        _test.Client.Start();
        Assert.IsType<WebServicesRequestNotConnectedException>(Send(new GetGamerId()).Error);
        _test.LogIn();

        var tooShort = Assert.IsType<WebServicesRequestInvalidException>(Send(new ChangeGamerId(new ChangeGamerIdBody { Alias = "Al" })).Error);
        // The validator's reason sits two levels down, inside the inner exception of the request's
        // error.
        var reason = Assert.IsType<GamerIdValidatorException>(tooShort.InnerException!.InnerException);
        Assert.Equal(GamerIdValidatorException.ValidatorReason.TooSmall, reason.Reason);

        Assert.IsType<WebServicesRequestInvalidResponseException>(Send(new UnknownCommand()).Error);
        _test.Client.Get<IDisabledServicesUpdater>().Set(["OUTSIDESERVICES"]);
        Assert.IsType<WebServicesRequestDisabledException>(Send(new GetGamerId()).Error);
    }

    [Fact]
    public void The_services_answer_nobody_who_cannot_prove_who_he_is()
    {
        _test.LogIn();
        using var client = new System.Net.Http.HttpClient { BaseAddress = new Uri(_test.Services.Web.RootUrl) };
        client.DefaultRequestHeaders.Add("Caller-Identity", "1");
        // The last proof holds the session's real token behind a made-up first part, which shows
        // that the token alone is not enough.
        foreach (var proof in new[] { "", "a-1-b", $"{new string('0', 32)}-1-{_test.Client.Get<ISfcToken>().Token}" })
        {
            client.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("token", proof);
            // An HttpRequestMessage can be sent only once, so each proof gets its own.
            using var request = new System.Net.Http.HttpRequestMessage(System.Net.Http.HttpMethod.Get, "outsideservices/command/accountGamerId");
            using var answer = client.Send(request, TestContext.Current.CancellationToken);
            Assert.Equal(HttpStatusCode.Forbidden, answer.StatusCode);
        }
    }

    private TRequest Send<TRequest>(TRequest request)
        where TRequest : IWebRequest
    {
        _test.Run(request.Send());
        return request;
    }

    private sealed class UnknownCommand() : Request<GetGamerIdBody, GetGamerIdResponse>(OmbrelNet.Framework.HttpMethod.Get, "browseRandomGuild", null);
}
