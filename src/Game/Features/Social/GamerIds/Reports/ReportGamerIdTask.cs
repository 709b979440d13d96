using System.Collections;
using OmbrelNet.WebServices;
using Task = OmbrelNet.Utilities.Task;

namespace Social.GamerId;

/// <summary>Tells the moderators about a name, unless the player has reported too many just now.</summary>
/// <param name="callback">Hears whether the report has reached them.</param>
public sealed class ReportGamerIdTask(GamerIdCache cache, ReportGamerIdBody reportData, Action<bool> callback) : Task
{
    private const string NoAdditionalData = "[No Additional Data]";

    protected override IEnumerator RunImpl()
    {
        if (!cache.Reports.TryReport(SocialUtil.Now))
        {
            callback(false);
            yield break;
        }

        cache.AddRecentlyReportedGamerId(reportData.OffenderGamerId);
        reportData.AdditionalInfo = string.IsNullOrEmpty(reportData.AdditionalInfo) ? NoAdditionalData : reportData.AdditionalInfo;
        var request = new ReportGamerId(reportData);
        yield return request.Send();
        callback(request.Continue);
    }
}
