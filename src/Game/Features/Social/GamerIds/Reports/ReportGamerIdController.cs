/*
 * Opens the report form whenever ShowReportView is raised on the event bus, and starts a new
 * report body for each opening. The local functions in OnCreateUi share that body: choosing a
 * category and typing fill it in, and submitting hands it to GamerIdManager. Dispose ends the
 * subscription, after which no more forms are opened from here.
 */
using Kelvar.Core;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;

namespace Social.GamerId;

public sealed record ReportGamerIdBindings(Action<bool> EnableConfirm, Action<string> SetInput, Action Close);

/// <param name="OnCategoryDropdownSelection">Takes the reason as the player reads it.</param>
public sealed record ReportGamerIdParameters(string Name, Action<string> OnCategoryDropdownSelection, Action<string> OnAdditionalInfoChanged, Action OnConfirm);

/// <summary>Collects what the player has against another's name.</summary>
public sealed class ReportGamerIdController : IDisposable
{
    public const int MaxInputSize = 400;

    private readonly BusConnections _connections = new();
    private readonly GamerIdManager _manager;

    public ReportGamerIdController(SocialManager socialManager)
    {
        _manager = socialManager.GetManager<GamerIdManager>();
        _connections.Connect(socialManager.GetEventBus<GamerIdViewEventBus>().ShowReportView, OnOpenView);
    }

    public void Dispose() => _connections.Dispose();

    private void OnOpenView(PlayerInfo player) => _manager.Navigation.ShowReportGamerIdView(bindings => OnCreateUi(player, bindings));

    private ReportGamerIdParameters OnCreateUi(PlayerInfo player, ReportGamerIdBindings bindings)
    {
        var report = new ReportGamerIdBody { OffenderAccountId = player.AccountId, OffenderGamerId = player.GamerInfo?.StoredGamerId ?? "" };
        // Confirming is off until OnCategoryDropdown has run, so a report can't be confirmed by
        // the button without a category. The additional text is optional.
        bindings.EnableConfirm(false);
        return new(player.GamerInfo?.Alias ?? "", OnCategoryDropdown, OnInputChanged, OnSubmit);

        void OnCategoryDropdown(string selection)
        {
            report.Category = selection;
            bindings.EnableConfirm(true);
        }

        void OnInputChanged(string text)
        {
            // FitChange gets the old text, the new one and the limit of 400. Its result goes back
            // into the field, so that the player sees what will be sent.
            report.AdditionalInfo = SocialUtil.FitChange(report.AdditionalInfo ?? "", text, MaxInputSize);
            bindings.SetInput(report.AdditionalInfo);
        }

        void OnSubmit()
        {
            bindings.Close();
            _manager.ReportGamerId(report);
        }
    }
}
