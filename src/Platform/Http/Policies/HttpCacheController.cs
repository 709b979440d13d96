/*
 * Saves and looks up the responses of web services by request type, and leaves the storing itself
 * to the injected cache controller. Both public methods turn the type into a key through the same
 * dictionary, so a response is looked up under the key it was saved with.
 */
using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using Ombrel.Support;

namespace OmbrelNet.Framework
{
    /// <summary>The framework's cache for the answers of web services, by their types.</summary>
    public interface IHttpCacheController
    {
        void SavePayload(Type type, object? request, object? response);

        bool TryGetPayload(Type type, LoadCondition condition, object? request, [NotNullWhen(true)] out object? response);
    }
}

namespace OmbrelNet.Framework.Implementation
{
    [Service(typeof(IHttpCacheController))]
    [method: Inject]
    public sealed class HttpCacheController(ICacheController cacheController) : IHttpCacheController
    {
        private readonly ConcurrentDictionary<Type, CacheKey> _cacheKeys = new();

        public void SavePayload(Type type, object? request, object? response) => cacheController.SavePayload(GetCacheKey(type), request, response);

        public bool TryGetPayload(Type type, LoadCondition condition, object? request, [NotNullWhen(true)] out object? response) =>
            cacheController.TryGetPayload(GetCacheKey(type), condition, request, out response);

        /// <summary>
        /// Threads that race for a new type may each run the factory, but GetOrAdd hands them all
        /// the one key that was stored.
        /// </summary>
        private CacheKey GetCacheKey(Type type) => _cacheKeys.GetOrAdd(type, static type => new TypeCacheKey(type));
    }
}
