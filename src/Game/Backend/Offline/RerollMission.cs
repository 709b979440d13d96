/*
 * Passes the index of the request to the shared slots, then answers from them; the base class
 * saves the file afterwards.
 */
namespace Kelvar.Net.Mock;

/// <summary>Exchanges a mission for one of another type.</summary>
internal sealed class RerollMission : MockedCallBase<RerollMissionRequest, RerollMissionResponse>
{
    protected override RerollMissionResponse Process(RerollMissionRequest request)
    {
        Slots.Reroll(request.Index);
        return new RerollMissionResponse { LastRerollTimestamp = Storage.LastReroll, UpdatedMissions = Slots.All };
    }
}
