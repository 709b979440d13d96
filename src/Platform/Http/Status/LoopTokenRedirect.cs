using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Asks on which game server a loop runs, and for a token to go there.</summary>
public sealed class LoopTokenRedirect(LoopTokenRedirectBody? body = null)
    : Request<LoopTokenRedirectBody, LoopTokenRedirectResponse>(Routes.Status, HttpMethod.Post, "loopTokenRedirect", body);

public sealed class LoopTokenRedirectBody
{
    public string? LoopToken { get; set; }
}

public sealed class LoopTokenRedirectResponse
{
    public string? Token { get; set; }

    public string? GameserverFqdn { get; set; }
}
