/*
 * Holds the part of a name change that typing and drawing share. A subclass sets Context, opens
 * its popup, stores the bindings and calls OnViewCreated, and later passes the chosen name to
 * OnSubmit. The manager answers through one of two callbacks, which let the player try again, give
 * up or finish. Processing is on from submit to answer and blocks a second submit and the closing
 * of the popup.
 */
using Kelvar.Core;
using OmbrelNet.WebServices;
using Outcome = OmbrelNet.WebServices.ChangeGamerIdResponse.State;

namespace Social.GamerId;

/// <summary>Sends the name that the player has chosen in a popup, and deals with what the server says to it.</summary>
public abstract class ChangeGamerIdBaseController(SocialManager socialManager) : IDisposable
{
    private readonly GamerIdModel _model = socialManager.GetModel<GamerIdModel>();

    /// <summary>Set once a name is taken: then it is the popup about that which ends the change.</summary>
    private bool _hasSucceeded;

    protected BusConnections Connections { get; } = new();

    protected GamerIdManager Manager { get; } = socialManager.GetManager<GamerIdManager>();

    protected ChangeGamerIdContext Context { get; set; }

    protected bool Processing { get; private set; }

    /// <summary>
    /// Has to be set before OnViewCreated, which already uses it to set the spinner and the close
    /// button.
    /// </summary>
    protected abstract ChangeGamerIdBaseBindings Bindings { get; }

    public void Dispose() => Connections.Dispose();

    /// <summary>Makes room for another try.</summary>
    protected abstract void NewName();

    /// <summary>A member of a guild has to have a name.</summary>
    protected bool CanClose() => !Processing && (!Manager.IsGuilded || _model.GamerInfo.StoredGamerId.Length > 0);

    protected void OnViewCreated()
    {
        _hasSucceeded = false;
        SetProcessing(false);
    }

    protected void OnCloseView()
    {
        if (!_hasSucceeded)
        {
            Manager.OnChangeGamerIdFlowCancelled();
        }
    }

    /// <summary>Tells the player so when it is the name that they have already.</summary>
    protected bool RefuseIfCurrent(string alias)
    {
        // Case doesn't count: with the name "Robin7", "robin7" is refused here without asking the
        // server.
        var isCurrent = string.Equals(alias, _model.GamerInfo.Alias, StringComparison.OrdinalIgnoreCase);
        if (isCurrent)
        {
            ShowErrorPrompt(GamerIdErrorType.Taken);
        }

        return isCurrent;
    }

    protected void OnSubmit(string content)
    {
        if (Processing)
        {
            return;
        }

        SetProcessing(true);
        Bindings.EnableConfirm(false);
        // Only a rename can cost something; a name chosen in another context, or at a cost of 0,
        // is sent as unpaid.
        var isPaid = Context == ChangeGamerIdContext.Rename && Manager.Purchase.GetRenameGamerIdCost() > 0;
        Manager.ChangeGamerId(content, isPaid, OnGamerIdUpdated, OnGamerIdFailed);
    }

    private void SetProcessing(bool processing)
    {
        Processing = processing;
        Bindings.EnableSpinner(processing);
        // CanClose reads Processing, so this has to follow the assignment above.
        Bindings.ShowCloseButton(CanClose());
    }

    private void OnGamerIdUpdated(Outcome state, GamerIdState gamerIdState)
    {
        SetProcessing(false);
        // The four outcomes named first win over gamerIdState, which is looked at only when none
        // of them fits. A name still waiting for approval ends in the default case too, and is
        // passed on as not validated.
        switch (state)
        {
            case Outcome.TooManyChanges:
                GiveUp(GamerIdErrorType.TooManyAttempts);
                break;
            case Outcome.TooManyAliasRefused:
                GiveUp(GamerIdErrorType.Default);
                break;
            case Outcome.Burnt:
                TryAgain(GamerIdErrorType.Burnt);
                break;
            case Outcome.Forbidden:
                TryAgain(GamerIdErrorType.UnsupportedCharacter);
                break;
            case var _ when gamerIdState == GamerIdState.Refused:
                TryAgain(GamerIdErrorType.Refused);
                break;
            default:
                // Set before Close, so that OnCloseView, if the closing runs it, doesn't report
                // the change as cancelled.
                _hasSucceeded = true;
                Bindings.Close();
                Manager.OnGamerIdChanged(Context, gamerIdState == GamerIdState.Validated);
                break;
        }
    }

    private void OnGamerIdFailed(Exception? error)
    {
        SetProcessing(false);
        GiveUp(GamerIdErrorType.Timeout);
    }

    private void TryAgain(GamerIdErrorType errorType)
    {
        // NewName also has to enable the confirm button, which OnSubmit turned off and
        // SetProcessing leaves alone.
        NewName();
        ShowErrorPrompt(errorType);
    }

    private void GiveUp(GamerIdErrorType errorType)
    {
        ShowErrorPrompt(errorType);
        Bindings.Close();
    }

    private void ShowErrorPrompt(GamerIdErrorType errorType) => Manager.Navigation.ShowError(errorType);
}
