using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

public abstract class RequestList() : LockingDictionary<long, PendingRequest>(null), IRequestList
{
    public virtual void Add(PendingRequest pending) => Set(pending.Request.SequenceId, pending);

    public void Purge() => MoveTo(static pending => pending.Cancel());

    public void MoveTo(Action<PendingRequest> receiver)
    {
        PendingRequest[] taken;
        lock (Lock)
        {
            taken = [.. Dictionary.OrderBy(entry => entry.Key).Select(entry => entry.Value)];
            Clear();
        }

        Array.ForEach(taken, receiver);
    }

    public void Dispose() => Purge();
}

[Service(typeof(ISfcPendingList))]
[method: Inject]
public sealed class SfcPendingList(TimeProvider clock) : RequestList, ISfcPendingList
{
    public override void Add(PendingRequest pending)
    {
        pending.TimeQueued = MonotonicTime.Read(clock);
        base.Add(pending);
    }
}

[Service(typeof(ISfcLimiterList))]
public sealed class SfcLimiterList : RequestList, ISfcLimiterList;

[Service(typeof(ISfcOfflineList))]
public sealed class SfcOfflineList : RequestList, ISfcOfflineList;
