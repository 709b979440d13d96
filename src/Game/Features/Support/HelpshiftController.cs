/*
 * Links the application's support events to the support desk and gathers the facts about the
 * player that go with a request. Once the online options have loaded, it creates a mediator unless
 * the service is disabled, and each opening of the desk goes through that. Before the desk opens,
 * the mediator calls back so that the metadata and the issue fields in the shared HelpshiftModel
 * are refilled. Update, which has to be called regularly, also has the mediator count unread
 * answers from time to time.
 */
using System.Globalization;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Social;
using Social.GamerId;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Opens the support desk, tells it who is asking, and looks for its answers now and then.</summary>
public sealed class HelpshiftController : IController
{
    public const string ServiceName = "HELPSHIFT";
    public const string FullPrivacy = "enableFullPrivacy";
    public const string FullPrivacyDisabled = "no";
    public const string FullPrivacyEnabled = "yes";

    private const float NotificationRefreshRate = 30;
    private const string VipTypeMonthly = "month";
    private const string VipTypeNone = "none";
    private const string VipStatusActive = "active";
    private const string VipStatusInactive = "inactive";
    private const string FreeTrialUsedNo = "no";

    private readonly BusConnections _connections = new();
    private readonly HelpshiftModel _helpshiftModel = ApplicationFacade.GetModel<HelpshiftModel>();
    /// <summary>
    /// Null until the online options have loaded, and still null afterwards if the service is
    /// disabled. Opening the desk and polling then do nothing.
    /// </summary>
    private HelpshiftMediator? _helpshiftMediator;
    private float _elapsedSinceLastRefresh;

    public HelpshiftController()
    {
        var application = ApplicationFacade.GetEventBus<ApplicationEventBus>();
        _connections.Connect(application.InitOnlineOptionsComplete, OnOnlineOptionsLoaded);
        _connections.Connect(application.OpenSupport, OpenHelpshiftSupport);
        _connections.Connect(application.OpenSupportDeleteAccount, OpenHelpshiftSupportDeleteAccount);
        _connections.Connect(application.OpenFaq, OpenHelpshiftFaq);
    }

    private static ISessionInformation Session => ApplicationFacade.GetService<ISessionInformation>()!;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static bool IsVip => Player.SubscriptionData?.IsSubscribed() == true;

    private static string GamerId => SocialManager.Instance.GetModel<GamerIdModel>().GamerInfo.GamerId;

    /// <summary>
    /// The session counts in cents, so 1234 becomes "12.34" and a missing amount "0.00". The
    /// invariant culture keeps the point as separator in every language.
    /// </summary>
    private static string TotalSpent => ((Session.TotalSpent ?? 0) / 100f).ToString("0.00", CultureInfo.InvariantCulture);

    /// <summary>
    /// A player who can't be shown content is reported as underage, whatever age status the session
    /// holds.
    /// </summary>
    private static LegislationState AgeStatus => CoppaGdprUtil.GetUserCanBeShownContent() ? Session.AgeStatus : LegislationState.Underage;

    /// <summary>The first tier whose bound lies above the amount, or else the last. Empty when the options have none.</summary>
    /// <param name="totalSpent">Cents.</param>
    public static string GetTierTag(long? totalSpent)
    {
        var tiers = OrvaneConfig.LoadedConfig?.HelpshiftConfig?.HelpshiftTiers ?? [];
        // Cents are cut down to whole units and the tiers are tried in list order, so they need
        // ascending bounds. With bounds 10 and 50, 999 cents give 9 and the first tier, 1000 cents
        // give 10 and the second, and 5000 cents pass both bounds and fall back to the last.
        return (tiers.Find(tier => tier.MinTier > (totalSpent ?? 0) / 100) ?? tiers.LastOrDefault())?.TierName ?? "";
    }

    public static string GetCurrentLoggedServices()
    {
        LoginService?[] services = [ApplicationFacade.GetService<Visitor>(), ApplicationFacade.GetService<Facebook>(), ApplicationFacade.GetService<Google>()];
        // Services that are absent or not connected are left out. The rest keep the order of the
        // array, joined by hyphens, and the result is empty when none is connected.
        return string.Join('-', services.Where(service => service is { CredentialState: CredentialState.Connected }).Select(service => service!.Identifier));
    }

    public void Update()
    {
        // Time adds up only while there is a mediator, so the first request comes more than 30
        // seconds after its creation. Unscaled time keeps the pace independent of the game's time
        // scale.
        if (_helpshiftMediator != null && (_elapsedSinceLastRefresh += FrameTime.UnscaledDeltaTime) > NotificationRefreshRate)
        {
            _elapsedSinceLastRefresh = 0;
            _helpshiftMediator.RequestUnreadMessages();
        }
    }

