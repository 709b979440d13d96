/*
 * Finds a resilience pipeline for each request and sends the rest of the decorator chain through
 * it, or sends directly where none is registered. The registry is asked anew for every request, so
 * a policy set later applies from the next one on.
 */
using Ombrel.Inklet;
using Polly;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Runs the rest of the chain under the policy of the request's command, else of its route, else of the nearest one above.</summary>
[HttpConnectionDecorator]
public sealed class PolicyConnectionDecorator(IPolicyRegistry registry, ILogger? logger) : HttpConnectionDecorator, ICloneable<ILogger?>
{
    [Inject]
    public PolicyConnectionDecorator(IPolicyRegistry registry)
        : this(registry, Logging.GetLogger("OmbrelNet.Framework.Http.PolicyConnectionDecorator"))
    {
    }

    public object Clone() => new PolicyConnectionDecorator(registry);

    public object Clone(ILogger? parent) => new PolicyConnectionDecorator(registry, this.GetChildLogger(parent) ?? logger);

    public override Task<ResponseInstruction> SendAsync(
        RequestInstruction requestInstruction, CancellationToken cancellation, IProgress<IProgressInformation>? progress)
    {
        ArgumentNullException.ThrowIfNull(requestInstruction);
        return FindPolicy(requestInstruction.Request) is { } policy
            ? policy.ExecuteAsync(SendCoreAsync, cancellation).AsTask()
            : base.SendAsync(requestInstruction, cancellation, progress);

        // The pipeline calls this once per attempt, so a retry repeats everything further down the
        // chain. The token is the pipeline's own, which a strategy such as a time-out can cancel
        // without the caller doing so.
        ValueTask<ResponseInstruction> SendCoreAsync(CancellationToken token) => new(base.SendAsync(requestInstruction, token, progress));
    }

    private ResiliencePipeline<ResponseInstruction>? FindPolicy(IHttpRequest request)
    {
        var route = request.Route ?? throw new InvalidOperationException($"The request \"{request}\" do not have a Route.");
        // A command counts only on the request's own route. For command "x" the order is the route
        // with "x", the route alone, then each route above; the search stops at the first policy
        // found.
        return Find(route, request.Command) ?? route.AndAncestors().Select(above => Find(above, null)).FirstOrDefault(static found => found != null);
    }

    private ResiliencePipeline<ResponseInstruction>? Find(IRoute route, string? command) =>
        registry.TryGetPolicy(route, command, out var policy) ? policy : null;
}
