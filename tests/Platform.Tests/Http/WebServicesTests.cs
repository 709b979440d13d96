/*
 * Plays players who use the web services of the test server, from naming themselves to being
 * refused. LoginTest holds client and server together: Send runs a request to its end, and
 * Accounts gives the tests direct access to what the server has stored. Restart with no disk makes
 * the next login a new player, while restarting with the disk taken before brings the same one
 * back. An account id that is needed later must therefore be kept before the restart.
 */
using System.Net;
using System.Net.Http.Headers;
using Kelvar.Platform.Tests.Auth;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;

namespace Kelvar.Platform.Tests.Http;

public sealed class WebServicesTests : IDisposable
{
    private readonly LoginTest _test = new();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void A_player_names_himself_and_others_find_the_name()
    {
        _test.LogIn();
        var account = _test.AccountId;
        Assert.Equal("", _test.Send(new GetGamerId()).Payload!.Data!.ValidatedGamerId ?? "");

        _test.Send(new ChangeGamerId(new ChangeGamerIdBody { Alias = "Ana" }));
        // The object is kept up to date by the answers, so the same reference shows the new name
        // and later its validation.
        var information = _test.Client.Get<IGamerIdInformation>();
        Assert.Matches("^Ana#[0-9]{4}$", information.GamerId);
        Assert.Equal(GamerIdState.PendingValidation, information.Status);
        WaitForModerators();
        // The client learns of the validation only by asking again.
        _test.Send(new GetGamerId());
        Assert.Equal((GamerIdState.Validated, 3), (information.Status, information.RemainingTries));

        _test.Restart(disk: null);
        _test.LogIn();
        var found = _test.Send(new GetGamerIds(new GetGamerIdsBody { AccountIds = [account, 99] })).Payload!.Data!.List;
        // Account 99 does not exist and is left out of the answer instead of failing it.
        Assert.Equal([(account, information.GamerId)], found.Select(entry => (entry.AccountId, entry.ValidatedGamerId!)));
    }

    [Fact]
    public void Name_and_picture_are_known_from_the_start_of_the_next_session_and_others_can_complain()
    {
        _test.LogIn();
        var account = _test.AccountId;
        _test.Send(new GetGamerId());
        var name = _test.Send(new ChangeGamerId(new() { Alias = "Ana" })).Payload!.Data!.GamerId!;
        WaitForModerators();
        _test.Send(new GetGamerIdChangeState());
        _test.Send(new ChangeGamerIdIconId(new() { AccountGamerIdIconId = 12 }));
        // A refused picture leaves the 12 in place, as the next session shows.
        Assert.True(_test.Send(new ChangeGamerIdIconId(new() { AccountGamerIdIconId = -1 })).IsError);

        _test.Restart(_test.TakeDisk());
        _test.LogIn();
        var known = _test.Client.Get<IGamerIdInformation>();
        // Nothing has been asked for since the login, so these values come with the session
        // itself.
        Assert.Equal((name, GamerIdState.Validated, 12L, (short)3), (known.GamerId, known.Status, known.IconId, known.RemainingTries));

        _test.Restart(disk: null);
        _test.LogIn();
        Assert.Equal(12, _test.Send(new GetGamerIds(new() { AccountIds = [account] })).Payload!.Data!.List.Single().AccountGamerIdIconId);
        // A report must carry the name the account has now; with any other it is out of date and
        // is not counted as a success.
        Assert.Equal(ReportGamerIdResponse.FailureReasonCode.OutOfDate, Report("Old#0001"));
        Assert.Equal(ReportGamerIdResponse.FailureReasonCode.Success, Report(name));
        // The complaint is kept with the offender under the id of the player who made it.
        Assert.Equal("rude", _test.Accounts.Find(account)!.GamerIdReports[_test.AccountId]);

        ReportGamerIdResponse.FailureReasonCode Report(string gamerId) =>
            _test.Send(new ReportGamerId(new() { OffenderAccountId = account, OffenderGamerId = gamerId, Category = "rude" })).Payload!.Data!.FailureReason;
    }

