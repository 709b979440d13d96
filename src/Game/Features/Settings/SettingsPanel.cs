/*
 * Shows the player's settings and passes each change on to where it belongs. OnEnabled fills the
 * switches from GameSettings.Settings at every showing, and the On… handlers write back, mostly
 * through Change or SettingSwitches, which save at once. Sign-in, membership and support go out as
 * events on the buses instead. Until OnDisabled the panel also follows changes of the
 * subscription, while the download section is redrawn by the events of its popup. The way to the
 * support may first lead through a question about privacy.
 */
using Kelvar.Core;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The settings tab of the profile. Every switch acts at once and is written down, so nothing is lost when the screen closes.</summary>
public sealed partial class SettingsPanel : Component
{
    [Authored] private Toggle _musicToggle;
    [Authored] private Toggle _sfxToggle;
    [Authored] private Toggle _powerSaver;
    [Authored] private Toggle _vipToggle;
    [Authored] private Toggle _runeConfirmationToggle;
    [Authored] private Label _runeConfirmationName;
    [Authored] private Toggle _generalToggle;
    [Authored] private Toggle _promotionsToggle;
    [Authored] private Toggle _progressToggle;
    [Authored] private Toggle _supportPrivacyToggle;
    [Authored] private Toggle _automaticDownload;

    [Authored] private GameObject _loginBanner;
    [Authored] private AccountLinkRow _googlePlayLink;
    [Authored] private AccountLinkRow _facebookLink;

    [Authored] private GameObject _rootDownload;
    [Authored] private GameObject _downloadRoot;
    [Authored] private Label _downloadEverythingButtonText;
    [Authored] private GameObject _helpButton;
    [Authored] private GameObject _accountDeleteButton;
    [Authored] private GameObject _deeplinkIdfaButton;

    /// <summary>
    /// Connected in OnEnabled and disposed in OnDisabled, again and again on the same object, so it
    /// has to stay usable after Dispose.
    /// </summary>
    private readonly BusConnections _whileShown = new();

    private static Settings Settings => GameSettings.Settings;

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static ApplicationEventBus Application => ApplicationFacade.GetEventBus<ApplicationEventBus>();

    private static string GameVersion => ApplicationFacade.GetService<IBuildInformation>()!.GameVersion;

    public void Initialize() => Refresh();

    /// <summary>Shows how the account stands to each way of signing in that the machine has.</summary>
    public void Refresh()
    {
        // Both services have to be registered even where they can't be used, for the rows read
        // their state before they hide themselves by IsValid.
        var (google, facebook) = (ApplicationFacade.GetService<Google>()!, ApplicationFacade.GetService<Facebook>()!);
        _googlePlayLink.Show(google, "global_multilogin_connect", Swatches.Buttons.GetConfirmActive(), Swatches.Buttons.GetNo());
        _facebookLink.Show(facebook, "global_multilogin_facebook", Swatches.Buttons.GetFacebook(), Swatches.Buttons.GetFacebook());
        // One usable way of signing in is enough to keep the banner.
        _loginBanner.Active = google.IsValid || facebook.IsValid;

        // Only one store asks for this button, and the game is in none.
        _accountDeleteButton.Active = false;
    }

    public void OnMusic(bool isOn) => SettingSwitches.SetMusic(isOn);

    public void OnSfx(bool isOn) => SettingSwitches.SetSfx(isOn);

    /// <summary>
    /// The toggle goes along because a declined confirmation has to switch it off again.
    /// </summary>
    public void OnPowerSaver(bool isOn) => SettingSwitches.SetPowerSaver(isOn, _powerSaver);

    /// <summary>
    /// Not kept in Settings: the choice goes out as an event, and ShowMembership reads it back from
    /// the player's subscription.
    /// </summary>
    public void OnVip(bool isOn) => ApplicationFacade.GetEventBus<SubscriptionEventBus>().VipVisibilityUpdate.Invoke(isOn);

    public void OnRuneConfirmation(bool isOn) => Change(settings => settings.RuneConfirmationEnabled = isOn);

    public void OnSupportPrivacy(bool isOn) => Change(settings => settings.SupportPrivacy = isOn);

    /// <summary>
    /// Two positions stand for an enum: on writes Approved and off Rejected, while ShowDownloads
    /// shows whatever isn't Approved as off.
    /// </summary>
    public void OnAutomaticDownload(bool isOn) =>
        Change(settings => settings.AutomaticDownloadEnum = isOn ? AutomaticDownloadState.Approved : AutomaticDownloadState.Rejected);

