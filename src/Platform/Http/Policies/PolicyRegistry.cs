/*
 * Keeps resilience pipelines in a concurrent dictionary under a pair of route and command. Reading
 * and writing build the pair with the same helper, so a null command and an empty one mean the
 * same entry. A lookup is exact: falling back from a command to its route, or to a route above, is
 * up to the caller.
 */
using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using Ombrel.Support;
using Polly;

namespace OmbrelNet.Framework
{
    /// <summary>Knows under which retries, time-outs and the like the requests of a route are sent.</summary>
    public interface IPolicyRegistry
    {
        /// <param name="command">None, or an empty one, for the policy of the whole route.</param>
        bool TryGetPolicy(IRoute route, string? command, [NotNullWhen(true)] out ResiliencePipeline<ResponseInstruction>? policy);

        void SetPolicy(IRoute route, string? command, ResiliencePipeline<ResponseInstruction> policy);
    }

    public static class PolicyRegistryExtensions
    {
        public static void SetPolicy(this IPolicyRegistry registry, IRoute route, ResiliencePipeline<ResponseInstruction> policy) =>
            registry.SetPolicy(route, "", policy);
    }
}

namespace OmbrelNet.Framework.Implementation
{
    [Service(typeof(IPolicyRegistry))]
    public sealed class PolicyRegistry : IPolicyRegistry
    {
        /// <summary>
        /// Commands are compared with case, so "Login" and "login" are two entries; routes are
        /// compared by their own equality.
        /// </summary>
        private readonly ConcurrentDictionary<(IRoute Route, string Command), ResiliencePipeline<ResponseInstruction>> _registry = new();

        public bool TryGetPolicy(IRoute route, string? command, [NotNullWhen(true)] out ResiliencePipeline<ResponseInstruction>? policy) =>
            _registry.TryGetValue(MakeKey(route, command), out policy);

        /// <summary>
        /// A second policy for the same route and command silently replaces the first.
        /// </summary>
        public void SetPolicy(IRoute route, string? command, ResiliencePipeline<ResponseInstruction> policy) =>
            _registry[MakeKey(route, command)] = policy;

        /// <summary>
        /// A missing route throws on lookup too, rather than being reported as not found.
        /// </summary>
        private static (IRoute, string) MakeKey(IRoute route, string? command) =>
            (route ?? throw new ArgumentNullException(nameof(route)), command ?? "");
    }
}
