using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar.Core;

/// <summary>
/// A switch with a spring: it is thrown for as long as anybody holds it, and then goes back by itself. Nobody can let go for somebody
/// else, and its listeners hear of each change.
/// </summary>
/// <param name="normally">What it says while nobody holds it.</param>
public sealed class LeasedSwitch(bool normally = false) : BusEventBase<Action<bool>>
{
    private readonly HashSet<Lease> _leases = [];

    public bool IsHeld => _leases.Count > 0;

    /// <summary>Holds it until the lease is disposed, such as at the end of a <c>using</c> block. A routine disposes its own also when it is cut short.</summary>
    public IDisposable Hold()
    {
        var lease = new Lease(this);
        _leases.Add(lease);
        if (_leases.Count == 1)
        {
            Tell();
        }

        return lease;
    }

    /// <summary>Holds several as one.</summary>
    public static IDisposable HoldAll(IEnumerable<LeasedSwitch> switches) => new Bundle([.. switches.Select(static part => part.Hold())]);

    /// <summary>The same as <see cref="Hold"/>, but the lease also ends when its holder is hidden, covered or destroyed. Who isn't shown can hold nothing.</summary>
    public IDisposable HoldBy(Component holder)
    {
        if (!holder.GameObject.ActiveInHierarchy)
        {
            return new Lease(this);
        }

        var lease = Hold();
        holder.GameObject.GetOrAddComponent<Leases>().Add(lease);
        return lease;
    }

    /// <summary>Holds it until a request is over and all that follows from it has been done.</summary>
    public void HoldDuring<TPayload, TFailReason>(Promise<TPayload, TFailReason> request) => request.AddSettled(Hold().Dispose);

    /// <summary>
    /// Holds it until the answer to a request is there. What follows from that may send the next request, so this comes before all that is
    /// added to the promise.
    /// </summary>
    public Promise<TPayload, TFailReason> HoldUntilAnswered<TPayload, TFailReason>(Promise<TPayload, TFailReason> request)
    {
        var lease = Hold();
        return request.AddFulfilled(_ => lease.Dispose()).AddFailed(_ => lease.Dispose()).AddSettled(lease.Dispose);
    }

    /// <summary>Ends all leases of the holder's object, such as when its screen leaves.</summary>
    public static void LetGo(Component holder) => holder.GameObject.GetComponent<Leases>()?.End();

    private void Tell()
    {
        var (persistent, once) = TakeListeners();
        persistent?.Invoke(IsHeld != normally);
        once?.Invoke(IsHeld != normally);
    }

    private sealed class Lease(LeasedSwitch held) : IDisposable
    {
        public void Dispose()
        {
            if (held._leases.Remove(this) && !held.IsHeld)
            {
                held.Tell();
            }
        }
    }

    private sealed class Bundle(IDisposable[] leases) : IDisposable
    {
        public void Dispose() => Array.ForEach(leases, static lease => lease.Dispose());
    }

    /// <summary>What an object holds for as long as it is shown.</summary>
    private sealed class Leases : Component
    {
        private readonly List<IDisposable> _leases = [];

        public void Add(IDisposable lease) => _leases.Add(lease);

        public void End()
        {
            _leases.ForEach(static lease => lease.Dispose());
            _leases.Clear();
        }

        protected override void OnDisabled() => End();
    }
}
