/*
 * Carries out what the guild code asks of the game through four interfaces: it finds or loads
 * screens, opens popups, loads emblems, charges for a new guild and reads scores from storage. The
 * popup methods pass the caller's callback on to a handler, while the screen methods pass it to a
 * view that may not exist, in which case the request is dropped. Models and managers are looked up
 * at each use, and the only state kept here is the routine that waits to announce an admission.
 */
using System.Collections;
using System.Text.Json.Nodes;
using AudioSystem;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The game's side of guilds: its screens, its emblems, its price and its scores.</summary>
public sealed class GuildImplementation : IGuildNavigation, IGuildIcon, IGuildPurchase, IGuildCommand
{
    /// <summary>
    /// The last announcement that was started; it may have ended already, so ShowAdmission checks
    /// IsRunning and not just null.
    /// </summary>
    private Routine? _admission;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>
    /// Null when the navigation has no guild screen, which is why its users go through null checks.
    /// </summary>
    private static GuildView? View => Navigation.Model.GetView<GuildView>();

    public bool IsGuildUnlocked() => Player.IsFeatureUnlocked(Feature.Guild);

    public bool IsInGuildFtue() => ApplicationFacade.GetModel<TutorialsModel>().IsInGuildTutorial();

    public bool IsGuildInMaintenance() => !Player.IsFeatureAvailable(Feature.Guild);

    public bool IsGuildViewVisible() => View is { GameObject.Active: true };

    public bool CanToggleGuildType() => true;

    public GuildType GetDefaultGuildType() => GuildType.Open;

    public void ShowLockedView(bool unlockView, bool inMaintenance)
    {
        // Initialize runs in either case, so that the lock shows the right state; unlockView
        // decides only whether the gate it returns is opened as well.
        if (View?.Initialize(inMaintenance) is { } gate && unlockView)
        {
            // Raising ShowGuildView leads to GuildManager.Open, which chooses anew what the tab
            // shows.
            gate.Unlock(SocialManager.Instance.GetEventBus<GuildViewEventBus>().ShowGuildView.Invoke);
            ApplicationFacade.GetModel<TutorialsModel>().ResetGuildTutorialSeen();
        }
    }

    /// <summary>A player who gets here without having left a guild by their own doing is told so, once.</summary>
    public void ShowGuildBrowserView(Func<GuildBrowserBindings, GuildBrowserParameters> callback)
    {
        View?.Initialize(callback);
        // A remembered id other than 0 means that the player had a guild when last noted. The
        // model must be initialized, since before that the lack of a guild proves nothing.
        if (GuildModel.GetRememberedGuild() != 0 && SocialManager.Instance.GetModel<GuildModel>().Initialized)
        {
            // Forgotten before the message is shown, so that the next visit to the browser finds 0
            // and stays silent.
            GuildModel.RememberGuild(0);
            ShowOutcome(GuildLocalizationKey.KickedFromGuildTitle, GuildLocalizationKey.KickedFromGuildDescription);
        }
    }

    public void ShowGuildedView(Func<PrivateGuildProfileBindings, PrivateGuildProfileParameters> callback)
    {
        // With another tab in front the callback is dropped, not kept for later.
        if (View is { ActiveTab: GuildView.Tabs.Guild } view)
        {
            view.Initialize(callback);
        }
    }

    public void ShowPublicGuildProfileView(Func<PublicGuildProfileBindings, PublicGuildProfileParameters> callback) => View?.Initialize(callback);

    /// <summary>
    /// If LoadView returns null, neither the callback nor onFailed runs. The view is looked up
    /// again once loaded, as it may have been removed meanwhile.
    /// </summary>
    public void ShowEditGuildView(Func<EditGuildBindings, EditGuildParameters> callback, Action onFailed) => SocialNavigation.LoadView<EditGuildView>()?
        .AddFulfilled(_ => Navigation.Model.GetView<EditGuildView>()?.Initialize(callback))
        .AddFailed(_ => onFailed());

    public void PreloadEditGuildView() => Navigation.PreloadView<EditGuildView>();

