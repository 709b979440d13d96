using Kelvar.Engine;

namespace Zodireru.Toolbox;

/// <summary>
/// Runs jobs on the thread pool and hands their completion back to the main thread, which empties the queue once a frame.
/// </summary>
public static class ThreadUtility
{
    private static readonly Lock Lock = new();
    private static readonly Queue<Action?> IntegrateQueue = [];

    /// <summary>Joins the frame event; what is handed back then runs after the updates of the frame.</summary>
    public static void InitializeUtility() => RuntimeHook.OnUpdate += Update;

    /// <summary>Queues an action for the main thread. Any thread may call this.</summary>
    public static void Integrate(Action? action)
    {
        lock (Lock)
        {
            IntegrateQueue.Enqueue(action);
        }
    }

    /// <summary>Runs the job on the thread pool, then the integrate action on the main thread.</summary>
    public static void Thread(Action job, Action? integrateAction = null) =>
        ThreadPool.QueueUserWorkItem(_ => Run(job, integrateAction));

    public static void ThreadJob(Action job, Action? integrateAction = null) => Thread(job, integrateAction);

    /// <summary>Computes on the thread pool and hands the output to the integrate action on the main thread.</summary>
    public static void ThreadJob<T, TArg0>(Func<TArg0, T> job, TArg0 arg0, Action<T>? integrateAction) =>
        Thread(() =>
        {
            var output = job(arg0);
            if (integrateAction != null)
            {
                Integrate(() => integrateAction(output));
            }
        });

    /// <summary>Runs job and integrate action at once on the calling thread.</summary>
    public static void Execute(Action job, Action? integrateAction = null)
    {
        job();
        integrateAction?.Invoke();
    }

    /// <summary>The per-frame drain. What an action of it queues runs in the same drain.</summary>
    public static void Update()
    {
        lock (Lock)
        {
            while (IntegrateQueue.TryDequeue(out var action))
            {
                action?.Invoke();
            }
        }
    }

    /// <summary>A job that fails is reported, because its error would otherwise end the program.</summary>
    private static void Run(Action job, Action? integrateAction)
    {
        try
        {
            job();
        }
        catch (Exception error)
        {
            Log.Error("A job on a worker thread failed", error);
            return;
        }

        if (integrateAction != null)
        {
            Integrate(integrateAction);
        }
    }
}
