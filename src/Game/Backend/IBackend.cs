using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// The game's one way to its server: an operation for everything that a player can do. All are called on the main thread, where their
/// promises settle too.
/// </summary>
public partial interface IBackend : IManager
{
    /// <summary>Carries out any command.</summary>
    /// <param name="showWait">Whether the player is told when the answer takes long.</param>
    Promise<TResponse, BackendError> SendRequest<TResponse>(SfcRequest<TResponse> request, bool showWait = false)
        where TResponse : SfcResponse;
}
