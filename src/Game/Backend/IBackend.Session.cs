/*
 * Sends the commands that open a session and load what it needs: online options, the database and
 * its manifest, the player's game and resources. None asks for the wait notice, so a slow answer
 * during loading is not announced from here.
 */
using OmbrelNet.GameServer;
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<CommonStorageReadResponse, BackendError> GetAccountsInfo(CommonStorageReadRequest request) => SendRequest(request);

    Promise<OnlineOptionsReadResponse, BackendError> OnlineOptionsRead(OnlineOptionsReadRequest request) => SendRequest(request);

    /// <summary>
    /// Overloads the single read above; the static type of the request decides which command goes
    /// out and which response comes back.
    /// </summary>
    Promise<OnlineOptionsReadBatchResponse, BackendError> OnlineOptionsRead(OnlineOptionsReadBatchRequest request) => SendRequest(request);

    Promise<GetDatabaseManifestResponse, BackendError> GetDatabaseManifest(GetDatabaseManifestRequest request) => SendRequest(request);

    Promise<GetDatabaseResponse, BackendError> GetDatabase(GetDatabaseRequest request) => SendRequest(request);

    Promise<InitResponse, BackendError> InitSession(InitRequest request) => SendRequest(request);

    Promise<GetPlayerGameResponse, BackendError> GetPlayerGame(GetPlayerGameRequest request) => SendRequest(request);

    Promise<GetPlayerResourcesResponse, BackendError> GetPlayerResources(GetPlayerResourcesRequest request) => SendRequest(request);

    Promise<DeepLinkMessageCenterResponse, BackendError> ConsumeDeepLink(DeepLinkMessageCenterRequest request) => SendRequest(request);
}
