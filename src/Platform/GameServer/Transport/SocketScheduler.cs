/*
 * Offers a task scheduler that queues tasks for one registered thread and hands them to the thread
 * pool while none is registered. The thread calls Register, then Drain whenever it has been
 * notified, and finally Unregister, which passes what is left to the pool. One lock guards the
 * queue and the changes of thread and callback, so a task is queued only while a thread is there
 * to take it.
 */
using Ombrel.Support;
using Ombrel.Tasks;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Runs its work on the socket thread while there is one, and on the thread pool before and after.</summary>
[Service(typeof(ISocketScheduler))]
public sealed class SocketScheduler : ISocketScheduler
{
    private readonly InternalScheduler _scheduler = new();

    public TaskSchedulerEx Scheduler => _scheduler;

    /// <summary>Makes the calling thread the one that does the work.</summary>
    /// <param name="notify">Called when there is work to drain.</param>
    internal void Register(Action notify) => _scheduler.Register(notify);

    /// <summary>Runs what is queued, and what that queues, and tells how much it was.</summary>
    internal int Drain() => _scheduler.Drain();

    internal void Unregister() => _scheduler.Unregister();

    private sealed class InternalScheduler : TaskSchedulerEx
    {
        private const int NoThread = -1;

        private readonly Lock _lock = new();
        private readonly Queue<Task> _tasks = new();
        /// <summary>
        /// Written under the lock but volatile, because CheckAccess reads it without. That is
        /// enough: a thread's own id is set and removed only by that thread, so the answer cannot
        /// change while it acts on it.
        /// </summary>
        private volatile int _threadId = NoThread;
        private Action? _notify;

        public override int MaximumConcurrencyLevel => 1;

        public override bool CheckAccess() => Environment.CurrentManagedThreadId == _threadId;

        public void Register(Action notify)
        {
            lock (_lock)
            {
                if (_threadId != NoThread)
                {
                    throw new InvalidOperationException();
                }

                _threadId = Environment.CurrentManagedThreadId;
                _notify = notify;
            }
        }

        public int Drain()
        {
            RequireAccess();
            var count = 0;
            // The lock is held for taking a task, not for running it, so other threads can queue
            // meanwhile. What they add before the queue is found empty is run and counted too.
            while (TryTake() is { } task)
            {
                // An exception from the work is stored in its task, so the loop goes on with the
                // next one.
                TryExecuteTask(task);
                count++;
            }

            return count;
        }

        public void Unregister()
        {
            RequireAccess();
            Task[] left;
            lock (_lock)
            {
                _threadId = NoThread;
                _notify = null;
                // Copied and cleared under the same lock that removes the id: a later QueueTask
                // sees no thread and uses the pool, so no task stays behind in a queue that is not
                // drained.
                left = [.. _tasks];
                _tasks.Clear();
            }

            Array.ForEach(left, RunOnPool);
        }

        protected override void QueueTask(Task task)
        {
            lock (_lock)
            {
                if (_threadId != NoThread)
                {
                    _tasks.Enqueue(task);
                    // Called under the lock, so Unregister cannot clear it in between. It must be
                    // quick and must not wait for a thread that needs this lock.
                    _notify!();
                    return;
                }
            }

            RunOnPool(task);
        }

        /// <summary>
        /// A task that was queued is refused, since it is still in the queue and Drain will run it
        /// in its turn. With no thread registered the id is -1, which no thread has, so nothing
        /// runs inline.
        /// </summary>
        protected override bool TryExecuteTaskInline(Task task, bool taskWasPreviouslyQueued) =>
            !taskWasPreviouslyQueued && CheckAccess() && TryExecuteTask(task);

        protected override IEnumerable<Task> GetScheduledTasks()
        {
            lock (_lock)
            {
                return [.. _tasks];
            }
        }

        private Task? TryTake()
        {
            lock (_lock)
            {
                return _tasks.TryDequeue(out var task) ? task : null;
            }
        }

        private void RequireAccess()
        {
            if (!CheckAccess())
            {
                throw new InvalidOperationException();
            }
        }

        /// <summary>
        /// The execution context is not captured here, because a task runs under the one it
        /// captured itself.
        /// </summary>
        private void RunOnPool(Task task) => ThreadPool.UnsafeQueueUserWorkItem(_ => TryExecuteTask(task), null);
    }
}
