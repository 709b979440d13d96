/*
 * Runs the look-up of players' names and the player's own change of name, icon or report as tasks
 * on the social manager. A change starts with the Change event, passes through checks and popups,
 * and ends in CompleteChange, which raises ChangeCompleted and settles the question that
 * AskForName gave out. Look-ups by RequestGamerIds share one routine that empties the model's set
 * in batches. A paid name is charged only when an update of the model reports it as approved.
 * Dispose takes back what the constructor has registered.
 */
using System.Collections;
using Kelvar;
using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;
using Zodireru.Toolbox;

namespace Social.GamerId;

/// <summary>Looks up the names of players, and leads the player through a change of their own.</summary>
public sealed class GamerIdManager : IDisposable
{
    /// <summary>
    /// Upper bound that the draw leaves out, so tags run from 0 to 9998.
    /// </summary>
    private const int TagLimit = 9999;

    /// <summary>Some languages have words with letters that a name can't hold.</summary>
    private const int DrawsOfAName = 20;

    private readonly BusConnections _connections = new();
    private readonly SocialManager _socialManager;
    private readonly GamerIdModel _model;
    private readonly GamerIdEventBus _eventBus;
    private readonly GetGamerIdTask _getGamerIdTask;
    /// <summary>
    /// True from the first request until the routine finds no more wishes, which keeps a second
    /// routine from starting beside it.
    /// </summary>
    private bool _isBatchRunning;

    /// <summary>What the player wanted to do when he was asked for a name.</summary>
    private Question _atTheGate = new();

    public GamerIdManager(
        SocialManager socialManager, IGamerIdNavigation navigation, IGamerIdPurchase purchase, IGamerIcon icon, IGamerIdLocalization localization)
    {
        _socialManager = socialManager;
        Navigation = navigation;
        Purchase = purchase;
        Icon = icon;
        GamerIdLocalization = localization;
        _model = socialManager.GetModel<GamerIdModel>();
        _eventBus = socialManager.GetEventBus<GamerIdEventBus>();
        // ChangeGamerId has two overloads, and the type argument picks the one that takes a
        // context.
        _connections.Connect<Action<ChangeGamerIdContext>>(_eventBus.Change, ChangeGamerId);
        _model.GamerIdUpdated += OnGamerIdUpdated;
        // Kept in a field because Dispose has to remove this same task.
        _getGamerIdTask = new GetGamerIdTask(_model, _eventBus.RetrieveCompleted.Invoke);
        SocialManager.Services.AddBootstrapPostLoginTask(_getGamerIdTask);
    }

    public IGamerIdNavigation Navigation { get; }

    public IGamerIdPurchase Purchase { get; }

    public IGamerIcon Icon { get; }

    public IGamerIdLocalization GamerIdLocalization { get; }

    /// <summary>Whether others meet the player in a guild, where nobody can do without a name.</summary>
    public bool IsGuilded => _socialManager.GetModel<GuildModel>().IsGuilded;

    private GamerInfo Info => _model.GamerInfo;

    /// <param name="callback">Gets none when the server can't be asked.</param>
    public void GetGamerId(long accountId, Action<PublicGamerInfo?>? callback) =>
        GetGamerIds([accountId], answers => callback?.Invoke(answers.GetValueOrDefault(accountId)));

    public void GetGamerIds(HashSet<long> accountIds, Action<Dictionary<long, PublicGamerInfo>>? callback) =>
        _socialManager.StartTask(new GetGamerIdsTask(_model, accountIds, callback, forceGet: false));

    /// <summary>Looks up all of <see cref="GamerIdModel.GamerIdToGet"/> at the end of the frame. The answers land in each <see cref="PlayerInfo"/>.</summary>
    public void RequestGamerIds()
    {
        // Whoever calls puts the accounts into the set first. Three calls in one frame start one
        // routine, which takes all their accounts together.
        if (!_isBatchRunning)
        {
            _isBatchRunning = true;
            SocialManager.Services.StartRoutine(RequestBatches());
        }
    }

    /// <summary>Two words of the lists, which together make a name.</summary>
    public (string Adjective, string Noun) DrawCoppaName()
    {
        // Only the return ends the loop. The twentieth pair is returned even if it isn't valid, so
        // a caller may still get a name that the check would refuse.
        for (var draw = 1; ; draw++)
        {
            // Next leaves out its upper bound, so a count of 154 draws from 1 to 153, which are
            // the numbers the words have.
            var adjective = Localization.Get($"gamerid_popup_changecoppa_adjective_{Chance.Dice.Next(1, GamerIdLocalization.GetCoppaAdjectiveCount())}");
            var noun = Localization.Get($"gamerid_popup_changecoppa_noun_{Chance.Dice.Next(1, GamerIdLocalization.GetCoppaNounCount())}");
            if (draw == DrawsOfAName || GamerIdModel.ValidateAlias(adjective + noun) == GamerIdValidationResult.Valid)
            {
                return (adjective, noun);
            }
        }
    }

