/*
 * Scans the first draft meter of each entity on every call, so BuildCache plays no part.
 */
namespace Kelvar.Data;

/// <summary>Draft meters and draft boxes.</summary>
[EcsDatabase("Drafts", "BIN_DRAFTS")]
public sealed class DraftsDatabase : EcsDatabase<DraftsDatabase>
{
    public DraftMeterData? GetDraftMeterDataById(string? id) => FirstOfEach<DraftMeterData>().FirstOrDefault(meter => meter.Id == id);
}
