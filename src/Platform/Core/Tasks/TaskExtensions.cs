namespace Ombrel.Tasks;

public static class TaskExtensions
{
    /// <summary>A routine that goes on when the work has ended, in whatever way.</summary>
    public static TaskEnumerator Enumerator(this Task task) => new(task);

    public static TaskEnumerator<T> Enumerator<T>(this Task<T> task) => new(task);

    /// <summary>
    /// Awaits the work and goes on under the given scheduler. Work that has already ended goes on at once where it is,
    /// unless <paramref name="force"/> asks for the change all the same.
    /// </summary>
    public static ScheduledTaskAwaitable ConfigureAwait(this Task task, TaskScheduler scheduler, bool force) =>
        new(new ScheduledTaskAwaiter(task, scheduler, force));

    public static ScheduledTaskAwaitable<T> ConfigureAwait<T>(this Task<T> task, TaskScheduler scheduler, bool force) =>
        new(new ScheduledTaskAwaiter<T>(task, scheduler, force));
}