    public string GenerateRandomCoppaGamerId()
    {
        var (adjective, noun) = DrawCoppaName();
        // Padded to four digits: a draw of 7 gives #0007.
        return $"{adjective}{noun}#{Chance.Dice.Next(TagLimit):D4}";
    }

    /// <summary>
    /// Each branch has to lead to CompleteChange, at once or through a popup's callback, or whoever
    /// waits for ChangeCompleted waits forever. The order counts: the automation comes before the
    /// popup check, which would turn it away, and the attempts are checked before any price is
    /// shown.
    /// </summary>
    public void ChangeGamerId(ChangeGamerIdContext context)
    {
        if (context == ChangeGamerIdContext.Automation && Info.State == GamerIdState.NotFound)
        {
            // Success and failure both complete the change, since no player is there to answer an
            // error.
            ChangeGamerId("Automation", paidRename: false, (_, _) => CompleteChange(), _ => CompleteChange());
        }
        else if (!IsPopupNeeded(context))
        {
            CompleteChange();
        }
        else if (Info.State == GamerIdState.PendingValidation)
        {
            // Only Rename gets here, as the check above lets no other context through in this
            // state. The player is told again that the name is pending.
            OnGamerIdChanged(context, validated: false);
        }
        else if (Info.RemainingAttempts < 1)
        {
            Navigation.ShowError(GamerIdErrorType.TooManyAttempts);
            // Completes without waiting for the error to be closed.
            CompleteChange();
        }
        else if (context == ChangeGamerIdContext.Rename)
        {
            ShowPurchaseConfirmation();
        }
        else
        {
            ShowChangeView(context);
        }
    }

    public void ChangeGamerId(
        string gamerId, bool paidRename, Action<ChangeGamerIdResponse.State, GamerIdState> successCallback, Action<Exception?> errorCallback) =>
        _socialManager.StartTask(new ChangeGamerIdTask(_model, gamerId, paidRename, successCallback, errorCallback));

    /// <summary>The new picture is shown before the server has answered.</summary>
    public void ChangeGamerIcon(int iconId)
    {
        _socialManager.StartTask(new ChangeGamerIconTask(_model, iconId, null));
        _eventBus.ChangeIconCompleted.Invoke();
    }

    /// <summary>
    /// The no-break space keeps name and tag on one line. CompleteChange goes along as the
    /// callback, so the change ends when the player is done with the popup, or at once at a gate.
    /// </summary>
    public void OnGamerIdChanged(ChangeGamerIdContext context, bool validated) =>
        Navigation.ShowChangeGamerIdSuccess(new(context, validated, $"{Info.Alias}\u00A0<color=#8A6244>{Info.Tag}</color>", CompleteChange));

    /// <summary>A player who has no name is asked for one first, and may decline. Only his last wish is remembered.</summary>
    public Question AskForName()
    {
        // The old question is cancelled and the new one stored before the event is raised, because
        // a change that ends at once settles whatever this field holds. The question returned may
        // therefore be answered already.
        _atTheGate.Cancel();
        _atTheGate = new();
        if (Info.Alias.Length > 0)
        {
            _atTheGate.Agree();
        }
        else
        {
            _eventBus.Change.Invoke(ChangeGamerIdContext.Gate);
        }

        return _atTheGate;
    }

    /// <summary>
    /// Giving up ends the flow like success does. CompleteChange tells the two apart by the name
    /// alone.
    /// </summary>
    public void OnChangeGamerIdFlowCancelled() => CompleteChange();

    /// <summary>
    /// Only agreement is connected, so closing this popup doesn't complete the change.
    /// </summary>
    public void ShowCoppaConfirmation(string gamerId, Action onAgree) => _socialManager.Navigation.ShowConfirmationPopup(new()
    {
        Illustration = "icons/profile",
        TitleLocalizationKey = "gamerid_popup_change_title",
        MessageText = Localization.Format("gamerid_popup_confirmcoppa_content", gamerId),
        ButtonLocalizationKey = "global_ok",
        ShowClose = true,
    }).Then(onAgree);

    public void ReportGamerId(ReportGamerIdBody reportData) => _socialManager.StartTask(new ReportGamerIdTask(_model.Cache, reportData, OnGamerIdReported));

    public void Dispose()
    {
        _connections.Dispose();
        _model.GamerIdUpdated -= OnGamerIdUpdated;
        SocialManager.Services.RemoveBootstrapPostLoginTask(_getGamerIdTask);
    }

