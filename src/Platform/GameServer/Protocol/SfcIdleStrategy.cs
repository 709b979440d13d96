using Ombrel.Support;

namespace OmbrelNet.Framework
{
    /// <summary>What to do when a session has been silent.</summary>
    public interface ISfcIdleStrategy
    {
        /// <summary>Called on the connection's thread; returns at once.</summary>
        void Invoke();
    }
}

namespace OmbrelNet.Framework.Implementation
{
    /// <summary>Sends a keep-alive past all queues. One that is not answered in time is reported like any other request.</summary>
    [Service(typeof(ISfcIdleStrategy))]
    [method: Inject]
    public sealed class SfcIdleStrategy(
        INetworkBehaviorInformation behavior, ISequenceCounter sequenceCounter, ISfcProtocolDecorator protocol) : ISfcIdleStrategy
    {
        public void Invoke() => _ = Task.Run(SendAsync);

        private async Task SendAsync()
        {
            var request = new KeepAliveRequest { SequenceId = sequenceCounter.GetNextId(), TimeOut = behavior.SfcKeepAliveTimeout };
            var pending = new PendingRequest(request);
            try
            {
                protocol.EnqueueRequest(pending);
                await pending.Completion.Task.ConfigureAwait(false);
            }
            catch (Exception)
            {
                // Whoever watches the session hears of it; the keep-alive itself interests nobody.
            }
        }
    }
}