    public void Dispose() => _connections.Dispose();

    private void OnOnlineOptionsLoaded()
    {
        if (!ApplicationFacade.GetService<IDisabledServices>()!.IsDisabled(ServiceName))
        {
            // Should the options load again, the existing mediator stays. A second one would bring
            // its own desk and a second subscription to the unread count.
            _helpshiftMediator ??= new HelpshiftMediator(_helpshiftModel, onUpdateMetadata: () =>
            {
                UpdateMetadata();
                UpdateCustomIssueFields();
            });
        }
    }

    private void OpenHelpshiftSupport() => _helpshiftMediator?.OpenHelpshiftSupport();

    private void OpenHelpshiftFaq() => _helpshiftMediator?.OpenHelpshiftFaq();

    /// <summary>
    /// The account id is put into the localized text, which then only stands in the input field as
    /// a draft until the player sends it.
    /// </summary>
    private void OpenHelpshiftSupportDeleteAccount() => _helpshiftMediator?.OpenHelpshiftSupportWithMessage(
        string.Format(CultureInfo.InvariantCulture, LocalizationManager.GetLocalizedValue("popup_delete_message"), Session.AccountId));

    private void UpdateMetadata()
    {
        // This is the same dictionary that Metadata holds under "hs-custom-metadata", so filling
        // it here updates what the desk is given.
        var (facts, isOldEnough) = (_helpshiftModel.CustomMetadata, CoppaGdprUtil.GetUserCanBeShownContent());
        facts["Device_ID"] = Session.LastDeviceUid;
        facts["Login_Time"] = TimeModel.TimestampToDateTime(Session.LastLoginDate ?? 0, localTime: false).ToString(CultureInfo.InvariantCulture);
        facts["Account_ID"] = $"{Session.AccountId}";
        facts["Total_US_Spent"] = TotalSpent;
        facts["COPPA_Status"] = $"{AgeStatus}";
        facts["Auth_Type"] = GetCurrentLoggedServices();
        facts["Number_Of_Sessions"] = $"{Session.SessionCount}";
        facts["Session_ID"] = $"{Session.SessionId}";
        facts["Country_Code"] = isOldEnough ? ApplicationFacade.GetService<IDeviceInformation>()!.Country : "";
        facts["Player_Level"] = $"{Player.GetCurrentLevel()}";
        facts["VIP_Status"] = IsVip ? VipStatusActive : VipStatusInactive;
        facts["VIP_Type"] = IsVip ? VipTypeMonthly : VipTypeNone;
        facts["Free_Trial_Used"] = FreeTrialUsedNo;
        facts["Support_Key"] = Session.CustomerId;
        facts["New_Player"] = Session.NewAccount;
        facts["Hardcash_Runes"] = Player.GetResourceAmount(ResourceType.Rune);
        facts["Softcash_Coins"] = Player.GetResourceAmount(ResourceType.Coin);
        facts["Resource_Fish"] = Player.GetResourceAmount(ResourceType.Fish);
        facts["Resource_Eggs"] = Player.GetResourceAmount(ResourceType.Egg);
        facts["GamerID"] = GamerId;
        // Only "no" lets the mediator hand the metadata to the desk; with "yes" the desk gets
        // null. It takes both a sufficient age and the player's setting to arrive at "no".
        _helpshiftModel.Metadata[FullPrivacy] = isOldEnough && GameSettings.Settings.SupportPrivacy ? FullPrivacyDisabled : FullPrivacyEnabled;
        _helpshiftModel.Metadata["hs-tags"] = new[] { GetTierTag(Session.TotalSpent) };
    }

    private void UpdateCustomIssueFields()
    {
        Set("support_key", Session.CustomerId);
        Set("account_id", $"{Session.AccountId}");
        Set("gamerid", GamerId);
        Set("device_id", Session.LastDeviceUid);
        Set("auth_type", GetCurrentLoggedServices());
        Set("coppa_status", $"{AgeStatus}".ToLowerInvariant());
        Set("vip_status", IsVip ? VipStatusActive : VipStatusInactive);
        Set("vip_type", IsVip ? VipTypeMonthly : VipTypeNone);
        Set("spending_tier", GetTierTag(Session.TotalSpent));
        Set("total_us_spent", TotalSpent);
        Set("cheater_flag", ApplicationFacade.GetModel<LoginModel>().IsCheater ? "true" : "false");

        // Overwrites only the value at index 1 and leaves the data type at index 0. The name must
        // already be a key of CustomIssueFields, or the lookup throws.
        void Set(string name, string value) => _helpshiftModel.CustomIssueFields[name][HelpshiftModel.CustomIssueFieldValueIndex] = value;
    }
}
