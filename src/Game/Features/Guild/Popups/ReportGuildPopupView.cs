/*
 * Draws the form for reporting a guild and passes each input on to the controller's callbacks.
 * Show first gives the controller its bindings and gets the parameters back, then sets up the
 * blocks with them. From then on the controller drives the form through the bindings: it turns the
 * confirm button on, rewrites the text and starts the wait. The view keeps no choice of its own.
 */
using Kelvar.Engine;
using Social;

namespace Kelvar;

public sealed class ReportGuildPopupHandler : SocialPopupHandler<ReportGuildPopupView, ReportGuildBindings, ReportGuildParameters>;

/// <summary>The form for a report about a guild: which text, why, and room for more.</summary>
public sealed partial class ReportGuildPopupView : SocialPopupViewBase, ISocialPopupView<ReportGuildBindings, ReportGuildParameters>
{
    [Authored] private TextComponentBlock _guildName;
    [Authored] private DropdownComponentBlock _reasonSelection;
    [Authored] private DropdownComponentBlock _categorySelection;
    [Authored] private InputComponentBlock _additionalInformation;
    [Authored] private ObjectComponentBlock _spinner;
    [Authored] private ConfirmationButtonBlock _confirmationButton;

    public void Show(Func<ReportGuildBindings, ReportGuildParameters> initializationCallback, Action close)
    {
        var parameters = initializationCallback(new(EnableSpinner, isOn => _confirmationButton.Interactable = isOn, text => _additionalInformation.InputContent = text, close));
        _guildName.Show(parameters.Guild.Alias);
        // The index of an option is cast straight to ReportTarget, so the order of these keys has
        // to match the values of that enum. Moving a key here would report the wrong text.
        _reasonSelection.Show(new(
            OptionsLocalizationKey: [GuildLocalizationKey.ReportReasonName, GuildLocalizationKey.ReportReasonDescription, GuildLocalizationKey.ReportReasonNameDescription],
            DefaultOptionLocalizationKey: GuildLocalizationKey.ReportReasonTitle,
            SelectionCallback: index => parameters.OnTargetDropdownSelection((ReportTarget)index)));
        // The keys are built from the indices 0 to ReportReasonCount - 1, so a count of 3 asks for
        // the reasons 0, 1 and 2. The callback turns the index back into the text shown.
        _categorySelection.Show(new(
            OptionsLocalizationKey: [.. Enumerable.Range(0, GuildLocalizationKey.ReportReasonCount).Select(GuildLocalizationKey.ReportReason)],
            DefaultOptionLocalizationKey: GuildLocalizationKey.ReportChoose,
            SelectionCallback: index => parameters.OnCategoryDropdownSelection(_categorySelection.GetText(index))));
        _additionalInformation.DefaultLocalizedText = "social_report_more";
        _additionalInformation.Show();
        // The controller answers a change by setting InputContent through the SetInput binding, so
        // the text can be cut while it is typed.
        _additionalInformation.AddListenerInputChanged(parameters.OnAdditionalInfoChanged);
        _confirmationButton.ShowButton(new(parameters.OnConfirm, "global_guild_report_submit", WhyNot: "report_incomplete"));
        // Comes after ShowButton, so that the form starts with its inputs open and the confirm
        // button off until both choices are made.
        EnableSpinner(false);
    }

    protected override ComponentBlockBase[] GetBlocks() => [_guildName, _reasonSelection, _categorySelection, _additionalInformation, _spinner, _confirmationButton];

    /// <summary>The form is sent once: after the wait it closes.</summary>
    private void EnableSpinner(bool isWaiting)
    {
        // Confirm goes off in both cases: during the wait it prevents a second report, and at the
        // start nothing has been chosen yet. Only the EnableConfirm binding turns it on.
        _reasonSelection.Interactable = _categorySelection.Interactable = _additionalInformation.Interactable = !isWaiting;
        (_spinner.GameObject.Active, _confirmationButton.Interactable) = (isWaiting, false);
    }
}
