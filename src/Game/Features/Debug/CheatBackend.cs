/*
 * Passes the cheat requests on to the registered IBackend and returns its promise unchanged. It
 * keeps no state, so Update and Dispose are empty.
 */
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Sends cheats the way that all commands go.</summary>
public sealed class CheatBackend : ICheatBackend
{
    public void Update()
    {
    }

    public void Dispose()
    {
    }

    Promise<TResponse, BackendError> ICheatBackend.Send<TResponse>(SfcRequest<TResponse> request) => ApplicationFacade.GetManager<IBackend>().SendRequest(request);
}
