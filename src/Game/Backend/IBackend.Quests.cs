/*
 * Sends the quest commands through SendRequest: reading the tiered states, starting, resetting and
 * auto-completing quests, and migrating or repairing them. The bodies only forward the request, so
 * an implementation of SendRequest serves them all and settles their promises.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<GetTieredQuestStatesResponse, BackendError> GetTieredQuestStates(GetTieredQuestStatesRequest request) => SendRequest(request);

    Promise<AutoCompleteQuestResponse, BackendError> AutoCompleteQuest(AutoCompleteQuestRequest request) => SendRequest(request);

    Promise<ResetTieredQuestProgressResponse, BackendError> ResetTieredQuestProgress(ResetTieredQuestProgressRequest request) => SendRequest(request);

    Promise<StartTieredQuestResponse, BackendError> StartTieredQuest(StartTieredQuestRequest request) => SendRequest(request);

    Promise<MigrateQuestsResponse, BackendError> MigrateQuests(MigrateQuestsRequest request) => SendRequest(request);

    Promise<RepairTieredQuestsResponse, BackendError> RepairTieredQuests(RepairTieredQuestsRequest request) => SendRequest(request);
}
