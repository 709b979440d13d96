using System.Collections;
using Zodireru.Toolbox;
using Task = OmbrelNet.Utilities.Task;

namespace Social;

/// <summary>Runs tasks that don't need each other at the same time, so that together they take no longer than the slowest.</summary>
internal sealed class SideBySideTasks : Task
{
    private readonly List<Task> _tasks = [];

    public void Add(Task task) => _tasks.Add(task);

    public void Remove(Task task) => _tasks.Remove(task);

    public override void Cancel()
    {
        _tasks.ForEach(static task => task.Cancel());
        base.Cancel();
    }

    protected override IEnumerator RunImpl()
    {
        List<Task> tasks = [.. _tasks];
        yield return tasks.ConvertAll(static task => task.Run()).WaitForAll();
        if (tasks.Find(static task => !task.Continue) is { } failed)
        {
            CopyTaskState(failed);
        }
    }
}
