using System.Collections;

namespace OmbrelNet.Utilities;

/// <summary>Runs its tasks one after another. The first that fails or is cancelled ends the sequence the same way.</summary>
public class TaskSequence : Task
{
    private readonly List<Task> _tasks = [];

    /// <summary>The task that runs, or the last that ran.</summary>
    public Task? CurrentTask { get; set; }

    public void Add(Task task)
    {
        RefuseWhileRunning("Cannot add Task to TaskSequence while the sequence is running.");
        _tasks.Add(task);
    }

    public void Remove(Task task)
    {
        RefuseWhileRunning("Cannot remove Task from TaskSequence while the sequence is running.");
        _tasks.Remove(task);
    }

    public void Clear()
    {
        RefuseWhileRunning("Cannot clear TaskSequence while the sequence is running.");
        _tasks.Clear();
        CurrentTask = null;
    }

    /// <summary>Cancels every task of a running sequence, those that have ended or not yet begun included.</summary>
    public override void Cancel()
    {
        if (IsRunning)
        {
            foreach (var task in _tasks)
            {
                task.Cancel();
            }
        }

        base.Cancel();
    }

    protected override IEnumerator RunImpl()
    {
        // A cancelled sequence may be changed while its last task is still ending.
        foreach (var task in _tasks.ToArray())
        {
            CurrentTask = task;
            yield return task.Run();
            var ended = CurrentTask ?? task;
            if (!ended.Continue)
            {
                CopyTaskState(ended);
                yield break;
            }
        }
    }

    private void RefuseWhileRunning(string message)
    {
        if (IsRunning)
        {
            throw new InvalidOperationException(message);
        }
    }
}