    /// <summary>Wishes that come while the server is being asked make the next batch.</summary>
    private IEnumerator RequestBatches()
    {
        do
        {
            // Waiting for the end of the frame lets all wishes of this frame join the batch.
            yield return WaitForEndOfFrame.Instance;
            // The batch gets its own copy, and the set is emptied before the server is asked.
            // Wishes that arrive meanwhile thus stay in the set for the next round instead of
            // being cleared unasked.
            var batch = new GetGamerIdsTask(_model, [.. _model.GamerIdToGet], null, forceGet: false);
            _model.GamerIdToGet.Clear();
            yield return batch.Run();
        }
        while (_model.GamerIdToGet.Count > 0);

        // Nothing yields between the last look at the set and this line, so no wish can slip in
        // between. A later one starts a new routine.
        _isBatchRunning = false;
    }

    /// <summary>
    /// The first matching arm wins, so Rename and Automation are decided whatever the state.
    /// Without a name, a gate always asks, while Bootstrap asks only a guild member whose info is
    /// known. After a refusal the player is asked only if no earlier name is left, and after a
    /// reset always.
    /// </summary>
    private bool IsPopupNeeded(ChangeGamerIdContext context) => (context, Info.State) switch
    {
        (ChangeGamerIdContext.Rename, _) => true,
        (ChangeGamerIdContext.Automation, _) => false,
        (_, GamerIdState.NotFound) => context == ChangeGamerIdContext.Gate || (IsGuilded && _model.IsInfoKnown),
        (_, GamerIdState.Refused) => Info.GamerId.Length == 0,
        (_, var state) => state == GamerIdState.Reset,
    };

    private void ShowPurchaseConfirmation()
    {
        var cost = Purchase.GetRenameGamerIdCost();
        // Which rename this is, counted from the attempts used and never below 1. With all
        // attempts left the difference is 0 and 1 is shown; with three used it is 3.
        var ordinal = Math.Max(PublicGamerInfo.DefaultRemainingAttempts - Info.RemainingAttempts, 1);
        _socialManager.Navigation.ShowYesNoPopup(new()
        {
            TitleLocalizationKey = "gamerid_popup_purchaseconfirmation_title",
            MessageText = Localization.Format("gamerid_popup_purchaseconfirmation_content", ordinal),
            ConfirmButtonText = cost < 1
                ? Localization.Get("gamerid_popup_changeconfirmation_yes_button")
                : Localization.Format("gamerid_popup_purchaseconfirmation_yes_button", cost),
            CancelButtonLocalizationKey = "gamerid_popup_purchaseconfirmation_no_button",
        }).Then(OnPurchaseConfirmed).Otherwise(OnChangeGamerIdFlowCancelled);
    }

    private void OnPurchaseConfirmed()
    {
        // Nothing is charged here. With too few runes the change view opens only after the player
        // has agreed to the upsell, and declining that ends the flow.
        if (Purchase.HasResourcesForRenameGamerId())
        {
            ShowChangeView(ChangeGamerIdContext.Rename);
        }
        else
        {
            Purchase.OnRenameGamerIdUpsellRequired(() => ShowChangeView(ChangeGamerIdContext.Rename), OnChangeGamerIdFlowCancelled);
        }
    }

    private void ShowChangeView(ChangeGamerIdContext context)
    {
        var views = _socialManager.GetEventBus<GamerIdViewEventBus>();
        (SocialUtil.AreAgeGatesOff ? views.ShowChangeView : views.ShowChangeCoppaView).Invoke(context);
    }

    private void CompleteChange()
    {
        // Listeners hear of the end before the question is settled. The answer depends on the name
        // and not on how the flow went: a player who cancels a rename still has his old name, so
        // the question is agreed to.
        _eventBus.ChangeCompleted.Invoke();
        if (Info.Alias.Length > 0)
        {
            _atTheGate.Agree();
        }
        else
        {
            _atTheGate.End(Hindrance.Declined);
        }
    }

    private void OnGamerIdUpdated(object? sender, GamerIdUpdateEventArgs update)
    {
        // Both must hold: the name has just been approved, and it was marked as paid. A name still
        // with the moderators costs nothing yet.
        if (update is { NewlyValidatedGamerId: true, Info.PaidRename: true })
        {
            // The mark goes before the payment starts, so that a further update doesn't pay a
            // second time.
            _model.SetPaidRename(false);
            Purchase.OnPaidRenameGamerId();
        }

        // Runs on every update, paid or not, so that views of the player's own entry are
        // refreshed.
        PlayerInfo.GetPlayer(SocialManager.Services.GetAccountId()).CallOnChanged();
    }

    private void OnGamerIdReported(bool hasArrived) => _socialManager.Navigation.ShowReportConfirmation(hasArrived);
}
