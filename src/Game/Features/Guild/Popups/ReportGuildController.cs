/*
 * Opens the report form for a guild and turns what the player picks and types into one
 * ReportGuildBody. The ShowReportView event brings the guild, and the view then trades its
 * bindings for the callbacks made in OnCreateUi. The state of a report lives in the locals of that
 * method, so each opening begins with a new one. The callbacks only edit this state until OnSubmit
 * sends it.
 */
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;

namespace Social;

public sealed record ReportGuildBindings(Action<bool> EnableSpinner, Action<bool> EnableConfirm, Action<string> SetInput, Action Close);

/// <param name="OnCategoryDropdownSelection">Takes the reason as the player reads it.</param>
public sealed record ReportGuildParameters(
    PublicGuildInfo Guild, Action<ReportTarget> OnTargetDropdownSelection, Action<string> OnCategoryDropdownSelection, Action<string> OnAdditionalInfoChanged, Action OnConfirm);

/// <summary>Collects what the player has against a guild's name or description.</summary>
public sealed class ReportGuildController : GuildController
{
    public const int MaxInputSize = 400;

    public ReportGuildController(SocialManager socialManager) : base(socialManager) => Connections.Connect(Views.ShowReportView, OnOpenView);

    private void OnOpenView(PublicGuildInfo guild) => Manager.Navigation.ShowReportGuildView(bindings => OnCreateUi(guild, bindings));

    private ReportGuildParameters OnCreateUi(PublicGuildInfo guild, ReportGuildBindings bindings)
    {
        // The target is kept beside the report, because the body has no field set from it:
        // OnSubmit expresses it by which of the two texts it fills in.
        var (report, target) = (new ReportGuildBody { OffenderGuildId = guild.Id }, ReportTarget.None);
        // Each dropdown passes its new value together with the last one of the other, so they can
        // be picked in any order.
        return new(guild, choice => Choose(choice, report.Category), category => Choose(target, category), OnInputChanged, OnSubmit);

        void Choose(ReportTarget choice, string category)
        {
            (target, report.Category) = (choice, category);
            bindings.EnableConfirm(choice != ReportTarget.None && category.Length > 0);
        }

        // The fitted text is both stored and written back to the input, so the player sees exactly
        // what will be sent.
        void OnInputChanged(string text) => bindings.SetInput(report.AdditionnalInformation = SocialUtil.FitChange(report.AdditionnalInformation ?? "", text, MaxInputSize));

        void OnSubmit()
        {
            bindings.EnableSpinner(true);
            // For ReportTarget.Alias only the alias is filled, for ReportTarget.Description only
            // the description. A guild without an alias sends an empty one.
            report.GuildAlias = target != ReportTarget.Description && guild.HasAlias ? guild.Alias : "";
            report.GuildDescription = target != ReportTarget.Alias ? guild.Description ?? "" : "";
            Manager.ReportGuild(report, hasArrived =>
            {
                // The form closes whether or not the report has arrived; only the confirmation
                // after it depends on that.
                bindings.Close();
                Manager.ShowReportConfirmation(hasArrived);
            });
        }
    }
}
