/*
 * Covers the age questions that law requires and what their answers change: which country is
 * asked, how an answer is stored, and whether analytics may run. Tests work through LoginTest,
 * whose detour replaces or rewrites server replies, and set the country by writing StatusInfo or
 * by rewriting the status reply. Coppa and Gdpr take their limits from that status, so it has to
 * be in place before they are questioned or answered.
 */
using OmbrelNet.Authentication;
using OmbrelNet.Framework;

namespace Kelvar.Platform.Tests.Auth;

public sealed class LegislationTests : IDisposable
{
    private readonly LoginTest _test = new(withDetour: true);

    public void Dispose() => _test.Dispose();

    [Theory]
    [InlineData("US", null, "over 13?", "")]
    [InlineData("FR", 16, "", "over 16?")]
    [InlineData("CA", 16, "", "")]
    public void Only_countries_with_a_limit_ask_for_the_age(string country, int? gdprLimit, string coppaQuestion, string gdprQuestion)
    {
        // The limit is filed under FR whatever the country, so the CA row checks a country absent
        // from the list. Without a limit the list is null, not empty, and the US row must cope
        // with that.
        _test.Client.Get<StatusInfo>().Info = new StatusStruct
        {
            State = "ACTIVE",
            Country = country,
            GdprCountries = gdprLimit is { } limit ? new Dictionary<string, int> { ["FR"] = limit } : null,
        };

        Assert.Equal(coppaQuestion, Ask(_test.Client.Get<Coppa>()));
        Assert.Equal(gdprQuestion, Ask(_test.Client.Get<Gdpr>()));
    }

    [Fact]
    public void The_answer_is_kept_and_given_once()
    {
        var coppa = _test.Client.Get<Coppa>();
        // With no status yet there is no question to answer, so SetState throws. Once the country
        // is known it accepts one answer and refuses a second.
        Assert.Throws<InvalidOperationException>(() => coppa.SetState(LegislationState.Overage));
        _test.Client.Get<StatusInfo>().Info = new StatusStruct { State = "ACTIVE", Country = "US" };

        coppa.SetState(LegislationState.Underage);

        Assert.False(coppa.IsDisabled);
        Assert.Throws<InvalidOperationException>(() => coppa.SetState(LegislationState.Overage));
        _test.Restart(_test.TakeDisk());
        // Coppa is fetched again because the restart replaces the client; the answer can only have
        // come from the disk carried over.
        Assert.Equal(LegislationState.Underage, _test.Client.Get<Coppa>().CurrentState);
    }

    [Theory]
    [InlineData(LegislationState.Underage, false)]
    [InlineData(LegislationState.Overage, true)]
    public void The_login_asks_for_the_age_tells_the_server_and_keeps_children_from_being_reported_on(LegislationState answer, bool mayReport)
    {
        ConfigurationOverrides.Set(PrivacyService.RootKey, _test.Detour.RootUrl);
        // The service reports no opt-out in both cases, so any difference in analytics comes from
        // the age given.
        _test.Detour.Answer("opt_out", 200, """{"status":{"optOut":false}}""");
        _test.Detour.Rewrite("v3", static status => (status["disableServices"], status["coppaCountries"]!["CA"]) = (null, 13));
        // Has to be set before LogIn, which asks the question on its way.
        _test.Player.TellAge = _ => _test.Client.Get<Coppa>().SetState(answer);

        _test.LogIn();
        _test.WaitUntil(() => _test.Accounts.Find(_test.AccountId)!.BirthDate != null);

        var age = TimeProvider.System.GetUtcNow() - _test.Accounts.Find(_test.AccountId)!.BirthDate;
        Assert.Equal(["over 13?"], _test.Player.Questions);
        // 7000 days is a little over 19 years: an Overage answer must store a birth date further
        // back than that, an Underage one must not.
        Assert.Equal(mayReport, age > TimeSpan.FromDays(7000));
        var privacy = _test.Client.Get<EngineDataPrivacy>();
        _test.Client.Wait(privacy.FetchOptOutStatus());
        Assert.Equal(mayReport, privacy.IsAnalyticsEnabled);
    }

    [Fact]
    public void A_choice_on_the_privacy_page_stays_in_force_while_the_service_is_away()
    {
        ConfigurationOverrides.Set(PrivacyService.RootKey, _test.Detour.RootUrl);
        var privacy = _test.Client.Get<EngineDataPrivacy>();
        _test.WaitUntil(() => !privacy.IsAnalyticsEnabled);
        Assert.EndsWith("/privacy", _test.Client.Wait(_test.Client.Get<PrivacyService>().FetchPrivacyUrl()));

        // The status is 200 but the body is not JSON, so the fetch yields no usable choice and
        // analytics must remain off as before.
        _test.Detour.Answer("opt_out", 200, "<html>");
        _test.Client.Wait(privacy.FetchOptOutStatus());

        Assert.False(privacy.IsAnalyticsEnabled);
    }

    /// <summary>
    /// The limit is read only when a gate is required; otherwise the empty text stands for no
    /// question.
    /// </summary>
    private static string Ask(Legislation law) => law.RequiresGate() ? $"over {law.ChildLegalAgeLimit}?" : "";
}
