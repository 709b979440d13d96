using Ombrel.Support;

namespace OmbrelNet.Framework
{
    /// <summary>Numbers the requests of all sessions of this run, so that no two share an id.</summary>
    public interface ISequenceCounter
    {
        long GetNextId();
    }
}

namespace OmbrelNet.Framework.Implementation
{
    [Service(typeof(ISequenceCounter))]
    public sealed class SequenceCounter : ISequenceCounter
    {
        private long _last;

        public long GetNextId() => Interlocked.Increment(ref _last);
    }
}