    public void HideEditGuildView()
    {
        // A loaded editor leaves by itself, because it may lie under another screen and must then
        // wait until it is on top again.
        if (Navigation.Model.GetView<EditGuildView>() is { } editor)
        {
            editor.Leave();
        }
        else
        {
            // It is still on its way.
            Navigation.RemoveView<EditGuildView>();
        }
    }

    public void ShowChangeGuildIconView(Func<ChangeGuildIconBindings, ChangeGuildIconParameters> callback) =>
        ShowPopup<ChangeGuildIconPopupHandler>().OnCreated = callback;

    public void ShowFindGuildView(Func<FindGuildBindings, FindGuildParameters> callback) =>
        ShowPopup<FindGuildPopupHandler>().OnCreated = callback;

    public void ShowRequestJoinGuildView(Func<RequestJoinGuildBindings, RequestJoinGuildParameters> callback) =>
        ShowPopup<RequestJoinGuildPopupHandler>().OnCreated = callback;

    public void ShowReportGuildView(Func<ReportGuildBindings, ReportGuildParameters> callback) =>
        ShowPopup<ReportGuildPopupHandler>().OnCreated = callback;

    public void ShowInviteMemberView(Func<InviteMemberBindings, InviteMemberParameters> callback) =>
        ShowPopup<InviteMemberPopupHandler>().OnCreated = callback;

    /// <summary>
    /// ScreenGate decides whether the popup is shown; if it takes the other way, the confirmation
    /// is dropped without a word.
    /// </summary>
    public void ShowCreateConfirmation(Func<GuildCreationConfirmationBindings, GuildCreationConfirmationParameters> callback) =>
        ScreenGate.Report(() => ShowPopup<GuildCreationConfirmationPopupHandler>().OnCreated = callback, otherwise: static () => { });

    public void ShowRequestJoinGuildSuccessView() => ShowOutcome(GuildLocalizationKey.RequestJoinConfirmationTitle, GuildLocalizationKey.RequestJoinConfirmationContent);

