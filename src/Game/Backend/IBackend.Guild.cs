/*
 * Sends the guild commands through SendRequest: founding and joining a guild, its shared storage,
 * and the alpha chest, loop and event. Creating the loop, claiming the event and reporting a join
 * ask for the wait notice; the two shared storage calls do not, so a slow answer there goes
 * unannounced.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<CreateGuildResponse, BackendError> PayCreateGuild(CreateGuildRequest request) => SendRequest(request);

    Promise<GetGuildSharedStorageResponse, BackendError> GetGuildSharedStorage(GetGuildSharedStorageRequest request) => SendRequest(request);

    Promise<PostGuildSharedStorageResponse, BackendError> PostGuildSharedStorage(PostGuildSharedStorageRequest request) => SendRequest(request);

    Promise<ClaimAlphaChestResponse, BackendError> OpenAlphaChest(ClaimAlphaChestRequest request) => SendRequest(request);

    Promise<CreateAlphaLoopResponse, BackendError> CreateAlphaLoop(CreateAlphaLoopRequest request) => SendRequest(request, showWait: true);

    Promise<ClaimAlphaEventResponse, BackendError> ClaimAlphaEvent(ClaimAlphaEventRequest request) => SendRequest(request, showWait: true);

    Promise<JoinedGuildResponse, BackendError> JoinedGuild(JoinedGuildRequest request) => SendRequest(request, showWait: true);
}
