using OmbrelNet.Authentication;
using OmbrelNet.Framework;

namespace Kelvar.Platform.Tests.Auth;

public sealed class LegislationTests : IDisposable
{
    private readonly LoginTest _test = new();

    public void Dispose() => _test.Dispose();

    [Theory]
    [InlineData("US", null, "over 13?", "")]
    [InlineData("FR", 16, "", "over 16?")]
    [InlineData("CA", 16, "", "")]
    public void Only_countries_with_a_limit_ask_for_the_age(string country, int? gdprLimit, string coppaQuestion, string gdprQuestion)
    {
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
        Assert.Throws<InvalidOperationException>(() => coppa.SetState(LegislationState.Overage));
        _test.Client.Get<StatusInfo>().Info = new StatusStruct { State = "ACTIVE", Country = "US" };

        coppa.SetState(LegislationState.Underage);

        Assert.False(coppa.IsDisabled);
        Assert.Throws<InvalidOperationException>(() => coppa.SetState(LegislationState.Overage));
        _test.Restart(_test.TakeDisk());
        Assert.Equal(LegislationState.Underage, _test.Client.Get<Coppa>().CurrentState);
    }

    private static string Ask(Legislation law) => law.RequiresGate() ? $"over {law.ChildLegalAgeLimit}?" : "";
}