    public void TellThatNameIsNeeded() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get("guild_name_first"));

    public void ShowAdmission()
    {
        // A routine that is still waiting is kept, so that two calls in a row give one message and
        // not two.
        _admission = _admission is { IsRunning: true } ? _admission : RuntimeHook.StartRoutine(ShowOnceThere());

        static IEnumerator ShowOnceThere()
        {
            // Waits a frame at a time until the splash screen is gone and the player is either in
            // a fight or has the menu loaded.
            while (SplashScreenView.IsShown || !(ScreenGate.IsFighting || Navigation.Model.IsViewLoaded<MenuScenesView>()))
            {
                yield return null;
            }

            // Checked only after the wait, since the news may have been confirmed or the guild
            // lost in the meantime.
            if (SocialManager.Instance.GetModel<GuildModel>() is not { HasNewsOfAdmission: true, GuildInfo: { } guild } model)
            {
                yield break;
            }

            // Confirmed before the message opens, so that a later call finds no news to repeat.
            model.ConfirmAdmission();
            SocialManager.Instance.Navigation.ShowOutcome(new()
            {
                Illustration = "icons/guild",
                TitleLocalizationKey = GuildLocalizationKey.AdmissionTitle,
                MessageText = Localization.Format(GuildLocalizationKey.AdmissionContent, guild.Alias),
                ButtonLocalizationKey = "global_ok",
            });
        }
    }

    public Question ShowKickConfirmationView() => AskForGood(GuildLocalizationKey.KickConfirmationTitle, GuildLocalizationKey.KickConfirmationContent);

    public Question ShowPromoteConfirmationView() => AskForGood(GuildLocalizationKey.PromoteConfirmationTitle, GuildLocalizationKey.PromoteConfirmationContent);

    /// <summary>
    /// Guild errors lie at an offset in the game's own error numbers: a defined value of 3 becomes
    /// ErrorType.Guild + 3. An undefined one would land on some unrelated number, so it becomes
    /// GuildUnknown.
    /// </summary>
    public void ShowError(GuildErrorType errorType) =>
        SocialManager.Instance.Navigation.ShowError(Enum.IsDefined(errorType) ? ErrorType.Guild + (int)errorType : ErrorType.GuildUnknown);

    /// <summary>
    /// The chain stops at the first null, and the callback then never runs; callers need a picture
    /// of their own to fall back on.
    /// </summary>
    public void GetGuildIcon(long iconId, Action<Sprite> callback) => AssetDatabase.GuildBanners.GetIcon(iconId)?.Load()?.AddFulfilled(callback);

    public List<long> GetAvailableGuildIcons() => AssetDatabase.GuildBanners.IconIds;

    /// <summary>
    /// Gives 0 as long as no configuration is loaded.
    /// </summary>
    public int GetCreateGuildCost() => OrvaneConfig.LoadedConfig?.SocialConfig?.CreateGuildCost ?? 0;

    public void OnCreateGuildUpsellRequired(Action onAgreePayment) =>
        Spend.Runes(GetCreateGuildCost(), Localization.Get("global_guild_create_button")).Then(onAgreePayment);

    /// <summary>
    /// Only settles what the server answers; the player's consent was obtained earlier, through
    /// OnCreateGuildUpsellRequired.
    /// </summary>
    public void OnPaidCreateGuild()
    {
        AudioPlayer.PlayOnce(AudioEvents.Guild.GetGuildCreated());
        PlayerController.SettlePayment(ApplicationFacade.GetManager<IBackend>().PayCreateGuild(new()), static answer => answer.UpdatedResources);
    }

    /// <summary>
    /// The key under which the storage is requested; inside its content the guild's score and the
    /// members' scores have keys with prefixes of their own.
    /// </summary>
    public List<string> GetGuildOnlineStorageScoreKey() => ["alpha_pts"];

    /// <summary>The members come first, so that a list which hears of the guild's change is sorted by their new points.</summary>
    public void OnGuildOnlineStorageContentReceived(List<GuildOnlineCollectionData> collections)
    {
        foreach (var collection in collections)
        {
            // Takes a collection only if it has exactly one storage, with content and a guild
            // score. With none, with two, or without the score it is skipped whole, members
            // included.
            if (collection.Storages is not [{ Content: { } content }] || content["gui_alpha_pts"] is not { } score)
            {
                continue;
            }

            // A missing list, or a value that isn't an array, counts as no members, and the
            // guild's own score is still set.
            foreach (var member in content["ply_alpha_pts"] as JsonArray ?? [])
            {
                // Each entry must have both aid and pnts, as neither is checked before the
                // conversion.
                PlayerInfo.GetPlayer((long)member!["aid"]!).SetPlayerScore((long)member["pnts"]!);
            }

            SocialManager.Instance.GetModel<GuildModel>().GetRecords(collection.GuildId).ForEach(guild => guild.SetInfo((long)score));
        }
    }

    /// <summary>
    /// Returns the handler so that the caller can set OnCreated on it, which happens only after
    /// ShowPopup has returned.
    /// </summary>
    private static THandler ShowPopup<THandler>() where THandler : IPopupHandler, new()
    {
        Navigation.ShowPopup<THandler>(out var popup);
        return popup;
    }

    private static void ShowOutcome(string titleKey, string messageKey) => SocialManager.Instance.Navigation.ShowOutcome(new()
    {
        Illustration = "icons/guild",
        TitleLocalizationKey = titleKey,
        MessageLocalizationKey = messageKey,
        ButtonLocalizationKey = "global_ok",
    });

    /// <summary>Neither a member nor the lead comes back by itself.</summary>
    private static Question AskForGood(string titleKey, string messageKey) => SocialManager.Instance.Navigation.ShowConfirmationPopup(new()
    {
        Illustration = "icons/guild",
        TitleLocalizationKey = titleKey,
        MessageLocalizationKey = messageKey,
        ButtonLocalizationKey = "global_ok",
        ShowClose = true,
        IsLoss = true,
    });
}
