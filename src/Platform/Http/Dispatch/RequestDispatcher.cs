using Ombrel.Support;
using OmbrelNet.WebServices;
using OmbrelNet.WebServices.Implementation;

namespace OmbrelNet.Framework
{
    /// <summary>Sends web requests. What goes wrong comes back as a value, beside an answer that may be there all the same.</summary>
    public interface IRequestDispatcher
    {
        Task<(HttpResponse<T>? Response, RequestError? Error)> SendAsync<TBody, T>(
            HttpRequest<TBody, T> request, RateLimitCallback? rateLimited, CancellationToken cancellation, TimeSpan? timeout = null);
    }
}

namespace OmbrelNet.Framework.Implementation
{
    [Service(typeof(IRequestDispatcher))]
    public sealed class RequestDispatcher : IRequestDispatcher, IDisposable
    {
        private readonly INetworkBehaviorInformation _behavior;
        private readonly IDisabledServices _disabledServices;
        private readonly TimeProvider _clock;
        private readonly HttpConnectionDecorator _outsideServices;

        [Inject]
        public RequestDispatcher(
            IHttpProtocol protocol,
            IConfigurationLoader loader,
            INetworkInformation network,
            INetworkBehaviorInformation behavior,
            IDisabledServices disabledServices,
            IConnectivity connectivity,
            IAccountInformation account,
            INetworkTimeProvider clocks,
            ISfcToken token,
            IValidatorLibrary validators,
            TimeProvider clock)
        {
            _behavior = behavior;
            _disabledServices = disabledServices;
            _clock = clock;
            var serverClock = clocks.GetNetworkTime<Backend.Pirro1>();
            var integrityText = loader.GetRequiredConfiguration().ToText(SfcProtocolFactory.IntegrityTextKey) ?? "";

            // From the request's side: each element sees what those before it let through.
            var wire = new OutsideServicesProtocolHandler(protocol, network.RootUrl, integrityText, account, serverClock, token);
            var queue = new SendingQueue(serverClock, clock, new CookieHandler(wire));
            _outsideServices = new ValidationHandler(validators, new CheckConnectivityPirro1(connectivity, token, queue));
        }

        public async Task<(HttpResponse<T>? Response, RequestError? Error)> SendAsync<TBody, T>(
            HttpRequest<TBody, T> request, RateLimitCallback? rateLimited, CancellationToken cancellation, TimeSpan? timeout = null)
        {
            ArgumentNullException.ThrowIfNull(request);
            if (request.Route.Key is { } key && _disabledServices.IsDisabled(key))
            {
                return (null, new RequestError(request, RequestErrorReason.Disabled, $"The service \"{key}\" is disabled."));
            }

            using var life = _behavior.HttpTimeToLive is { } limit ? new CancellationTokenSource(limit, _clock) : new CancellationTokenSource();
            using var linked = CancellationTokenSource.CreateLinkedTokenSource(life.Token, cancellation);
            try
            {
                var instruction = new RequestInstruction(
                    request, typeof(HttpResponse<T>), timeout ?? _behavior.HttpTimeout, RequestFlags.ConnectedSend, rateLimited);
                var answer = await _outsideServices.SendAsync(instruction, linked.Token);
                return ((HttpResponse<T>)answer.Response, HttpError.ParseStatusCode(answer.ResponseCode) is { } reason
                    ? new RequestError(request, new HttpError(answer.ResponseCode, reason))
                    : null);
            }
            catch (OperationCanceledException) when (life.IsCancellationRequested)
            {
                return (null, new RequestError(request, RequestErrorReason.TimeToLive, "Aborted by time to live."));
            }
            catch (Exception error)
            {
                return (null, new RequestError(request, error));
            }
        }

        public void Dispose() => _outsideServices.Dispose();
    }
}
