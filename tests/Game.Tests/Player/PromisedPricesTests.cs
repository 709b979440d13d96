using System.Text.RegularExpressions;
using Kelvar.Data;
using Kelvar.Game.Tests.Breeding;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Player;

/// <summary>What a button says that a deed costs is what the player pays, and the time beside it is how long he waits.</summary>
public sealed partial class PromisedPricesTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public static TheoryData<string> Deeds => [.. Offers.Keys];

    /// <summary>How the player comes to the offer, the button with the price, what is paid, where the time stands, and the wait in milliseconds.</summary>
    private static Dictionary<string, (Action<Tourist> Go, string Button, ResourceType Price, string Time, Func<long> Wait)> Offers => new()
    {
        ["an upgrade"] = (
            static tourist =>
            {
                BuildingUtil.ShowUpgradePopup(BuildingType.Fishery, validateAction: null);
                tourist.WaitForPopup<BuildingUpgradePopupHandler>();
            },
            "button", ResourceType.Coin, "wait", static () => BuildingUtil.GetUpgradeTimeLeft(BuildingType.Fishery)),
        ["a pair"] = (
            static tourist =>
            {
                tourist.EnterBreedery();
                tourist.Pick("twivo_scorchkin");
                tourist.Pick("saisw_duskpennant");
            },
            "main", ResourceType.Fish, "totalTime", static () => Tourist.Player.BreedSpots[BreedingController.BreedSpotId].TimeLeft),
        ["a coloured egg"] = (
            static tourist =>
            {
                tourist.EnterHatchery();
                tourist.Tap(tourist.FindAll("nests/hatch")[1].GetComponent<Engine.Button>()!);
                tourist.WaitForPopup<HatchingPopupHandler>();
            },
            "button", ResourceType.Coin, "wait", static () => Tourist.Player.Hatchery.Slots[0].GetEndTime() - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp),
    };

    public void Dispose() => _tourist.Dispose();

    [Theory]
    [MemberData(nameof(Deeds))]
    public void A_deed_costs_and_lasts_what_was_said(string deed)
    {
        _tourist.Arrive();
        var (go, button, price, time, wait) = Offers[deed];
        go(_tourist);
        _tourist.Settle();
        var (before, cost, duration) = (Tourist.Player.GetResourceAmount(price), int.Parse(Digits().Match(_tourist.Read(button).Replace(",", "", StringComparison.Ordinal)).Value), _tourist.Read(time));

        _tourist.Tap(button);
        _tourist.Until(() => Tourist.Player.GetResourceAmount(price) < before);

        Assert.Equal(before - cost, Tourist.Player.GetResourceAmount(price));
        // The answer may have taken some seconds, and of a minute that has begun nothing is shown.
        var seconds = (wait() + 20_000) / 60_000 * 60;
        Assert.True(duration.Contains(StringUtil.GetDurationString(seconds), StringComparison.Ordinal) || duration.Contains(StringUtil.GetTimeString(seconds), StringComparison.Ordinal), $"{duration}, and it takes {seconds} s.");
    }

    [GeneratedRegex(@"\d+$")]
    private static partial Regex Digits();
}
