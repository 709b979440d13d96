namespace Ombrel.Tasks;

/// <summary>A scheduler that knows whether the calling thread is its own.</summary>
public abstract class TaskSchedulerEx : TaskScheduler
{
    public abstract bool CheckAccess();
}