    public void OnGeneralNotifications(bool isOn)
    {
        Change(settings => settings.GeneralNotificationsEnabled = isOn);
        ReportNotifications("general", isOn);
    }

    public void OnPromotionalNotifications(bool isOn)
    {
        Change(settings => settings.PromotionsNotificationsEnabled = isOn);
        ReportNotifications("promotional", isOn);
    }

    /// <summary>
    /// The setting keeps what the player chose, but the server hears whether notifications can
    /// really arrive. With the switch on and a status other than Authorized, true is saved and
    /// Enabled is sent as false.
    /// </summary>
    public void OnProgressNotifications(bool isOn)
    {
        Change(settings => settings.ProgressNotificationsEnabled = isOn);
        var isAllowed = ApplicationFacade.GetModel<ApplicationModel>().NotificationsStatus == LocalNotificationStatus.Authorized;
        ApplicationFacade.GetManager<IBackend>().SetNotificationStatus(new SetNotificationStatusRequest { Enabled = isOn && isAllowed });
        ReportNotifications("progress", isOn);
    }

    public void OnGooglePlay() => ApplicationFacade.GetEventBus<LoginEventBus>().AddCredential.Invoke(ApplicationFacade.GetService<Google>()!);

    public void OnFacebook()
    {
        ApplicationFacade.GetEventBus<LoginEventBus>().AddCredential.Invoke(ApplicationFacade.GetService<Facebook>()!);
        Report("fb_connect");
    }

    /// <summary>
    /// The event is handed over without being invoked, so that it can wait for the player's answer.
    /// </summary>
    public void OnHelp() => RequestSupportPrivacy(Application.OpenFaq);

    public void OnDeleteAccount() => RequestSupportPrivacy(Application.OpenSupportDeleteAccount);

    public void OnTracking() => DeepLinkIdfaPopupHandler.TriggerDeepLink();

    public void OnLegal() => Navigation.ShowPopup<LegalPopupHandler>(out _);

    /// <summary>
    /// The two parts are joined as they are, so any slash between them must come from one of them.
    /// The second is a localized text and can differ by language.
    /// </summary>
    public void OnCredits() => ApplicationFacade.GetResource<WebViewPopupPool>().Get()
        .Show(ApplicationFacade.GetManager<CdnManager>().Downloader.CdnUrl + LocalizationManager.GetLocalizedValue("global_legal_credits_url"));

    public void OnDownloadEverything()
    {
        Navigation.ShowPopup<DownloadEverythingPopupHandler>(out var popup);
        popup.DownloadCanceled += ShowDownloads;
        popup.DownloadCompleted += () =>
        {
            // Has to come before ShowDownloads, which hides _downloadRoot when this equals the
            // running version. After an update the two differ, and the offer is back.
            Settings.LastVersionDownloaded = GameVersion;
            GameSettings.SaveWithoutFlagging();
            ShowDownloads();
        };
    }

    protected override void OnCreated()
    {
        _helpButton.Active = !ApplicationFacade.GetService<IDisabledServices>()!.IsDisabled(HelpshiftController.ServiceName);
        // The same test as in RequestSupportPrivacy: whoever doesn't get this switch isn't asked
        // the question either.
        _supportPrivacyToggle.GameObject.Active = CoppaGdprUtil.GetUserCanBeShownContent();
    }

    /// <summary>The switches are set silently: showing them is no choice of the player's, and must not be reported or sent as one.</summary>
    protected override void OnEnabled()
    {
        // The event covers changes while the panel is open, and the direct call below covers what
        // happened before.
        _whileShown.Connect(ApplicationFacade.GetEventBus<SubscriptionEventBus>().SubscriptionUpdated, ShowMembership);
        ShowMembership();
        _deeplinkIdfaButton.Active = ApplicationFacade.GetManager<IdfaManager>().ShouldShowDeeplinkButton();
        _musicToggle.SetSilently(Settings.MusicEnabled);
        _sfxToggle.SetSilently(Settings.SfxEnabled);
        _runeConfirmationToggle.SetSilently(Settings.RuneConfirmationEnabled);
        // The cost is looked up at each showing, and is null as long as no configuration is
        // loaded.
        _runeConfirmationName.Text = Numbers.Fill(
            LocalizationManager.GetLocalizedValue("settings_rune_confirmation"), OrvaneConfig.LoadedConfig?.GeneralConfig?.MinPurchaseConfirmationCost);
        _powerSaver.SetSilently(Settings.PowerSaverEnabled);
        _generalToggle.SetSilently(Settings.GeneralNotificationsEnabled);
        _progressToggle.SetSilently(Settings.ProgressNotificationsEnabled);
        _promotionsToggle.SetSilently(Settings.PromotionsNotificationsEnabled);
        _supportPrivacyToggle.SetSilently(Settings.SupportPrivacy);
        GameSettings.SendToAnalyticsIfNeeded();
        ShowDownloads();
    }

