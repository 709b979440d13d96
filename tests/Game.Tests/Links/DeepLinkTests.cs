/*
 * Checks gift links from both ends. The first two tests drive a Tourist, open links before the
 * start and while the game runs, and look at the letters on the server or the popup on the screen.
 * The third skips the link and sends codes straight to the backend, comparing status and amount.
 * What a code brings is a letter, so the last check ties every campaign to a letter that gives
 * something.
 */
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Links;

public sealed class DeepLinkTests
{
    [Fact]
    public void A_link_waits_for_the_game_and_brings_its_letter_once()
    {
        using var tourist = new Tourist("beginner");
        // Opened before Start, so the link has to be kept until the game can act on it.
        DeepLink.Open("kelvar://gift?campaignId=welcome");
        tourist.Game.Start();
        tourist.Until(() => CountLetters("from a friend") == 1);
        tourist.Settle();

        tourist.WaitFor<MessageCenterView>();
        tourist.Back();

        // Three links that must change nothing: a campaign already used, a key with a small "d" in
        // "campaignid", and a text that is no address. The early bird's count of 0 shows that the
        // key's spelling matters.
        Follow("kelvar://gift?campaignId=welcome");
        Follow("kelvar://gift?campaignid=first-come");
        Follow("no address");
        Assert.Equal((1, 0), (CountLetters("from a friend"), CountLetters("early bird")));
        Assert.IsType<HomeView>(Tourist.Screen.CurrentView);

        Follow("kelvar://gift?campaignId=first-come");
        Assert.Equal(1, CountLetters("early bird"));

        void Follow(string link)
        {
            // Opening only stores the link for a running game; regaining the focus is what makes
            // it look.
            DeepLink.Open(link);
            RuntimeHook.OnApplicationFocused!.Invoke(true);
            tourist.Settle();
        }

        // Counts on the server, not on the screen. An account or player that doesn't exist yet
        // gives 0, so this can be polled from the start.
        int CountLetters(string letter) => tourist.World.Accounts.Find(1)?.Player?.Mail.Mails.Count(mail => mail.Letter == letter) ?? 0;
    }

    [Fact]
    public void Whoever_follows_a_link_that_brings_nothing_hears_why()
    {
        using var tourist = new Tourist("beginner");
        DeepLink.Open("kelvar://gift?campaignId=nowhere");
        tourist.Game.Start();
        tourist.Until(() => Reason() == "link_unknown");
        // Closes the popup, so that the next reason can't be read from the old one.
        tourist.Back();

        foreach (var (campaign, reason) in new[] { ("next-century", "link_too_early"), ("last-century", "link_too_late") })
        {
            DeepLink.Open($"kelvar://gift?campaignId={campaign}");
            DeepLinkController.LinkArrived.Invoke();
            tourist.Until(() => Reason() == reason);
            tourist.Back();
        }

        // Reads the topmost popup; null if there is none or if it is of another kind.
        static string? Reason() => (Tourist.Screen.PopupStack.LastOrDefault()?.CurrentHandler as InfoPopupHandler)?.MessageLocalizationKey;
    }

    [Fact]
    public void A_code_that_does_not_count_says_why_and_gives_nothing()
    {
        using var served = new ServedGame();
        var world = served.Game.Services.GameServer.World;
        // Account 2 is entered as having used the code, which leaves none for the account that
        // asks below.
        world.AsAWhole(() => world.Shared.Open<DeepLinkHandler.Redemptions>().AccountsByCode["first-come"] = [2]);
        (string Code, RewardResponse Status, int Amount)[] cases =
        [
            ("welcome", RewardResponse.Success, 30),
            ("welcome", RewardResponse.AlreadyRedeemedCode, 0),
            ("Welcome", RewardResponse.InvalidCode, 0),
            ("next-century", RewardResponse.EarlyCodeRedemption, 0),
            ("last-century", RewardResponse.LateCodeRedemption, 0),
            ("withdrawn", RewardResponse.DisabledCode, 0),
            ("first-come", RewardResponse.CodeRedemptionMaxedOut, 0),
        ];

        // The order matters: the first "welcome" succeeds with 30, and only therefore is the
        // second one refused as already redeemed. "Welcome" with a capital is an unknown code.
        Assert.All(cases, each =>
        {
            var answer = served.Ask(ServedGame.Backend.ConsumeDeepLink(new() { SecretCode = each.Code }));
            Assert.Equal((each.Status, each.Amount), (answer.Status, answer.RewardAmount));
        });
        Assert.All(Campaign.All.Values, campaign => Assert.True(Letter.All[campaign.Letter].GivesSomething));
    }
}
