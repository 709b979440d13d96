/*
 * Chooses the popup's title and message by one flag, and leaves showing them to the navigation's
 * ShowOutcome.
 */
namespace Social;

/// <summary>Tells what has become of a report, whatever was reported.</summary>
public static class ReportConfirmation
{
    /// <summary>
    /// The Question that ShowOutcome returns is dropped here, so callers can't wait for the
    /// player's answer.
    /// </summary>
    public static void ShowReportConfirmation(this ISocialNavigation navigation, bool hasArrived) => navigation.ShowOutcome(new()
    {
        Illustration = "icons/report",
        TitleLocalizationKey = hasArrived ? GuildLocalizationKey.ReportConfirmationTitle : "global_error_generic_title",
        MessageLocalizationKey = hasArrived ? GuildLocalizationKey.ReportConfirmationContent : "social_report_not_sent",
        ButtonLocalizationKey = "global_ok",
    });
}