    protected override void OnDisabled() => _whileShown.Dispose();

    private void ShowMembership()
    {
        var subscription = ApplicationFacade.GetModel<PlayerModel>().SubscriptionData;
        // Without subscription data both comparisons with true fail, so the switch is hidden and
        // off.
        _vipToggle.GameObject.Active = subscription?.IsSubscribed() == true;
        _vipToggle.SetSilently(subscription?.VipVisible == true);
    }

    /// <summary>
    /// Saves once after the whole change, so a caller that sets several fields in one action gets
    /// them written together.
    /// </summary>
    private static void Change(Action<Settings> change)
    {
        change(Settings);
        GameSettings.Save();
    }

    private static void Report(string click) => ApplicationFacade.GetEventBus<AnalyticsEventBus>().HudClick.Invoke(click);

    /// <summary>
    /// For "general" switched off this gives "notifications_off_general".
    /// </summary>
    private static void ReportNotifications(string kind, bool isOn) => Report($"notifications_{(isOn ? "on" : "off")}_{kind}");

    /// <summary>Without an asset server all content has come with the game, and there is nothing to choose.</summary>
    private void ShowDownloads()
    {
        // The download popup holds this method as a handler and may call it when the panel is
        // already gone.
        if (!this.IsAlive)
        {
            return;
        }

        var missing = BundleManager.AllRemoteAssetsSize();
        _rootDownload.Active = BundleManifestHandler.AvailableManifest == ManifestType.Remote;
        _downloadRoot.Active = Settings.LastVersionDownloaded != GameVersion;
        _automaticDownload.SetSilently(Settings.AutomaticDownloadEnum == AutomaticDownloadState.Approved);
        // The size is rounded to one decimal place: 12.34 becomes 12.3.
        _downloadEverythingButtonText.Text = Numbers.Fill(LocalizationManager.GetLocalizedValue("global_download_settings_button"), Numbers.Write($"{missing:0.0}"));
    }

    /// <summary>Before his first visit to the support a grown player is asked whether it may see his account.</summary>
    private void RequestSupportPrivacy(BusEvent open)
    {
        // Whoever has answered once, with yes or no, goes straight on, and so does a player who
        // may not be shown such content.
        if (Settings.FirstSetSupportPrivacy || !CoppaGdprUtil.GetUserCanBeShownContent())
        {
            open.Invoke();
            return;
        }

        Navigation.ShowPopup<YesNoPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("global_player_page_support_privacy", "global_player_page_support_privacy_description");
        (popup.ConfirmButtonLocalizationKey, popup.CancelButtonLocalizationKey) = ("global_guild_requestjoin_yes_button", "global_guild_requestjoin_no_button");
        popup.Illustration = "icons/mail";
        // Only yes and an explicit no count as answers. If the question ends for another reason,
        // nothing is saved and the support doesn't open, so the next attempt asks again.
        popup.Question.Then(() => Answer(true)).Otherwise(why =>
        {
            if (why == Hindrance.Declined)
            {
                Answer(false);
            }
        });

        void Answer(bool mayBeSeen)
        {
            // Both fields change together, since the second is what keeps the question from coming
            // back. With a no they become false and true.
            Change(settings => (settings.SupportPrivacy, settings.FirstSetSupportPrivacy) = (mayBeSeen, true));
            // Set silently, as the answer is saved already and OnSupportPrivacy would only write
            // it again.
            _supportPrivacyToggle.SetSilently(mayBeSeen);
            // Comes after saving, so whoever opens the support finds the answer in the settings.
            open.Invoke();
        }
    }
}
