/*
 * Answers the social name code with the game's own popups, rune prices, pictures and word counts.
 * The manager of names calls in through four interfaces and hands over callbacks, which are hung
 * on popup handlers or run when a popup is answered. Nothing is stored here: prices and names are
 * read from the shared social model at each call. Initialize has to run once the social event
 * buses exist, since it listens there for completed changes and passes them on to the tutorials.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.GameServer;
using Social;
using Social.GamerId;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The game's side of names and pictures: its popups, its prices and its table of pictures.</summary>
public sealed class GamerIdImplementation : IGamerIdPurchase, IGamerIcon, IGamerIdNavigation, IGamerIdLocalization
{
    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>
    /// Read anew on each use, so a price follows the attempts that are left at that moment.
    /// </summary>
    private static GamerInfo Info => SocialManager.Instance.GetModel<GamerIdModel>().GamerInfo;

    /// <summary>Called once the container is filled. The listener goes with its bus.</summary>
    public void Initialize() => SocialManager.Instance.GetEventBus<GamerIdEventBus>().ChangeCompleted.Connect(OnGamerIdChanged);

    /// <summary>
    /// Zero while no config is loaded or it has no social part, and the purchase popup then shows
    /// its button without a price.
    /// </summary>
    public int GetRenameGamerIdCost() => OrvaneConfig.LoadedConfig?.SocialConfig?.GetRenameCost(Info.RemainingAttempts) ?? 0;

    public bool HasResourcesForRenameGamerId() => GetRenameGamerIdCost() < ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType.Rune);

    public void OnRenameGamerIdUpsellRequired(Action onAgreePayment, Action onCancel) =>
        Spend.Runes(GetRenameGamerIdCost(), Localization.Get("gamerid_popup_change_title")).Then(onAgreePayment).Otherwise(onCancel);

    /// <summary>In the middle of a login there is nothing to ask: the player's whole state is about to come.</summary>
    public void OnPaidRenameGamerId()
    {
        if (PostLoginHandler.PlayerConnectedToGame)
        {
            PlayerController.SettlePayment(ApplicationFacade.GetManager<IBackend>().PayRenameGamerId(new()), static answer => answer.UpdatedResources);
        }
    }

    /// <summary>
    /// Each missing link, be it the table, the icon or its load, ends the chain without a call, so
    /// a caller can't count on the callback to go on.
    /// </summary>
    public void GetGamerIcon(long iconId, Action<Sprite> callback) => AssetDatabase.GamerIcons?.GetIcon(iconId)?.Load()?.AddFulfilled(callback);

    /// <summary>
    /// Empty rather than null while there is no table.
    /// </summary>
    public List<long> GetAvailableGamerIcons() => AssetDatabase.GamerIcons?.IconIds ?? [];

    /// <summary>
    /// A gate gets the tutorial view, and every other context shares the usual one. Both handlers
    /// take the same callback, which binds the view and returns its parameters.
    /// </summary>
    public void ShowChangeGamerIdView(ChangeGamerIdContext context, Func<ChangeGamerIdBindings, ChangeGamerIdParameters> initializationCallback)
    {
        if (context == ChangeGamerIdContext.Gate)
        {
            Navigation.ShowPopup<ChangeGamerIdPopupHandler<ChangeGamerIdTutorialPopupView>>(out var gate);
            // The handler only comes out of ShowPopup, so this relies on OnCreated not being
            // called before ShowPopup has returned.
            gate.OnCreated = initializationCallback;
            return;
        }

        Navigation.ShowPopup<ChangeGamerIdPopupHandler<ChangeGamerIdPopupView>>(out var popup);
        popup.OnCreated = initializationCallback;
    }

    public void ShowChangeGamerIdCoppaView(ChangeGamerIdContext context, Func<ChangeGamerIdCoppaBindings, ChangeGamerIdCoppaParameters> initializationCallback)
    {
        if (context == ChangeGamerIdContext.Gate)
        {
            Navigation.ShowPopup<ChangeGamerIdCoppaPopupHandler<ChangeGamerIdCoppaTutorialPopupView>>(out var gate);
            gate.OnCreated = initializationCallback;
            return;
        }

        Navigation.ShowPopup<ChangeGamerIdCoppaPopupHandler<ChangeGamerIdCoppaPopupView>>(out var popup);
        popup.OnCreated = initializationCallback;
    }

    public void ShowChangeGamerIconView(Func<ChangeGamerIconBindings, ChangeGamerIconParameters> initializationCallback)
    {
        Navigation.ShowPopup<ChangeGamerIconPopupHandler>(out var popup);
        popup.OnCreated = initializationCallback;
    }

    public void ShowReportGamerIdView(Func<ReportGamerIdBindings, ReportGamerIdParameters> initializationCallback)
    {
        Navigation.ShowPopup<ReportGamerIdPopupHandler>(out var popup);
        popup.OnCreated = initializationCallback;
    }

    public void ShowChangeGamerIconConfirmationView(Sprite icon, Action onAgree)
    {
        Navigation.ShowPopup<ChangeGamerIconConfirmationPopupHandler>(out var popup);
        popup.Icon = icon;
        // Only agreement is connected. Closing the popup leaves the picture as it is.
        popup.Question.Then(onAgree);
    }

    /// <summary>
    /// The number of the error is an offset from GamerIdTooManyAttempts, so ErrorType has to hold
    /// the same errors in the same order from there on. Taken, which is 5, becomes the fifth value
    /// after it. A number outside the enum becomes Invalid instead of some unrelated error.
    /// </summary>
    public void ShowError(GamerIdErrorType errorType) =>
        SocialManager.Instance.Navigation.ShowError(Enum.IsDefined(errorType) ? ErrorType.GamerIdTooManyAttempts + (int)errorType : ErrorType.Invalid);

    /// <summary>At a gate the player wants to go on, not to be congratulated.</summary>
    public void ShowChangeGamerIdSuccess(ChangeGamerIdSuccessPopupInfo info)
    {
        if (info.Context == ChangeGamerIdContext.Gate)
        {
            // The callback has to run on this path too, because the manager completes the change
            // in it.
            info.OnDoneCallback();
            return;
        }

        SocialManager.Instance.Navigation.ShowOutcome(new()
        {
            Illustration = "icons/profile",
            TitleLocalizationKey = info.Validated ? "gamerid_popup_changeconfirm_title" : "gamerid_popup_change_title",
            MessageText = Localization.Format(info.Validated ? "gamerid_popup_changeconfirm_content" : "gamerid_popup_changepending_content", info.GamerId),
            ButtonLocalizationKey = "global_ok",
        }).Finally(info.OnDoneCallback);
    }

    /// <summary>
    /// One more than the highest word number, as the draw leaves out its upper bound: 154 stands
    /// for the words 1 to 153. It has to grow with the localized list.
    /// </summary>
    public int GetCoppaAdjectiveCount() => 154;

    public int GetCoppaNounCount() => 70;

    private static void OnGamerIdChanged()
    {
        // A change also completes when the player declines or an error stops it, so only the
        // presence of a name shows that the tutorial may go on.
        if (Info.GamerId.Length > 0)
        {
            ApplicationFacade.GetEventBus<TutorialsEventBus>().HardCodedTrigger.Invoke("EnterGamerId");
        }
    }
}