    [Fact]
    public void The_word_for_the_credentials_is_good_once_and_for_its_own_account()
    {
        _test.LogIn();
        // Two words are needed: one is used up by its owner, and the other is still unused when
        // another account tries it, so that its refusal can only come from the account.
        var (own, stolen) = (AskForWord(), AskForWord());
        Assert.NotNull(_test.Send(new AccountCredentialsRequest(own)).Payload!.Data!.Visitor!.SecretKey);
        Assert.True(_test.Send(new AccountCredentialsRequest(own)).IsError);

        _test.Restart(disk: null);
        _test.LogIn();
        Assert.IsType<WebServicesRequestInvalidResponseException>(_test.Send(new AccountCredentialsRequest(stolen)).Error);

        // The word is handed out over the connection to the game server, and only its use goes
        // through the web services.
        AccountCredentialsBody AskForWord() =>
            new() { Uuid = _test.Client.Wait(_test.Client.Get<IGameServer>().SendAsync(new GetCredentialsUuidRequest()))!.Uuid! };
    }

    [Fact]
    public void What_is_not_offered_is_refused_in_the_words_of_the_service()
    {
        _test.LogIn();
        Assert.Empty(_test.Send(new NotificationConfiguration()).Payload!.Data!.CloudMessaging!.TopicsToSubscribe);
        // The service's own words arrive inside the client's sentence about an error in the
        // payload.
        Assert.Equal("The payload contains the error: \"This service is not offered here yet.\".", _test.Send(new Wish()).Error!.Message);
    }

    [Fact]
    public void Each_failure_has_its_own_kind()
    {
        _test.Client.Start();
        // Started but not logged in, so the request cannot even be sent.
        Assert.Equal("Failed to send \"GetGamerId\".", _test.Send(new GetGamerId()).Error!.Message);
        _test.LogIn();

        var tooShort = Assert.IsType<WebServicesRequestInvalidException>(_test.Send(new ChangeGamerId(new ChangeGamerIdBody { Alias = "Al" })).Error);
        // The reason lies two levels down, below the exception of the request and the one it
        // wraps.
        var reason = Assert.IsType<GamerIdValidatorException>(tooShort.InnerException!.InnerException);
        Assert.Equal(GamerIdValidatorException.ValidatorReason.TooSmall, reason.Reason);

        // The name that was too short has changed nothing.
        Assert.Equal("", _test.Client.Get<IGamerIdInformation>().GamerId);
        // None of the following steps is undone, so their order matters: a missing connection is
        // reported before a missing token, and a disabled service before both.
        _test.Client.Get<ISfcTokenUpdater>().Set(null);
        Assert.IsType<WebServicesRequestTokenException>(_test.Send(new GetGamerId()).Error);
        _test.Client.Get<IGameServer>().Disconnect();
        Assert.IsType<WebServicesRequestNotConnectedException>(_test.Send(new GetGamerId()).Error);
        _test.Client.Get<IDisabledServicesUpdater>().Set(["OUTSIDESERVICES"]);
        Assert.IsType<WebServicesRequestDisabledException>(_test.Send(new GetGamerId()).Error);
    }

    [Fact]
    public void The_services_answer_nobody_who_cannot_prove_who_he_is()
    {
        _test.LogIn();
        // A proxy set on the machine must not come between the test and its local server.
        using var client = new System.Net.Http.HttpClient(new System.Net.Http.SocketsHttpHandler { UseProxy = false }) { BaseAddress = new Uri(_test.Services.Web.RootUrl) };
        client.DefaultRequestHeaders.Add("Caller-Identity", "1");
        // The last proof ends in the token of the running session, which is not enough when the
        // rest does not fit.
        foreach (var proof in new[] { "", "a-1-b", $"{new string('0', 32)}-1-{_test.Client.Get<ISfcToken>().Token}" })
        {
            client.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("token", proof);
            using var request = new System.Net.Http.HttpRequestMessage(System.Net.Http.HttpMethod.Get, "outsideservices/command/accountGamerId");
            using var answer = client.Send(request, TestContext.Current.CancellationToken);
            Assert.Equal(HttpStatusCode.Forbidden, answer.StatusCode);
        }
    }

    private sealed class Wish() : Request<object, object>(
        OmbrelNet.WebServices.Routes.OutsideServices, OmbrelNet.Framework.HttpMethod.Get, "makeMeKing", null);

    /// <summary>
    /// Makes the pending name look as if it had been handed in long ago, so that the server treats
    /// it as checked. A name must have been asked for first, otherwise there is no wish to copy and
    /// this throws.
    /// </summary>
    private void WaitForModerators() => _test.Accounts.Change(_test.AccountId, account => account.GamerIdWish = account.GamerIdWish! with { HeardAt = 0 });
}
