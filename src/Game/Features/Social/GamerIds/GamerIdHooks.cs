using Kelvar.Engine;

namespace Social.GamerId;

/// <summary>The game's popups about names and pictures.</summary>
public interface IGamerIdNavigation
{
    void ShowChangeGamerIdView(ChangeGamerIdContext context, Func<ChangeGamerIdBindings, ChangeGamerIdParameters> initializationCallback);

    void ShowChangeGamerIdCoppaView(ChangeGamerIdContext context, Func<ChangeGamerIdCoppaBindings, ChangeGamerIdCoppaParameters> initializationCallback);

    void ShowChangeGamerIconView(Func<ChangeGamerIconBindings, ChangeGamerIconParameters> initializationCallback);

    void ShowReportGamerIdView(Func<ReportGamerIdBindings, ReportGamerIdParameters> initializationCallback);

    void ShowChangeGamerIconConfirmationView(Sprite icon, Action onAgree);

    void ShowError(GamerIdErrorType errorType);

    void ShowChangeGamerIdSuccess(ChangeGamerIdSuccessPopupInfo info);
}

/// <summary>What another name costs.</summary>
public interface IGamerIdPurchase
{
    int GetRenameGamerIdCost();

    bool HasResourcesForRenameGamerId();

    void OnRenameGamerIdUpsellRequired(Action onAgreePayment, Action onCancel);

    /// <summary>A name that costs runes has been approved.</summary>
    void OnPaidRenameGamerId();
}

/// <summary>The pictures that players choose among.</summary>
public interface IGamerIcon
{
    /// <summary>Doesn't call back for a number that has no picture.</summary>
    void GetGamerIcon(long iconId, Action<Sprite> callback);

    List<long> GetAvailableGamerIcons();
}

/// <summary>The word lists of made-up names. Their words are numbered from 1 to one less than the count.</summary>
public interface IGamerIdLocalization
{
    int GetCoppaAdjectiveCount();

    int GetCoppaNounCount();
}

/// <summary>What the player is told once a new name is on its way.</summary>
/// <param name="Validated">False while the moderators have it.</param>
public sealed record ChangeGamerIdSuccessPopupInfo(ChangeGamerIdContext Context, bool Validated, string GamerId, Action OnDoneCallback);
