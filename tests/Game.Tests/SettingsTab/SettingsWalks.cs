/*
 * Tours of the settings, a rewarded film and the question for a rating, with stops in the order
 * their Walk attributes list. Whatever a page should show is prepared before it is opened, in the
 * player, the overrides or the folder of the asset server. OpenSettings and ReturnWithSignIn are
 * extensions that the tests of the settings use too, so a change to them reaches beyond these
 * walks.
 */
using System.Security.Cryptography;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.SettingsTab;

internal static class SettingsWalks
{
    [Walk("veteran", "settings-film", "settings-rate")]
    public static void WatchAndRate(Tourist tourist)
    {
        ApplicationFacade.GetManager<RewardVideoManager>().WatchVideoForPlacement(PlacementCategory.HomeView);
        tourist.Pass(1.3f);
        tourist.Stop("settings-film");
        tourist.Film("settings-film-strip", seconds: 6);
        // The film closes by itself at its end. The rating popup may only come after that.
        tourist.Until(() => Tourist.Screen.OutsideScreen == null);
        tourist.Settle();

        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<RateAppPopupHandler>(out _);
        tourist.WaitForPopup<RateAppPopupHandler>();
        tourist.Pass(1);
        tourist.Stop("settings-rate");
    }

    [Walk("veteran", "arena-settings", "settings-download")]
    public static void SeeEveryRow(Tourist tourist)
    {
        // Comes before ReturnWithSignIn, whose restart lets the game find the new bundle on the
        // asset server.
        OfferBundle(tourist);
        tourist.Change(player =>
        {
            // The subscription runs for one more day from the player's own time, so it is still
            // active during the walk.
            var membership = player.Game.SubscriptionData;
            (membership.State, membership.VipVisible, membership.ExpirationTimestamp) = (1, true, player.Now + TimeModel.DaysToMsLong);
        });
        tourist.ReturnWithSignIn(TestUserProof.GoogleUserKey);
        tourist.OpenSettings();
        tourist.Tap("settingsPage/offers");
        tourist.Tap("automaticDownload");
        tourist.Settle();
        tourist.Stop("arena-settings");

        tourist.Tap("everything");
        var download = tourist.WaitForPopup<DownloadEverythingPopupHandler>();
        tourist.Stop("settings-download");
        download.OnStartDownload();
        // The row goes away once nothing is left to download.
        tourist.Until(() => tourist.FindAll("everything").Count == 0);
    }

    [Walk("veteran", "settings-plain", "settings-credits", "settings-terms", "settings-privacy-question", "settings-questions", "settings-conversation")]
    public static void AskForHelp(Tourist tourist)
    {
        tourist.OpenSettings();
        tourist.Stop("settings-plain");
        tourist.Tap("credits");
        ReadPage(tourist, "settings-credits");
        tourist.Tap("legal");
        tourist.Tap(tourist.WaitForPopup<LegalPopupHandler>().PopupView.MultiVerticalButtons.ButtonGroups[0]);
        ReadPage(tourist, "settings-terms");
        // ReadPage has already gone back from the page, so this second step leaves the legal
        // popup.
        tourist.Back();

        tourist.Tap("help");
        var question = tourist.WaitForPopup<YesNoPopupHandler>();
        tourist.Stop("settings-privacy-question");
        // The second button is the one that agrees, as the check of SupportPrivacy below confirms.
        tourist.Tap(question.PopupView.YesNoButtons.ButtonGroups[1]);
        tourist.Tap("SupportQuestion");
        tourist.Settle();
        Assert.True(GameSettings.Settings.SupportPrivacy);
        tourist.Stop("settings-questions");
        tourist.Tap("conversationTab");
        tourist.Tap("draft");
        tourist.Type("My dragon has eaten all the fish. Is that normal?");
        tourist.Tap("send");
        tourist.Until(() => tourist.FindAll("SupportAnswer").Count == 1);
        tourist.Settle();
        tourist.Stop("settings-conversation");
    }

    /// <summary>
    /// Starts from a screen with the ring in reach and ends when the page is at rest, so that
    /// callers can read its rows at once.
    /// </summary>
    public static void OpenSettings(this Tourist tourist)
    {
        tourist.Tap("ring");
        tourist.Tap("settingsTab");
        tourist.Settle();
    }

    /// <summary>The guest starts the game again, on a machine where a made-up user can sign in now.</summary>
    public static void ReturnWithSignIn(this Tourist tourist, params string[] userKeys)
    {
        // The overrides are set between closing and arriving, so the game has them from its start.
        // Each key gets the same made-up user.
        tourist.Restart(arrives: false);
        Array.ForEach(userKeys, static key => ConfigurationOverrides.Set(key, "ana"));
        tourist.Arrive();
    }

    /// <summary>
    /// More than two paragraphs mean that the page itself has loaded. Goes back at the end, to
    /// whatever opened the page.
    /// </summary>
    private static void ReadPage(Tourist tourist, string stop)
    {
        tourist.Until(() => tourist.FindAll("paragraph").Count > 2);
        tourist.Settle();
        tourist.Stop(stop);
        tourist.Back();
    }

    /// <summary>Lets the asset server have something that the game hasn't.</summary>
    private static void OfferBundle(Tourist tourist)
    {
        var folder = Directory.CreateDirectory(Path.Combine(tourist.Game.Services.Web.Files.AssetsFolder, BundleKeys.SubTarget));
        var (path, bundle) = (Path.Combine(folder.FullName, "extra"), new BundleWriter());
        bundle.Add("ballast", new byte[4_400_000]);
        bundle.Save(path);
        // Taken from the saved file, so it has to come after Save. The hex text has 64 digits, of
        // which the meta file gives the first few as the hash and all of them as crc.
        var checksum = Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(path)));
        File.WriteAllText($"{path}.meta", $"name=extra;hash={checksum[..BundleKeys.HashDigits]};crc={checksum}");
    }
}
